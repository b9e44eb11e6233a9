namespace Trillium.Ports;

/// <summary>Determines through which advertising campaign a player installed the game, and reports the player's progress to the service behind the
/// campaign.</summary>
public interface IAttribution
{
    /// <summary>Starts the service. Returns false if there is none, for example because the key is missing.</summary>
    bool Start(string key, string appId);
    /// <summary>Id by which the service knows this device.</summary>
    string DeviceId { get; }
    void Log(string name, IReadOnlyDictionary<string, string> parameters);
    void LogAdRevenue(AdFormat format, AdInfo ad);
    /// <summary>Raised when the campaign is known, with the values that describe it.</summary>
    event Action<IReadOnlyDictionary<string, string>>? CampaignDetermined;
}
