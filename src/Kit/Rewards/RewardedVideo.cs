using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows a video ad that earns the player something. Input is blocked until it has ended.</summary>
public static class RewardedVideo
{
    /// <summary>Whether the game has video ads at all, even if none is available now.</summary>
    public static bool IsSupported => Videos is { IsSupported: true };

    public static bool IsAvailable => Videos?.IsRewardAvailable() == true;

    static IRewardedVideos? Videos => Game.Current.Find<IRewardedVideos>();

    /// <param name="callback">Called with true if the video was watched to its end.</param>
    public static void Watch(string placement, Action<bool> callback)
    {
        if (Videos is not { } videos)
        {
            Game.Current.Post(() => callback(false));
            return;
        }
        var shield = StateManager.I.EnableShield();
        videos.ShowRewardVideo(wasWatched =>
        {
            shield.Dispose();
            callback(wasWatched);
        }, placement);
    }
}
