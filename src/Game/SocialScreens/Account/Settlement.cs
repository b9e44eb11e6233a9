using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>What becomes of a garden that lies on this device and, perhaps otherwise, in the cloud.</summary>
/// <param name="News">What the player should know; empty when all is as they expect it.</param>
public sealed record Settlement(Garden Garden, bool IsForDevice = false, bool IsForCloud = false, string News = "")
{
    /// <param name="cloud">Null while the account has no copy.</param>
    /// <param name="version">The name of the cloud's copy.</param>
    /// <param name="common">What both had in common last.</param>
    /// <param name="bringsGarden">What the player has decided on the way into this account, if they had to.</param>
    public static Settlement Of(Garden device, Garden? cloud, string version, CommonCopy common, bool? bringsGarden)
    {
        if (cloud is null || bringsGarden == true) return new(device, IsForCloud: true);
        if (bringsGarden == false) return new(cloud, IsForDevice: true);
        var isPlayedHere = device.Print != common.Print;
        if (version == common.Version) return new(device, IsForCloud: isPlayedHere);
        if (!isPlayedHere) return new(device.With(cloud), IsForDevice: true);

        // Some values change by themselves, such as hearts: only a higher level tells that there is something to lose.
        var isCloudAhead = cloud.Level > device.Level || cloud.Level == device.Level && device.Level == common.Level;
        var (ahead, behind) = isCloudAhead ? (device.With(cloud), device) : (device, cloud);
        var joined = new Dictionary<string, string>(ahead.Values);
        var hasBought = Receipts.Hand(behind.Values, joined);
        return new(new(joined), IsForDevice: isCloudAhead || hasBought, IsForCloud: !isCloudAhead || hasBought,
            behind.Level > common.Level ? $"You played on two devices. Level {ahead.Level + 1} stays." : "");
    }
}
