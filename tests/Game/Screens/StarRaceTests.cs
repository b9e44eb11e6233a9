using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Simulates players in the star race, a weekly event, with the settings that are shipped with the game.</summary>
public sealed class StarRaceTests : IDisposable
{
    const int WeekCount = 9, PlayerCount = 60;

    readonly FreshGame fresh = new();

    public void Dispose() => fresh.Dispose();

    [Theory]
    [InlineData(false, 3, 0.2, 0.4)]
    [InlineData(false, 12, 0.45, 0.55)]
    [InlineData(true, 3, 0.2, 0.4)]
    [InlineData(true, 12, 0.45, 0.55)]
    public void Players_with_few_or_many_wins_a_day_are_rewarded_in_the_intended_share_of_races(
        bool isHunt, int winsADay, double minShare, double maxShare)
    {
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait();
        var config = GameEventConfig.FetchEvents<TournamentEventConfig>("tournamentV2", EventsJson.Default).First(race => race.IsHunt == isHunt);
        var rewardedCount = Enumerable.Range(0, PlayerCount).Sum(seed => CountRewardedRaces(config, winsADay, new(seed)));
        Assert.InRange(rewardedCount / (double)(WeekCount * PlayerCount), minShare, maxShare);
    }

    /// <summary>The tested settings do not list events that are new in the game.</summary>
    [Fact]
    public void Race_begins_in_the_gallery_although_the_settings_do_not_list_each_event()
    {
        LiveEventSetup.ChangeSetting("GameEvent", "\"sample\"", "\"other\"");
        Features.I.Add(new SampleEvent());
        Run(LiveEventSetup.Begin(level: 26));
        Assert.True(Features.I.Get<TournamentGameEvent>().IsEnableInHomeUI);
    }

    [Fact]
    public void Home_screen_withdraws_its_invitation_in_the_last_hour_of_a_race()
    {
        fresh.Game.Scope.Run(LiveEventSetup.Begin(level: 24));
        fresh.Input.Wait(2);
        fresh.Game.Scope.Run(ScreenGallery.GoHome(() => Features.I.Get<TournamentGameEvent>().Open()));
        fresh.Input.Wait(2);
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(2);
        var button = StateHome.I.Find<BannerButton>()!;
        Assert.Equal(("Join race", true), (button.Text, button.Active));
        LiveEventSetup.AdvanceTime(new(days: 6, hours: 13, minutes: 30, seconds: 0));
        fresh.Input.Wait(1.1f);
        Assert.False(button.Active);
    }

    [Fact]
    public void Player_is_led_to_the_result_of_a_race_that_has_ended_during_a_level()
    {
        Run(LiveEventSetup.Begin(level: 26));
        Features.I.Get<TournamentGameEvent>().Join(isManual: true);
        while (HomePopupSequence.I.AnnounceNext()) { }
        Run(ScreenGallery.EnterLevel());
        LiveEventSetup.AdvanceTime(TimeSpan.FromDays(7));
        Run(LiveEventSetup.WinLevel());
        StateManager.I.ShowingPopups.Single().FindAll<PushButton>().Single(button => button.IsActive).Click();
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("StarRaceEnd")));
    }

    [Fact]
    public void Result_of_a_race_that_has_ended_at_home_opens_before_the_next_level()
    {
        Run(LiveEventSetup.Begin(level: 26));
        var race = Features.I.Get<TournamentGameEvent>();
        race.Join(isManual: true);
        race.AddWin(1);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.WaitUntil(() => StateManager.I.IsPopUpShowing);
        StateManager.I.ExitPopUpAll();
        LiveEventSetup.AdvanceTime(TimeSpan.FromDays(7));
        fresh.Input.Wait(2);
        fresh.Input.Tap(StateHome.I.PlayButton);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("StarRaceEnd")));
    }

    [Theory]
    [InlineData("HOME", 18)]
    [InlineData("RESTART", 0)]
    public void Pause_screen_tells_which_wins_in_a_row_its_buttons_end(string button, int remainingWins)
    {
        Run(LiveEventSetup.Begin(level: 26));
        var race = Features.I.Get<TournamentGameEvent>();
        race.Join(isManual: true);
        race.AddWin(1);
        ScreenGallery.WinManyLevels();
        Run(ScreenGallery.EnterLevel());
        Run(BoardGallery.TakeTriples(1));
        Gameplay.I.ShowPausePanel();
        fresh.Input.Wait(1);
        var pause = StateManager.I.ShowingPopups.Single();
        Assert.Equal(["HOME and RESTART give up this level and your medal bonus", "RESTART ends your 18 wins in a row"],
            pause.FindAll<Label>().Select(label => label.Text).Where(text => text.Contains("RESTART ")));
        pause.FindAll<PushButton>().Single(each => each.Text == button).Click();
        fresh.Input.Wait(2);
        Assert.Equal((null, remainingWins), (race.BonusAtStake, PlayServicesController.WinStreak));
    }

    [Fact]
    public void Standings_do_not_contradict_the_longer_row_of_wins_for_awards()
    {
        Run(LiveEventSetup.Begin(level: 26));
        ScreenGallery.WinManyLevels();
        var race = Features.I.Get<TournamentGameEvent>();
        race.Join(isManual: true);
        for (var wins = 0; wins < 2; wins++) race.AddWin(1);
        Assert.Equal(18, PlayServicesController.WinStreak);
        var standings = StateManager.I.Open(new RacePopup(race));
        fresh.Input.Wait(1);
        Assert.Contains("2 wins in a row in this race: the next counts x3!", standings.FindAll<Label>().Select(label => label.Text));
    }

    void Run(IEnumerator<Wait> steps)
    {
        var routine = fresh.Game.Scope.Run(steps);
        Assert.True(fresh.Input.WaitUntil(() => !routine.IsRunning, timeoutSeconds: 30));
    }

    /// <summary>Simulates a new player who wins two of three levels. Returns the number of races in which this player gets a reward.</summary>
    static int CountRewardedRaces(TournamentEventConfig config, int winsADay, Random random)
    {
        var (rewardedCount, difficulty) = (0, 0);
        for (var season = 1; season <= WeekCount; season++)
        {
            var end = config.GetSeasonEndDate(season)!.Value;
            // Players are invited to a race after some levels of the week, and to their first race only when their level unlocks it.
            var days = 7 - (season > 1 ? random.Next(1, 13) : config.LevelUnlock) / (double)winsADay;
            var progress = new RaceProgress
            {
                JoinedAt = end.AddDays(-days), ScoredAt = end, Hours = 24 * days, Difficulty = difficulty,
                Opponents = Race.CreateOpponents(config, season, 24 * days,
                    [.. Enumerable.Range(1, config.ParticipantCount - 1).Select(i => new GameEventUser($"{i}", "NZ"))], random),
            };
            for (var wins = (int)(winsADay * days); wins > 0; wins--)
            {
                while (random.Next(3) == 0) progress = progress.WithLoss();
                progress = progress.WithWin(config.GetPoints(progress.WinStreak) * CountItems(config, wins, random), end);
            }
            var standings = new Race(config, season, progress).GetStandings(end, progress, new("You", "NZ"));
            var ownStanding = standings.Single(standing => standing.IsUser);
            if (config.GetRewards(ownStanding.Place).Length > 0) rewardedCount++;
            difficulty = config.DDASetting!.GetNextDifficulty(difficulty, ownStanding.Place, standings.Length, ownStanding.Score);
        }
        return rewardedCount;
    }

    /// <summary>Returns the number of items found in a level of a hunt. Every second level hides ladybirds instead. In other races, always returns
    /// 1.</summary>
    static int CountItems(TournamentEventConfig config, int level, Random random) => !config.IsHunt ? 1
        : level % 2 == 0 ? 0 : random.Next(config.MaxItemsPerLevel.Min, config.MaxItemsPerLevel.Max + 1);
}
