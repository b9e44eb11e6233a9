namespace Trillium.Ports;

/// <summary>Settings that can change without a new version of the game, as texts by key.</summary>
public interface IRemoteConfiguration
{
    /// <summary>Gets them anew; answers whether it did. What was there before stays readable.</summary>
    void Fetch(Action<bool> fetched);
    /// <summary>Null where nobody set the key.</summary>
    string? Get(string key);
    /// <summary>The same, and after it what it has taken the place of.</summary>
    IEnumerable<string> GetAll(string key) => Get(key) is { } value ? [value] : [];
}
