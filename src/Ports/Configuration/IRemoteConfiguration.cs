namespace Trillium.Ports;

/// <summary>Settings that can change without a new version of the game, as strings by key.</summary>
public interface IRemoteConfiguration
{
    /// <summary>Fetches the settings and calls back with whether that succeeded. The previous values stay available.</summary>
    void Fetch(Action<bool> onFetched);
    /// <summary>Returns null if the key is not set.</summary>
    string? Get(string key);
    /// <summary>Returns the value in effect, then those that it overrides.</summary>
    IEnumerable<string> GetAll(string key) => Get(key) is { } value ? [value] : [];
}
