using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Coins for a video, some times a day, wherever the video is watched.</summary>
public static class VideoCoins
{
    static readonly DailyAllowance videos = new("VideoCoinCount", "VideoCoin", () => Constant.VideoCoinPerDay);

    /// <summary>How many more videos are paid today.</summary>
    public static int Left => videos.Left;
    public static TimeSpan UntilNextDay => videos.UntilNextDay;

    /// <param name="next">What is seen of it, once it is the player's.</param>
    public static void Watch(string placement, Reward[] rewards, Action next) => RewardedVideo.Watch(placement, wasWatched =>
    {
        if (!wasWatched) return;
        videos.Use();
        foreach (var reward in rewards) reward.Grant("video for coins");
        next();
    });
}
