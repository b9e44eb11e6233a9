using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What live events show.</summary>
static class EventAnswers
{
    public static readonly Answer[] All =
    [
        new("ClaimAllReward", OpenRewards),
        new("MissionPass", (player, screen) => player.Road.LookAround(screen)),
        new("MissionPassShop", (player, screen) => player.Road.Decide(screen)),
        new("MissionPassInfo", HomeAnswers.Leave),
        new("WeeklyChallenge", PlayOrLeave),
        new("WeeklyChallengeNotification", PlayOrLeave),
        new("WeeklyChallengeOffer", TakeOffer),
    ];

    static void PlayOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0) player.Tap(screen, "PLAY");
        else HomeAnswers.Leave(player, screen);
    }

    static void TakeOffer(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<BuyButton>() is not { Text: "FREE" } || player.Random.Next(2) == 0)
        {
            HomeAnswers.Leave(player, screen);
            return;
        }
        foreach (var reward in screen.FindAll<RewardView>()) player.Note(reward, 1, "ladybird offer");
        player.Tap(screen, "FREE");
        player.Hand.Wait(2);
    }

    static void OpenRewards(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PushButton>() is not { IsActive: true })
        {
            player.Hand.Tap(Canvas.DesignSize / 2);
            return;
        }
        var reason = PendingRewards.Packs[0].Reason;
        foreach (var reward in screen.FindAll<RewardView>()) player.Note(reward, 1, reason);
        if (reason == "Mission Pass") player.Road.OnClaimed(screen);
        player.Tap(screen, "CLAIM");
    }
}
