using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Pays rewards, usually coins, for watching videos, and counts the videos towards a daily limit. Callers check the limit.</summary>
public static class VideoCoins
{
    static readonly DailyAllowance dailyVideos = new("VideoCoinCount", "VideoCoin", () => Constant.MaxCoinVideosPerDay);

    /// <summary>Number of videos for which the player can still get coins today.</summary>
    public static int VideosLeft => dailyVideos.Left;
    /// <summary>Valid only if a video was watched for coins today.</summary>
    public static TimeSpan UntilNextDay => dailyVideos.UntilNextDay;

    /// <param name="onGranted">Called after the rewards have been granted, to show them.</param>
    public static void Watch(string placement, Reward[] rewards, Action onGranted) => RewardedVideo.Watch(placement, wasWatched =>
    {
        if (!wasWatched) return;
        dailyVideos.Use();
        foreach (var reward in rewards) reward.Grant("video for coins");
        onGranted();
    });
}
