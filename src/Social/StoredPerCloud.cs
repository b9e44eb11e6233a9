using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A value that is saved on this device, separately for each cloud. Until the cloud is connected, it has its default.</summary>
/// <param name="key">The key in the save file, followed by the cloud's id. Earlier versions stored one value for all clouds, without an id.</param>
public sealed class StoredPerCloud<T>(string key, T defaultValue) where T : notnull
{
    public T Value
    {
        get => Stored.Value;
        set
        {
            // Delete the value of an earlier version.
            Stored.Delete();
            Stored.Value = value;
        }
    }

    Stored<T> Stored => new Stored<T>(key, defaultValue, StorageScope.Device) is { Exists: true } legacy ? legacy
        : new(key + FirebaseManager.CloudId, defaultValue, StorageScope.Device);

    public void Delete() => Stored.Delete();
}
