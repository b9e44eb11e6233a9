namespace Trillium.Ports;

/// <summary>Determines through which campaign a player installed the game, and reports the player's progress to the campaign's service.</summary>
public interface IAttribution
{
    /// <summary>Returns false without a key. Then nothing is reported.</summary>
    bool Start(string key, string appId);
    string DeviceId { get; }
    void Log(string name, IReadOnlyDictionary<string, string> parameters);
    void LogAdRevenue(AdFormat format, AdInfo ad);
    event Action<IReadOnlyDictionary<string, string>>? Converted;
}
