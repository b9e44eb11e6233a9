using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Pays coins for videos, up to a daily limit shared by all buttons.</summary>
public static class VideoCoins
{
    static readonly DailyAllowance videos = new("VideoCoinCount", "VideoCoin", () => Constant.VideoCoinPerDay);

    /// <summary>Number of videos that are still paid today.</summary>
    public static int Left => videos.Left;
    public static TimeSpan UntilNextDay => videos.UntilNextDay;

    /// <param name="onGranted">Called after the rewards have been granted, to show them.</param>
    public static void Watch(string placement, Reward[] rewards, Action onGranted) => RewardedVideo.Watch(placement, wasWatched =>
    {
        if (!wasWatched) return;
        videos.Use();
        foreach (var reward in rewards) reward.Grant("video for coins");
        onGranted();
    });
}
