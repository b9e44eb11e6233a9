using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>What an earlier version of the game has noted in the place of <see cref="KnownCopies"/>: only the names of the copy that this device
/// and the cloud had in common last. As soon as that copy is met, it is known like any other.</summary>
/// <param name="Version">The cloud's.</param>
/// <param name="Print">The device's.</param>
public sealed record EarlierCopy(string Version, string Print)
{
    static readonly Stored<EarlierCopy> stored = new("cloudCopy", new("", ""), Fate.Device, AccountJson.Default);

    public static bool Exists => stored.Exists;

    /// <summary>Where nothing was played since, it is the garden of this device.</summary>
    public static void TakeOver(Garden here)
    {
        if (Exists && stored.Value.Print == here.Print) KnownCopies.Add(here);
    }

    /// <summary>Where no other device has played since, it is the garden in the cloud.</summary>
    public static void TakeOver(Garden cloud, string version)
    {
        if (Exists && stored.Value.Version == version) KnownCopies.Add(cloud);
    }

    public static void Forget() => stored.Delete();
}
