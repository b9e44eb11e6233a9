using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Asks for a video that earns something. Until it has answered nothing can be tapped: nobody is paid on a screen that has gone.</summary>
public static class RewardedVideo
{
    /// <summary>Whether there is ever one to watch.</summary>
    public static bool IsThere => Videos is { AreThere: true };

    public static bool IsAvailable => Videos?.IsRewardAvailable() == true;

    static IRewardedVideos? Videos => Game.Current.Find<IRewardedVideos>();

    /// <param name="answer">Whether it was watched to its end.</param>
    public static void Watch(string placement, Action<bool> answer)
    {
        if (Videos is not { } videos)
        {
            Game.Current.Post(() => answer(false));
            return;
        }
        var shield = StateManager.I.EnableShield();
        videos.ShowRewardVideo(wasWatched =>
        {
            shield.Dispose();
            answer(wasWatched);
        }, placement);
    }
}
