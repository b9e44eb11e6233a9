namespace Trillium.Ports;

/// <summary>Settings that can change without a new version of the game, as strings by key.</summary>
public interface IRemoteConfiguration
{
    /// <summary>Fetches the settings and calls back with whether that succeeded. Until then, the previous values stay available.</summary>
    void Fetch(Action<bool> onFetched);
    /// <summary>Keys of all settings that the source can list.</summary>
    IEnumerable<string> Keys => [];
    /// <summary>Returns null if the key is not set.</summary>
    string? Get(string key);
    /// <summary>Returns all values of a setting: first the one in effect, then those that it overrides.</summary>
    IEnumerable<string> GetAll(string key) => Get(key) is { } value ? [value] : [];
}
