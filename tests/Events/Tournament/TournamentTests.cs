using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests races against simulated opponents, from the invitation to the reward.</summary>
public sealed class TournamentTests : IDisposable
{
    const int FirstPrize = 700;
    /// <summary>More than any opponent can reach with the settings of <see cref="CreateWeek"/>: at most four points in each of at most seven
    /// levels.</summary>
    const int UnreachableScore = 29;
    const string RewardsJsonStart = """ "RewardsContent": { "rewardPacks": [ """;

    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 6, 9, 0, 0) };
    readonly Settings settings = new() { ["GameEvent"] = """{ "events": [ { "key": "race", "type": "tournamentV2" } ] }""", ["race"] = CreateWeek() };
    Session session = null!;
    TournamentGameEvent race = null!;

    public TournamentTests() => Start();

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    static string CreateWeek(string streak = "1, 2, 3, 5") => $$"""
        { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 },
          "LevelUnlock": 10, "MaxUsersAllow": 5, "MaximumPoint": 10, "WinStreak": [{{streak}}],
          "RewardsContent": { "rewardPacks": [
            { "placement": 1, "rewardsListInEachPack": [ { "amount": {{FirstPrize}}, "type": "C" } ] },
            { "placement": 2, "rewardsListInEachPack": [ { "amount": 300, "type": "C" } ] } ] } }
        """;

    void Start() => session = new(folder.GetPath("store"), clock, settings, feature: () => race = new());

    void Restart()
    {
        Storage.I.Save();
        Start();
    }

    void DeleteProgress()
    {
        Storage.I.Save();
        File.Delete(folder.GetPath("store"));
        File.Delete(folder.GetPath("store.old"));
    }

    void Play(params ReadOnlySpan<LevelOutcome> outcomes)
    {
        foreach (var outcome in outcomes)
        {
            Features.I.OnLevelStart(session.Level);
            Features.I.OnLevelEnd(new(session.Level, outcome, 3));
        }
    }

    [Fact]
    public void Win_streak_increases_the_score_and_a_loss_resets_the_streak()
    {
        const LevelOutcome won = LevelOutcome.Won, lost = LevelOutcome.Lost, left = LevelOutcome.Left, unplayed = LevelOutcome.Unplayed;
        Play(won);
        Assert.Equal((RaceStatus.Open, 0), (race.Status, race.Progress.Score));
        race.Join(isManual: true);
        clock.Advance(TimeSpan.FromHours(1));
        Play(won, won, won, won, won);
        race.Join(isManual: true);
        Assert.Equal((16, 16, clock.UtcNow), (race.Progress.Score, race.LevelGains.Single().NotShownAtHome, race.Progress.ScoredAt));
        Assert.NotNull(race.GiveUpCost);
        Play(lost);
        Assert.Null(race.GiveUpCost);
        Play(won, won, left, won, unplayed, won);
        Restart();
        Assert.Equal((22, 2), (race.Progress.Score, race.Progress.WinStreak));
        session.Network.IsReachable = false;
        Play(won);
        Assert.Equal(22, race.Progress.Score);
        // A level lost offline ends the streak, too.
        Assert.NotNull(race.GiveUpCost);
    }

    [Fact]
    public void Next_won_level_after_the_invitation_joins_the_race()
    {
        Assert.Equal("StarRaceJoin", session.CollectHomePopups());
        Assert.Equal("", session.CollectHomePopups());
        Play(LevelOutcome.Lost);
        Assert.Equal(RaceStatus.Open, race.Status);
        Restart();
        Assert.Equal("", session.CollectHomePopups());
        Play(LevelOutcome.Won);
        Assert.Equal((RaceStatus.Active, 1, 4), (race.Status, race.Progress.Score, race.Progress.Opponents.Length));
        // The first visit after joining also opens the lesson.
        Assert.Equal("StarRace, StarRaceLesson", session.CollectHomePopups());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void First_won_level_after_the_result_joins_the_next_race(bool isRestarted)
    {
        session.CollectHomePopups();
        Play(LevelOutcome.Won);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(1.1f);
        Assert.Equal("The result of the race awaits you at home!", race.ReasonToGoHome);
        // Without a network, it does not open there.
        session.Network.IsReachable = false;
        Assert.Null(race.ReasonToGoHome);
        session.Network.IsReachable = true;
        race.Open();
        session.Input.Wait(5);
        session.Tap("CONTINUE");
        if (isRestarted) Restart();
        Play(LevelOutcome.Won);
        Assert.Equal((RaceStatus.Active, 2, 1), (race.Status, race.SeasonNumber, race.Progress.Score));
    }

    [Fact]
    public void Won_level_does_not_join_a_race_after_the_one_that_the_player_was_invited_to()
    {
        session.CollectHomePopups();
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(1.1f);
        Play(LevelOutcome.Won);
        Assert.Equal((RaceStatus.Open, 2), (race.Status, race.SeasonNumber));
        Assert.Equal("StarRaceJoin", session.CollectHomePopups());
        Play(LevelOutcome.Won);
        Assert.Equal(RaceStatus.Active, race.Status);
    }

    [Fact]
    public void Ranking_opens_by_itself_once_a_day_and_again_after_enough_points()
    {
        race.Join(isManual: true);
        Assert.Equal(("StarRace, StarRaceLesson", ""), (session.CollectHomePopups(), session.CollectHomePopups()));
        Play(LevelOutcome.Won, LevelOutcome.Won, LevelOutcome.Lost, LevelOutcome.Won);
        Assert.Equal((4, ""), (race.Progress.Score, session.CollectHomePopups()));
        Play(LevelOutcome.Lost, LevelOutcome.Won);
        Assert.Equal((5, "StarRace"), (race.Progress.Score, session.CollectHomePopups()));
        Play(LevelOutcome.Won, LevelOutcome.Won, LevelOutcome.Won);
        Assert.Equal("", session.CollectHomePopups());
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(("StarRace", ""), (session.CollectHomePopups(), session.CollectHomePopups()));
        session.Level = 9;
        clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("", session.CollectHomePopups());
    }

    [Theory]
    [InlineData(false, "star_race", 12, "")]
    [InlineData(true, "element_hunt", 11, ", item mushroom, suffix_bot_id days, percent_dda [0%:0%]")]
    public void Race_events_are_tracked_with_their_parameters(bool isHunt, string eventPrefix, int level, string parameters)
    {
        const string huntSettings = """
            , "GroupsBot": [ { "groupName": "hunt_days", "activeRate": 1,
                "botConfigs": [ { "winRate": 1, "avgMatchesPerHour": 1, "maxScore": 1, "activeRate": 1 } ] } ],
            "Type": "ElementHunt", "CollectibleObjectsID": [1], "SpawnChancePerLevel": { "min": 1, "max": 1 } }
            """;
        if (isHunt) settings["race"] = CreateWeek().Trim()[..^1] + huntSettings;
        Start();
        session.CollectHomePopups();
        Play(LevelOutcome.Won);
        Assert.Equal(
        [
            $"{eventPrefix}_show level {level}, id 20240506{parameters.Split(", suffix")[0]}",
            $"{eventPrefix}_join level {level - 1}, id 20240506, type auto{parameters}",
            $"{eventPrefix}_view level {level}, rank 5, score 0, id 20240506, param_sources auto{parameters}",
        ], session.TrackedEvents);
    }

    [Fact]
    public void Home_banner_invites_until_the_player_joins()
    {
        Assert.False(race.Banner.IsShown());
        session.CollectHomePopups();
        Assert.True(race.Banner.IsShown());
        race.Banner.Accept();
        session.Input.Wait(1);
        Assert.Equal((RaceStatus.Active, false, "StarRace"), (race.Status, race.Banner.IsShown(), StateManager.I.ShowingPopups[0].Name));
    }

    [Fact]
    public void Hunt_counts_only_items_found_in_won_levels()
    {
        settings["race"] = CreateWeek(streak: "1, 3").Trim()[..^1]
            + """, "Type": "ElementHunt", "CollectibleObjectsID": [2, 1], "SpawnChancePerLevel": { "min": 2, "max": 4 } }""";
        Start();
        Assert.Null(Features.I.FindGuests(12));
        race.Join(isManual: true);
        List<int> scores = [];
        foreach (var (foundCount, outcome) in new[] { (2, LevelOutcome.Won), (0, LevelOutcome.Won), (3, LevelOutcome.Won), (4, LevelOutcome.Lost),
            (1, LevelOutcome.Won) })
        {
            var guests = Features.I.FindGuests(12)!;
            Assert.Equal(("butterfly", true), (guests.Guest.Name, guests.MaxCount is >= 2 and <= 4));
            // The second level has no items, because ladybirds hide in it.
            if (foundCount > 0) guests.OnEnterGame(4);
            for (var i = 0; i < foundCount; i++) guests.OnGuestFound();
            Play(outcome);
            scores.Add(race.Progress.Score);
        }
        Assert.Equal([2, 2, 11, 11, 12], scores);
        race.AddWin(UnreachableScore);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(1.1f);
        race.OnResultSeen();
        Assert.Equal("Butterfly Hunt", PendingRewards.Packs.Single().Reason);
    }

    sealed class FakeNotifications : INotifications
    {
        public TimeSpan? Delay { get; private set; }
        public string Text { get; private set; } = "";
        public void Schedule(TimeSpan delay, string text) => (Delay, Text) = (delay, text);
        public void Cancel() => Delay = null;
    }

    [Fact]
    public void Notification_of_the_next_race_is_scheduled_while_the_game_is_paused()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "past", "type": "tournamentV2" }, { "key": "race", "type": "tournamentV2" } ] }""";
        settings["past"] = CreateWeek().Replace("\"2024-05-06\"", "\"2024-01-01\", \"endDate\": \"2024-02-01\"");
        Start();
        var notifications = session.Game.Register(new FakeNotifications());
        session.Game.Register<INotifications>(notifications);
        session.Game.RaisePaused(true);
        Assert.Equal(new DateTime(2024, 5, 13), clock.UtcNow + notifications.Delay!.Value, TimeSpan.FromSeconds(5));
        session.Game.RaisePaused(false);
        Assert.Null(notifications.Delay);
    }

    [Theory]
    [InlineData(10, "A new hunt begins!")]
    [InlineData(9, "")]
    public void Notification_during_a_pause_describes_the_next_race_and_needs_its_level(int level, string text)
    {
        // The hunt replaces the race that is listed before it.
        settings["GameEvent"] = """{ "events": [ { "key": "replaced", "type": "tournamentV2" }, { "key": "race", "type": "tournamentV2" } ] }""";
        settings["replaced"] = CreateWeek().Replace("\"delay\": 0", "\"delay\": 2");
        settings["race"] = CreateWeek().Replace("\"delay\": 0", "\"delay\": 2").Trim()[..^1]
            + """, "Type": "ElementHunt", "CollectibleObjectsID": [1], "SpawnChancePerLevel": { "min": 1, "max": 1 } }""";
        clock.UtcNow = new(2024, 5, 14, 9, 0, 0);
        Start();
        session.Level = level;
        var notifications = new FakeNotifications();
        session.Game.Register<INotifications>(notifications);
        session.Game.RaisePaused(true);
        Assert.Equal(text, notifications.Text);
    }

    [Fact]
    public void Race_cannot_be_joined_in_its_last_hour()
    {
        clock.UtcNow = new(2024, 5, 12, 22, 59, 0);
        Start();
        race.Open();
        clock.Advance(new(hours: 0, minutes: 1, seconds: 1));
        session.Input.Wait(1);
        session.Tap("JOIN");
        session.Input.Wait(3);
        Assert.Equal((RaceStatus.Open, 0), (race.Status, StateManager.I.ShowingPopups.Count));
        // The home button stays. When it is tapped, it shows why the race cannot be joined.
        Assert.Equal((true, ""), (race.IsEnableInHomeUI, session.CollectHomePopups()));
        race.Open();
        session.Input.Wait(0.5f);
        Assert.Equal((0, true), (StateManager.I.ShowingPopups.Count, Overlay.I.Find<Toast>() is not null));
        clock.Advance(TimeSpan.FromHours(1));
        session.Input.Wait(1.1f);
        Assert.Equal((2, true), (race.SeasonNumber, race.IsEnableInHomeUI));
    }

    [Fact]
    public void Another_race_follows_if_a_wrong_clock_has_ended_the_first_one_too_early()
    {
        DeleteProgress();
        session = new(folder.GetPath("store"), clock, settings, knowsTime: false, feature: () => race = new());
        session.FailTimeRequest();
        session.Input.Wait(1.1f);
        race.Join(isManual: true);
        clock.UtcNow += TimeSpan.FromDays(8);
        session.Input.Wait(1.1f);
        clock.UtcNow -= TimeSpan.FromDays(8);
        Assert.Equal(RaceStatus.Concluded, race.Status);
        race.OnResultSeen();
        Assert.Equal((RaceStatus.Open, 1), (race.Status, race.SeasonNumber));
    }

    [Fact]
    public void Place_on_the_button_is_grey_like_its_picture_while_the_result_waits_for_a_time_server()
    {
        race.Join(isManual: true);
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(8));
        session = new(folder.GetPath("store"), clock, settings, knowsTime: false, feature: () => race = new());
        session.FailTimeRequest();
        session.Input.Wait(1.1f);
        var place = StateManager.I.CurrentState!.Add(race.Button.Icon()).Find<Label>()!;
        session.Input.Wait(0.1f);
        Assert.Equal((true, Look.Disabled.Deep), (race.Button.IsGrey(), place.Style.Stroke));
    }

    [Fact]
    public void Invitation_closes_when_its_race_ends()
    {
        race.Open();
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(3);
        Assert.Empty(StateManager.I.ShowingPopups);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(53, true)]
    [InlineData(55, false)]
    public void Race_of_one_hour_can_be_joined_until_its_last_tenth(int minute, bool canJoin)
    {
        settings["race"] = CreateWeek().Replace("\"day\", \"value\": 7", "\"hour\", \"value\": 1");
        clock.UtcNow = new DateTime(2024, 5, 12, 10, 0, 0).AddMinutes(minute);
        Start();
        race.Join(isManual: true);
        Assert.Equal(canJoin, race.Status == RaceStatus.Active);
    }

    [Fact]
    public void Scores_of_opponents_do_not_depend_on_the_time_zone()
    {
        race.Join(isManual: true);
        clock.Advance(TimeSpan.FromDays(3));
        var previousStandings = race.Standings;
        foreach (var hours in new[] { -11, 13 })
        {
            clock.Zone = TimeZoneInfo.CreateCustomTimeZone("far", TimeSpan.FromHours(hours), null, null);
            Restart();
            Assert.Equal(previousStandings, race.Standings);
        }
    }

    [Fact]
    public void Only_the_last_day_of_a_race_has_its_own_music()
    {
        race.Join(isManual: true);
        clock.Advance(new(days: 5, hours: 14, minutes: 0, seconds: 0));
        Assert.Null(race.Music);
        clock.Advance(TimeSpan.FromHours(2));
        Assert.Equal(Arrangements.Race, race.Music);
        clock.Advance(TimeSpan.FromDays(1));
        session.Input.Wait(1.1f);
        Assert.Null(race.Music);
    }

    [Fact]
    public void Race_that_ends_while_displayed_leads_to_the_podium_and_no_banner_covers_them()
    {
        race.Join(isManual: true);
        Play(LevelOutcome.Won);
        RacePopup.WasLessonShown.Value = true;
        race.Open();
        session.Input.Wait(5);
        Assert.False(session.AreBannerAdsEnabled);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(3);
        session.Tap("CONTINUE");
        session.Input.Wait(5);
        var result = Assert.IsType<RaceEndPopup>(StateManager.I.ShowingPopups.Single());
        Assert.Equal(race.Standings, result.Find<ListView<Standing>>()!.Items);
        Assert.False(session.AreBannerAdsEnabled);
        session.Tap("CONTINUE");
        session.Input.Wait(2);
        Assert.Equal((true, 2), (session.AreBannerAdsEnabled, race.SeasonNumber));
    }

    [Fact]
    public void Final_standings_can_scroll_while_they_close()
    {
        List<string> errors = [];
        using var _ = Log.Capture(errors.Add, LogLevel.Error);
        settings["race"] = CreateWeek().Replace("\"MaxUsersAllow\": 5", "\"MaxUsersAllow\": 30");
        Start();
        race.Join(isManual: true);
        Play(LevelOutcome.Won);
        race.Conclude();
        race.Open();
        session.Input.Wait(6);
        session.Input.Scroll(StateManager.I.ShowingPopups.Single().Find<ListView<Standing>>()!.CanvasArea.Center, -20);
        session.Tap("CONTINUE");
        session.Input.Wait(1);
        Assert.Equal((null, 0), (race.Config, errors.Count));
    }

    [Fact]
    public void Standings_separate_the_thousands_of_a_score()
    {
        race.Join(isManual: true);
        race.AddWin(1234);
        race.Open();
        session.Input.Wait(2);
        Assert.Contains(StateManager.I.ShowingPopups[0].FindAll<Label>(), label => label.Text == "1,234");
    }

    [Fact]
    public void Joined_race_keeps_its_settings_and_its_result_waits_for_the_player()
    {
        race.Join(isManual: true);
        Play([.. Enumerable.Repeat(LevelOutcome.Won, 8)]);
        settings["race"] = CreateWeek(streak: "1");
        Restart();
        Play(LevelOutcome.Won);
        Assert.Equal(36, race.Progress.Score);
        clock.Advance(TimeSpan.FromDays(20));
        Restart();
        Assert.Equal((RaceStatus.Concluded, 1, 1), (race.Status, race.OwnStanding!.Place, race.SeasonNumber));
        Assert.Null(race.GiveUpCost);
        var finalStandings = race.Standings;
        clock.Advance(TimeSpan.FromDays(1));
        Play(LevelOutcome.Won);
        Assert.Equal(finalStandings, race.Standings);
        race.OnResultSeen();
        race.OnResultSeen();
        Assert.Single(PendingRewards.Packs);
        session.Input.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, 4), (race.Status, race.SeasonNumber));
    }

    [Fact]
    public void Opponents_continue_in_an_extended_race_and_a_new_race_follows_the_podium()
    {
        settings["race"] = CreateWeek().Replace("\"MaximumPoint\": 10", "\"MaximumPoint\": 500");
        Start();
        race.Join(isManual: true);
        clock.Advance(TimeSpan.FromDays(6));
        var (previousStandings, scores) = (race.Standings, new List<int>());
        // New settings can arrive at the start of the game or while it is running.
        foreach (var (days, applySettings) in new (int, Action)[] { (14, Restart), (21, () => Features.I.Get<GameEventManager>().FetchConfig()) })
        {
            settings["race"] = settings["race"].Replace($"\"value\": {days - 7}", $"\"value\": {days}");
            applySettings();
            Assert.Equal(previousStandings, race.Standings);
            clock.Advance(TimeSpan.FromDays(7));
            previousStandings = race.Standings;
            scores.Add(previousStandings.Sum(each => each.Score));
        }
        Assert.True(scores[0] < scores[1]);
        Restart();
        Assert.Equal(previousStandings, race.Standings);
        clock.Advance(TimeSpan.FromDays(2));
        Restart();
        Assert.Equal(RaceStatus.Concluded, race.Status);
        settings["race"] = settings["race"].Replace("\"value\": 21", "\"value\": 28");
        Restart();
        race.OnResultSeen();
        session.Input.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, new DateTime(2024, 6, 3)), (race.Status, clock.UtcNow + race.TimeLeft));
    }

    [Fact]
    public void Difficulty_rises_after_a_won_race_and_stays_after_one_without_points()
    {
        settings["race"] = CreateWeek().Trim()[..^1] + """, "DDASetting": { "minStable": 0.1, "maxStable": 0.5, "limitLevel": 4 } }""";
        Start();
        foreach (var (difficulty, wins) in new[] { (0, 12), (1, 12), (2, 0), (2, 12) })
        {
            race.Join(isManual: true);
            Assert.Equal((difficulty, 0), (race.Progress.Difficulty, race.LevelGains.Single().NotShownAtHome));
            Assert.Equal(race.Progress.Opponents.Select(runner => runner.Name).Order(),
                race.Standings.Where(each => !each.IsUser).Select(each => each.Name).Order());
            Play([.. Enumerable.Repeat(LevelOutcome.Won, wins)]);
            clock.Advance(TimeSpan.FromDays(7));
            session.Input.Wait(1.1f);
            race.OnResultSeen();
            session.Input.Wait(1.1f);
        }
    }

    [Fact]
    public void Scores_do_not_change_after_a_race_was_switched_off()
    {
        settings["race"] = CreateWeek().Replace("\"MaximumPoint\": 10", "\"MaximumPoint\": 500");
        Start();
        race.Join(isManual: true);
        clock.Advance(TimeSpan.FromDays(3));
        settings["race"] = CreateWeek().Replace("\"enable\": true", "\"enable\": false");
        Restart();
        Assert.Equal(RaceStatus.Concluded, race.Status);
        var finalStandings = race.Standings;
        clock.Advance(TimeSpan.FromDays(2));
        Assert.Equal(finalStandings, race.Standings);
    }

    /// <param name="isSeenFirst">Whether the player sees the result before the event is enabled again.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Race_that_was_disabled_stays_ended_and_is_paid_once_and_another_begins(bool isSeenFirst)
    {
        Assert.Equal("StarRaceJoin", session.CollectHomePopups());
        Play([.. Enumerable.Repeat(LevelOutcome.Won, 12)]);
        var enabledSettings = settings["race"];
        settings["race"] = enabledSettings.Replace("\"enable\": true", "\"enable\": false");
        Restart();
        if (isSeenFirst) race.OnResultSeen();
        settings["race"] = enabledSettings;
        Restart();
        if (!isSeenFirst) race.OnResultSeen();
        Assert.True(PendingRewards.Claim(PendingRewards.NextBoxContents));
        session.Input.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, 1, 1000 + FirstPrize, 0), (race.Status, race.SeasonNumber, session.Coins, PendingRewards.Packs.Count));
        // The player may join after the next start of the game.
        Restart();
        Assert.Equal("StarRaceJoin", session.CollectHomePopups());
        Play(LevelOutcome.Won);
        Restart();
        Assert.Equal((RaceStatus.Active, 1, 0), (race.Status, race.Progress.Score, PendingRewards.Packs.Count));
    }

    [Fact]
    public void Race_also_ends_for_a_place_without_a_reward()
    {
        race.Join(isManual: true);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(1.1f);
        Assert.Equal(5, race.OwnStanding!.Place);
        Assert.Equal("StarRaceMissed", session.CollectHomePopups());
        race.OnResultSeen();
        Assert.Empty(PendingRewards.Packs);
        session.Input.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, 2), (race.Status, race.SeasonNumber));
    }

    [Theory]
    [InlineData(""" "Type": "Tournament" """, true)]
    [InlineData(""" "Type": "ElementHunt" """, false)]
    [InlineData(""" "Type": "ElementHunt", "CollectibleObjectsID": [1], "SpawnChancePerLevel": { "min": 1, "max": 1 } """, true)]
    [InlineData(""" "Type": "ElementHunt", "CollectibleObjectsID": [99], "SpawnChancePerLevel": { "min": 1, "max": 1 } """, false)]
    [InlineData(""" "Type": "ElementHunt", "CollectibleObjectsID": [1], "SpawnChancePerLevel": { "min": 3, "max": 1 } """, false)]
    [InlineData(""" "GroupsBot": []""", true)]
    [InlineData(""" "GroupsBot": [ { "activeRate": 0, "botConfigs": [] } ]""", false)]
    [InlineData(""" "LevelUnlock": 0""", false)]
    [InlineData(""" "MaxUsersAllow": 0""", false)]
    [InlineData(""" "MaxUsersAllow": 2147483647""", true)]
    [InlineData(""" "WinStreak": []""", false)]
    [InlineData(""" "WinStreak": [0, 1]""", false)]
    [InlineData(""" "WinStreak": [1, 1, 2]""", false)]
    [InlineData(""" "WinStreak": [2]""", true)]
    [InlineData(""" "RewardsContent": null""", false)]
    [InlineData(""" "RewardsContent": { "rewardPacks": [] }""", false)]
    [InlineData(RewardsJsonStart + """{ "placement": 0, "rewardsListInEachPack": [ { "amount": 1, "type": "C" } ] } ] }""", false)]
    [InlineData(RewardsJsonStart + """{ "placement": 1, "rewardsListInEachPack": [ { "amount": 1, "type": "gold" } ] } ] }""", false)]
    [InlineData(RewardsJsonStart + """{ "placement": 1 } ] }""", false)]
    public void Race_with_invalid_settings_is_hidden(string change, bool isValid)
    {
        // Add the change at the end: if a member occurs twice in JSON, the last one counts.
        settings["race"] = CreateWeek().Trim()[..^1] + "," + change + "}";
        DeleteProgress();
        Start();
        Assert.Equal(isValid, race.IsEnableInHomeUI);
        Assert.InRange(race.Config?.ParticipantCount ?? 1, 1, 100);
    }

    /// <summary>Takes the next step towards the first prize. Returns false once the player has received it.</summary>
    bool TakeStep()
    {
        var topPopup = StateManager.I.ShowingPopups.LastOrDefault();
        if (topPopup is GameEventClaimAllReward box) session.Tap(box.Find<PushButton>()!.Active ? "CLAIM" : "tap to open");
        else if (session.Coins > 1000) return false;
        else if (topPopup is RaceJoinPopup && race.Status == RaceStatus.Open) session.Tap("JOIN");
        else if (topPopup is RaceEndPopup or RaceMissedPopup) topPopup.OnKeyBack();
        else if (topPopup is not null) StateManager.I.ExitPopUpAll();
        else if (PendingRewards.Packs.Count > 0) session.VisitHome();
        else if (race.Status != RaceStatus.Active) race.Open();
        else if (race.Progress.Score < UnreachableScore) Play(LevelOutcome.Won);
        else clock.Advance(TimeSpan.FromDays(1));
        return true;
    }

    /// <summary>Plays a whole race. Restarts the game after the given step (0: never), either at once or after the step was saved.</summary>
    /// <returns>The number of steps.</returns>
    int PlayRace(int restartStep, bool isSaved)
    {
        DeleteProgress();
        clock.UtcNow = new(2024, 5, 6, 9, 0, 0);
        Start();
        var step = 0;
        while (true)
        {
            Storage.I.Save();
            if (!TakeStep()) break;
            Assert.True(++step < 60, "The player makes no progress");
            if (step != restartStep || isSaved) session.Input.Wait(3);
            if (step != restartStep) continue;
            if (isSaved) Storage.I.Save();
            Start();
        }
        session.Input.Wait(3);
        Assert.Equal((1000 + FirstPrize, 0, 2), (session.Coins, PendingRewards.Packs.Count, race.SeasonNumber));
        return step;
    }

    [Fact]
    public void Race_is_joined_and_paid_once_wherever_the_game_is_interrupted()
    {
        for (var step = PlayRace(restartStep: 0, isSaved: true); step > 0; step--)
        {
            PlayRace(step, isSaved: true);
            PlayRace(step, isSaved: false);
        }
    }
}
