using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What live events show.</summary>
static class EventAnswers
{
    public static readonly Answer[] All = [new("ClaimAllReward", OpenRewards)];

    static void OpenRewards(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PushButton>() is not { IsActive: true })
        {
            player.Hand.Tap(Canvas.DesignSize / 2);
            return;
        }
        foreach (var reward in screen.FindAll<RewardView>()) player.Note(reward, 1, PendingRewards.Packs[0].Reason);
        player.Tap(screen, "CLAIM");
    }
}
