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

    /// <summary>The value of an earlier version, if there is one.</summary>
    public T LegacyValue => legacy is null ? defaultValue : legacy.Value;

    Stored<T> Current => new(key + FirebaseManager.CloudId, defaultValue, scope);

    /// <summary>Deletes the value of an earlier version. Call this when its cloud is known and has a value of its own: others must not use
    /// it.</summary>
    public void DeleteLegacyValue()
    {
        // Servers of earlier versions have no id. For them, it is the current value.
        if (FirebaseManager.CloudId.Length > 0) legacy?.Delete();
    }

    public void Delete()
    {
        Current.Delete();
        legacy?.Delete();
    }
}
