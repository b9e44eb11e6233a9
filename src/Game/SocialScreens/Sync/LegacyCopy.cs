using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>The last common copy as stored by older versions of the game: only the hashes, not the values. Added to <see cref="KnownCopies"/> once a
/// garden with such a hash is found.</summary>
/// <param name="Version">Hash of the copy in the cloud.</param>
/// <param name="Print">Hash of the device's garden.</param>
public sealed record LegacyCopy(string Version, string Print)
{
    static readonly Stored<LegacyCopy> stored = new("cloudCopy", new("", ""), StorageScope.Device, AccountJson.Default);

    public static bool Exists => stored.Exists;

    /// <summary>Adds this device's garden if nothing was played since.</summary>
    public static void AddIfMatching(GardenSnapshot local)
    {
        if (Exists && stored.Value.Print == local.Hash) KnownCopies.Add(local);
    }

    /// <summary>Adds the cloud's garden if no other device has played since.</summary>
    public static void AddIfMatching(GardenSnapshot remote, string version)
    {
        if (Exists && stored.Value.Version == version) KnownCopies.Add(remote);
    }

    public static void Forget() => stored.Delete();
}
