using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A value that is saved separately for each cloud.</summary>
/// <param name="key">The key in the save file, followed by the cloud's id.</param>
/// <param name="hasLegacyValue">Whether earlier versions stored one value without its cloud. It may belong to any cloud that has none yet.</param>
public sealed class StoredPerCloud<T>(string key, T defaultValue, StorageScope scope = StorageScope.Device, bool hasLegacyValue = false)
    where T : notnull
{
    readonly Stored<T>? legacy = hasLegacyValue ? new(key, defaultValue, scope) : null;

    public T Value
    {
        get => legacy is null || Current.Exists ? Current.Value : legacy.Value;
        set => Current.Value = value;
    }

    /// <summary>The value of an earlier version, if there is one. For servers of earlier versions, which have no id, it is the current value.</summary>
    public T LegacyValue => legacy is null ? defaultValue : legacy.Value;

    /// <summary>Whether the connected cloud has no value of its own, so that the one of an earlier version applies.</summary>
    public bool IsLegacy => legacy is { Exists: true } && !Current.Exists;

    Stored<T> Current => new(key + FirebaseManager.CloudId, defaultValue, scope);

    public void Delete()
    {
        Current.Delete();
        legacy?.Delete();
    }
}
