using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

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
        new("StarRaceJoin", JoinOrLeave),
        new("StarRaceLesson", LearnToRace),
        new("StarRace", LookAtRace),
        new("StarRaceEnd", EndRace),
    ];

    static void PlayOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0) player.Tap(screen, "PLAY");
        else HomeAnswers.Leave(player, screen);
    }

    static void TakeOffer(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<BuyButton>() is not { Text: LocalStore.Gift } || player.Random.Next(2) == 0)
        {
            HomeAnswers.Leave(player, screen);
            return;
        }
        foreach (var reward in screen.FindAll<RewardView>()) player.Note(reward, 1, "ladybird offer");
        player.Tap(screen, LocalStore.Gift);
        player.Hand.Wait(2);
    }

    static void JoinOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0 && screen.FindAll<PushButton>().Any(button => button.IsActive)) player.Tap(screen, "JOIN");
        else HomeAnswers.Leave(player, screen);
    }

    /// <summary>A tap shows the whole lesson.</summary>
    static void LearnToRace(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(2) == 0) player.Hand.Tap(Canvas.DesignSize / 2);
        else player.Hand.Wait(3);
        player.Tap(screen, "LET'S GO");
    }

    /// <summary>Where the race ends meanwhile there is a way on.</summary>
    static void LookAtRace(SimulatedPlayer player, GameState screen)
    {
        player.Hand.Wait(2);
        if (screen.Find<PushButton>() is { IsActive: true } onward) player.Tap(onward);
        else HomeAnswers.Leave(player, screen);
    }

    static void EndRace(SimulatedPlayer player, GameState screen)
    {
        if (screen.FindAll<PushButton>().First() is not { IsActive: true } onward)
        {
            player.Hand.Wait(0.5f);
            return;
        }
        player.Races.Add(new(Features.I.Get<TournamentGameEvent>().Standings,
            screen.FindAll<RewardView>().Where(view => view.Reward.Kind == Rewards.I.Coins).Sum(view => view.Reward.Quantity)));
        player.Note("race stars", -player.Ledger.Owed("race stars"), "race over");
        player.Streak = 0;
        player.Tap(onward);
    }

    static void OpenRewards(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PushButton>() is not { IsActive: true })
        {
            player.Hand.Tap(Canvas.DesignSize / 2);
            return;
        }
        var reason = ((GameEventClaimAllReward)screen).Reason;
        foreach (var reward in screen.FindAll<RewardView>()) player.Note(reward, 1, reason);
        if (reason == "Mission Pass") player.Road.OnClaimed(screen);
        player.Tap(screen, "CLAIM");
    }
}
