using Trillium.App;
using Trillium.DailyReward;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Adds commands for the live events and the daily reward to the developer panel.</summary>
static class EventCommands
{
    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();
    static WeeklyChallengeGameEvent WeeklyChallenge => Features.I.Get<WeeklyChallengeGameEvent>();
    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    public static void Register(DeveloperPanel panel)
    {
        panel.LevelChanged += OnLevelChanged;
        panel.AddHeading("Live events");
        panel.Add("Wins for the pass", () => $"{Pass.Progress.Steps} steps", [("+1", () => WinForPass(1)), ("+10", () => WinForPass(10))]);
        panel.Add("Ladybirds", () => $"{WeeklyChallenge.Progress.Collected} found",
        [
            ("+1", () => FindLadybirds(1)), ("+10", () => FindLadybirds(10)),
            ("X2 30M", () => WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(30, "developer")),
            ("MEADOW", () => panel.CloseAndOpen(() => StateManager.I.Open(new LadybirdMeadow(WeeklyChallenge)))),
        ]);
        panel.Add("Star race", () => Race.OwnStanding is { } own ? $"{own.Score} stars, place {own.Place}" : $"{Race.Status}",
            [("JOIN", () => Race.Join(isManual: true)), ("+5", () => Race.AddWin(5)), ("LOSE", LoseRaceLevel), ("END", () => Race.Conclude())]);
        panel.Add("Daily reward", () => $"day {ClaimStreak.GetToday(TimeServerManager.I.UtcNow).Day}",
            [("CLEAR", DailyRewardFeature.Clear), ("DAY 14", () => DailyRewardFeature.SetStreakDay(14))]);
    }

    /// <summary>Restarts the running level, or updates the home screen.</summary>
    static void OnLevelChanged()
    {
        if (Gameplay.I.IsInGamePlay) Gameplay.I.RestartGame("developer", "developer");
        else if (StateManager.I.CurrentStateName == "Home") StateHome.I.Refresh();
    }

    static void WinForPass(int levels)
    {
        for (; levels > 0; levels--) Pass.OnLevelEnd(new(Pass.LevelRequired, LevelOutcome.Won, 0));
    }

    static void FindLadybirds(int count)
    {
        for (; count > 0; count--) WeeklyChallenge.Guests.OnGuestFound();
        WeeklyChallenge.OnLevelEnd(new(WeeklyChallenge.LevelRequired, LevelOutcome.Won, 0));
    }

    static void LoseRaceLevel() => Race.OnLevelEnd(new(Race.LevelRequired, LevelOutcome.Lost, 0));
}
