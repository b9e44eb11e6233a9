using Trillium.Ads;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Asks for a video that earns something. Until it has answered nothing can be tapped: nobody is paid on a screen that has gone.</summary>
public static class RewardedVideo
{
    /// <param name="answer">Whether it was watched to its end.</param>
    public static void Watch(string placement, Action<bool> answer)
    {
        var shield = StateManager.I.EnableShield();
        AdsManager.I.ShowRewardVideo(wasWatched =>
        {
            shield.Dispose();
            answer(wasWatched);
        }, placement);
    }
}
