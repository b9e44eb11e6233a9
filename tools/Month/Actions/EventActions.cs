using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player on the screens of live events.</summary>
static class EventActions
{
    public static readonly ScreenAction[] All =
    [
        new("ClaimAllReward", ClaimRewards),
        new("MissionPass", (player, screen) => player.MissionPass.ClaimOrLeave(screen)),
        new("MissionPassShop", (player, screen) => player.MissionPass.BuyPassOrLeave(screen)),
        new("MissionPassInfo", HomeActions.Leave),
        new("WeeklyChallenge", PlayOrLeave),
        new("WeeklyChallengeNotification", PlayOrLeave),
        new("WeeklyChallengeOffer", TakeOfferOrLeave),
        new("StarRaceJoin", JoinOrLeave),
        new("StarRaceLesson", CompleteLesson),
        new("StarRace", LeaveRace),
        new("StarRaceEnd", RecordRaceResult),
    ];

    static void PlayOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0) player.Tap(screen, "PLAY");
        else HomeActions.Leave(player, screen);
    }

    static void TakeOfferOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<BuyButton>() is not { Text: LocalStore.BuyText } || player.Random.Next(2) == 0)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        foreach (var reward in screen.FindAll<RewardView>()) player.Record(reward, 1, "ladybird offer");
        player.Tap(screen, LocalStore.BuyText);
        player.Input.Wait(2);
    }

    static void JoinOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0 && screen.FindAll<PushButton>().Any(button => button.IsActive)) player.Tap(screen, "JOIN");
        else HomeActions.Leave(player, screen);
    }

    /// <summary>Watches the lesson about the race or skips its animation, and then closes it.</summary>
    static void CompleteLesson(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0) player.Input.Tap(Canvas.DesignSize / 2);
        else player.Input.Wait(3);
        player.Tap(screen, "LET'S GO");
    }

    /// <summary>Leaves the screen of the race. If the race has ended meanwhile, a button leads to the results instead.</summary>
    static void LeaveRace(SimulatedPlayer player, GameState screen)
    {
        player.Input.Wait(2);
        if (screen.Find<PushButton>() is { IsActive: true } continueButton) player.Tap(continueButton);
        else HomeActions.Leave(player, screen);
    }

    static void RecordRaceResult(SimulatedPlayer player, GameState screen)
    {
        if (screen.FindAll<PushButton>().First() is not { IsActive: true } continueButton)
        {
            player.Input.Wait(0.5f);
            return;
        }
        player.Races.Add(new(Features.I.Get<TournamentGameEvent>().Standings,
            screen.FindAll<RewardView>().Where(view => view.Reward.Kind == Rewards.I.Coins).Sum(view => view.Reward.Quantity)));
        player.Record("race stars", -player.Ledger.GetExpected("race stars"), "race over");
        player.RaceStreak = 0;
        player.Tap(continueButton);
    }

    static void ClaimRewards(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PushButton>() is not { IsActive: true })
        {
            player.Input.Tap(Canvas.DesignSize / 2);
            return;
        }
        var reason = ((GameEventClaimAllReward)screen).EventName;
        foreach (var reward in screen.FindAll<RewardView>()) player.Record(reward, 1, reason);
        if (reason == "Mission Pass") player.MissionPass.OnClaimed(screen);
        player.Tap(screen, "CLAIM");
    }
}
