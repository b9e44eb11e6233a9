using Trillium.Engine;

namespace Trillium.Sync;

/// <summary>The last common copy of the garden, of which older versions of the game stored only hashes.</summary>
/// <param name="Version">Version of the copy in the cloud.</param>
/// <param name="Print">Hash of the device's garden.</param>
public sealed record LegacyCopy(string Version, string Print)
{
    static readonly Stored<LegacyCopy> stored = new("cloudCopy", new("", ""), StorageScope.Device, AccountJson.Default);

    public static bool Exists => stored.Exists;

    /// <summary>Adds this device's garden to the known copies if it has not changed since the legacy copy was stored.</summary>
    public static void MigrateIfMatching(GardenSnapshot local)
    {
        if (Exists && stored.Value.Print == local.Hash) KnownCopies.Add(local);
    }

    /// <summary>Adds the cloud's garden to the known copies if no other device has changed it since the legacy copy was stored.</summary>
    public static void MigrateIfMatching(GardenSnapshot remote, string version)
    {
        if (Exists && stored.Value.Version == version) KnownCopies.Add(remote);
    }

    public static void Forget() => stored.Delete();
}
