namespace Trillium.Ports;

/// <summary>Determines through which advertising campaign a player installed the game, and reports the player's progress.</summary>
public interface IAttribution
{
    /// <summary>Returns whether <see cref="DeviceId"/> is available. Reports are accepted in any case.</summary>
    bool Start(string key, string appId);
    /// <summary>Id by which the service knows this device.</summary>
    string DeviceId { get; }
    void Log(string name, IReadOnlyDictionary<string, string> parameters);
    void LogAdRevenue(AdFormat format, AdInfo ad);
    /// <summary>Raised when the campaign is known, with the values that describe it.</summary>
    event Action<IReadOnlyDictionary<string, string>>? CampaignDetermined;
}
