namespace Trillium.Ports;

/// <summary>Tells which campaign a player came by, and is told how the player fares since.</summary>
public interface IAttribution
{
    /// <summary>False without a key: then nobody outside is told anything.</summary>
    bool Start(string key, string appId);
    string DeviceId { get; }
    void Log(string name, IReadOnlyDictionary<string, string> parameters);
    void LogAdRevenue(AdFormat format, AdInfo ad);
    event Action<IReadOnlyDictionary<string, string>>? Converted;
}
