using System.Globalization;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SeasonTests : IDisposable
{
    const int PrizeCoins = 300;

    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 1) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" } ] }""",
        ["week"] = CreateWeek(levels: 3, PrizeCoins),
    };

    public void Dispose()
    {
        // Save now: otherwise a pending save would write to the deleted folder.
        Storage.I.Save();
        folder.Dispose();
    }

    static string CreateWeek(int levels, int coins, bool isEnabled = true, string end = "") => $$"""
        { "enable": {{(isEnabled ? "true" : "false")}}, "startDate": "2024-05-01", "endDate": "{{end}}",
          "loop": { "type": "day", "value": 6, "delay": 1 },
          "levels": {{levels}}, "prize": [ { "type": "C", "amount": {{coins}} } ] }
        """;

    Session Start(bool knowsTime = true) => new(folder.GetPath("store"), clock, settings, knowsTime);

    /// <summary>Starts the game with a network, but no time server answers.</summary>
    Session StartWithoutTimeServer()
    {
        var session = Start(knowsTime: false);
        session.FailTimeRequest();
        session.Input.Wait(2);
        return session;
    }

    static void Join(Session session)
    {
        session.Event.Open();
        session.Input.Wait(1);
        session.Tap("JOIN");
    }

    /// <summary>Takes the next step towards the prize. Returns false once the player has received it.</summary>
    bool TakeStep(Session session)
    {
        var progress = session.Event.Progress;
        if (StateManager.I.ShowingPopups is [GameEventClaimAllReward box]) session.Tap(box.Find<PushButton>()!.Active ? "CLAIM" : "tap to open");
        else if (PendingRewards.Packs.Count > 0) session.VisitHome();
        else if (session.Coins > 1000) return false;
        else if (StateManager.I.IsPopUpShowing) session.Tap("JOIN");
        else if (!progress.IsJoined) session.Event.Open();
        else if (progress.Levels < 3) session.Win();
        else clock.Advance(TimeSpan.FromDays(1));
        return true;
    }

    /// <summary>Plays a whole season. Restarts the game after the given step (0: never), either at once or after the step was saved.</summary>
    /// <returns>The number of steps.</returns>
    int Play(int restartStep, bool isSaved)
    {
        File.Delete(folder.GetPath("store"));
        File.Delete(folder.GetPath("store.old"));
        clock.UtcNow = new(2024, 5, 1);
        var session = Start();
        var step = 0;
        while (true)
        {
            Storage.I.Save();
            if (!TakeStep(session)) break;
            Assert.True(++step < 50, "The player makes no progress");
            if (step != restartStep || isSaved) session.Input.Wait(1.5f);
            if (step != restartStep) continue;
            if (isSaved) Storage.I.Save();
            session = Start();
        }
        Assert.Equal((1000 + PrizeCoins, new DateTime(2024, 5, 7)), (session.Coins, clock.UtcNow));
        return step;
    }

    [Fact]
    public void Season_is_joined_and_paid_once_wherever_the_game_is_interrupted()
    {
        for (var step = Play(restartStep: 0, isSaved: true); step > 0; step--)
        {
            Play(step, isSaved: true);
            Play(step, isSaved: false);
        }
    }

    [Fact]
    public void No_season_starts_or_ends_before_the_time_is_known()
    {
        var session = Start(knowsTime: false);
        Assert.False(session.Event.IsEnableInHomeUI);
        session.ReportTime();
        session.Input.Wait(1.1f);
        Assert.Equal((1, TimeSpan.FromDays(6)), (session.Event.SeasonNumber, session.Event.TimeLeft));
        Join(session);
        session.Win();
        Storage.I.Save();

        clock.Advance(TimeSpan.FromDays(30));
        session = Start(knowsTime: false);
        Assert.Equal((1, 1, null), (session.Event.SeasonNumber, session.Event.Progress.Levels, session.Event.TimeLeft));
        session.ReportTime();
        session.Input.Wait(1.1f);
        Assert.Equal((5, 0), (session.Event.SeasonNumber, session.Event.Progress.Levels));
    }

    [Fact]
    public void Prize_announced_at_the_start_of_a_season_is_paid_at_its_end()
    {
        var session = Start();
        Join(session);
        for (var i = 0; i < 3; i++) session.Win();
        settings["week"] = CreateWeek(levels: 99, coins: 1);
        settings["GameEvent"] = "";
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(6));
        session = Start();
        Assert.Equal([PrizeCoins], PendingRewards.Packs.Select(pack => pack.Rewards[0].Amount));
        Assert.False(session.Event.IsEnableInHomeUI);
    }

    [Theory]
    [InlineData("2024-05-06 23:59:59", 1)]
    [InlineData("2024-05-07 00:00:00", null)]
    [InlineData("2024-05-07 23:59:59", null)]
    [InlineData("2024-05-08 00:00:00", 2)]
    [InlineData("2024-05-10 00:00:00", null)]
    public void Seasons_start_and_end_by_the_calendar(string now, int? season)
    {
        settings["week"] = CreateWeek(levels: 0, PrizeCoins, end: "2024-05-10");
        var session = Start();
        Join(session);
        session.Input.Wait(1);
        clock.Advance(DateTime.Parse(now, CultureInfo.InvariantCulture) - clock.UtcNow);
        session.Input.Wait(1.1f);
        Assert.Equal(season, session.Event.Config is null ? null : session.Event.SeasonNumber);
        Assert.Equal(season == 1 ? 0 : 1, PendingRewards.Packs.Count);
        session.Event.Open();
        Assert.Equal(season is null ? 0 : 1, StateManager.I.ShowingPopups.Count);
    }

    [Fact]
    public void Popup_closes_when_its_season_ends()
    {
        var session = Start();
        session.Event.Open();
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(3);
        Assert.Empty(StateManager.I.ShowingPopups);
    }

    [Fact]
    public void Clock_set_back_by_minutes_does_not_end_a_season()
    {
        clock.UtcNow = new(2024, 5, 8, 0, 10, 0);
        Join(Start());
        Storage.I.Save();
        clock.UtcNow = new(2024, 5, 7, 23, 50, 0);
        Assert.Equal((2, true), (Start().Event.SeasonNumber, Features.I.Get<SampleEvent>().Progress.IsJoined));
    }

    sealed class AcornFeature : Feature
    {
        public AcornFeature() => Rewards.I.Add(new() { Code = "acorn", Picture = "", FormatAmount = count => $"{count}", Grant = (_, _) => { } });
    }

    [Fact]
    public void Season_with_a_removed_kind_of_reward_continues_with_the_current_settings()
    {
        settings["week"] = CreateWeek(levels: 3, PrizeCoins).Replace("\"C\"", "\"acorn\"");
        var session = new Session(folder.GetPath("store"), clock, settings, feature: () => new AcornFeature());
        Join(session);
        session.Win();
        Storage.I.Save();
        settings["week"] = CreateWeek(levels: 4, PrizeCoins);
        session = Start();
        Assert.Equal((1, 4, 1), (session.Event.SeasonNumber, session.Event.Config!.Levels, session.Event.Progress.Levels));
    }

    [Fact]
    public void Last_of_several_running_events_is_shown()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" }, { "key": "other", "type": "sample" } ] }""";
        settings["other"] = CreateWeek(levels: 0, PrizeCoins);
        Assert.Equal("other", Start().Event.Config!.Key);
    }

    [Fact]
    public void Next_reward_box_waits_until_other_popups_are_closed()
    {
        var session = Start();
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        PendingRewards.Add(new("another", new RewardData("C", 50)));
        session.VisitHome();
        session.Input.Wait(1);
        session.Tap("tap to open");
        session.Input.Wait(2);
        session.Tap("CLAIM");
        session.Input.WaitUntil(() => StateManager.I.ShowingPopups.Count == 0, timeoutSeconds: 1);
        var otherPopup = StateManager.I.Open(new OtherPopUp());
        session.Input.Wait(5);
        Assert.Equal([otherPopup], StateManager.I.ShowingPopups);
        otherPopup.Close();
        session.Input.Wait(1);
        Assert.IsType<GameEventClaimAllReward>(StateManager.I.ShowingPopups.Single());
    }

    [Fact]
    public void Rewards_of_an_event_share_a_box_and_claiming_twice_does_not_skip_the_next_box()
    {
        var session = Start();
        PendingRewards.Add(new("test", new RewardData("nothing", 5)));
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        PendingRewards.Add(new("another", new RewardData("C", 50)));
        PendingRewards.Add(new("test", new RewardData("U", 1)));
        PendingRewards.Add(new("test", new RewardData("C", 2)));
        session.VisitHome();
        session.Input.Wait(1);
        session.Tap("tap to open");
        session.Input.Wait(2);
        var box = (GameEventClaimAllReward)StateManager.I.ShowingPopups.Single();
        box.OnKeyBack();
        box.OnKeyBack();
        Assert.Equal((1007, 1), (session.Coins, PendingRewards.Packs.Count));
        session.Input.Wait(5);
        Assert.NotSame(box, StateManager.I.ShowingPopups.Single());
    }

    [Fact]
    public void Displayed_reward_box_is_paid_even_if_another_was_added_meanwhile()
    {
        var session = Start();
        Join(session);
        for (var level = 0; level < 3; level++) session.Win();
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(2);
        session.VisitHome();
        session.Input.Wait(1);
        session.Tap("tap to open");
        // This box belongs to the same event as the displayed one. Only its reward is different.
        PendingRewards.Add(new("Sample", new RewardData("C", 50)));
        session.Input.Wait(2);
        session.Tap("CLAIM");
        Assert.Equal(1000 + PrizeCoins, session.Coins);
        Assert.Equal([50], PendingRewards.Packs.Select(pack => pack.Rewards.Single().Amount));
    }

    /// <summary>Without a loop ("none"), the event has only one season.</summary>
    [Theory]
    [InlineData("day")]
    [InlineData("none")]
    public void Event_disabled_and_enabled_again_starts_anew_in_the_same_season(string schedule)
    {
        var enabledSettings = CreateWeek(levels: 1, PrizeCoins, end: "2024-05-07").Replace("day", schedule);
        for (var paidCount = 0; paidCount < 3; paidCount++)
        {
            settings["week"] = enabledSettings;
            var session = Start();
            Assert.Equal((1, 0, PrizeCoins * paidCount), (session.Event.SeasonNumber, session.Event.Progress.Levels, session.Coins - 1000));
            Join(session);
            session.Win();
            Storage.I.Save();
            settings["week"] = enabledSettings.Replace("true", "false");
            session = Start();
            Assert.Equal((null, 1), (session.Event.Config, PendingRewards.Packs.Count));
            PendingRewards.Claim(PendingRewards.NextBoxContents);
            Storage.I.Save();
        }
        settings["week"] = enabledSettings;
        clock.Advance(TimeSpan.FromDays(6));
        Assert.Null(Start().Event.Config);
    }

    [Fact]
    public void Season_replaced_by_another_one_returns_after_it()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" }, { "key": "other", "type": "sample" } ] }""";
        foreach (var (isWeekEnabled, isOtherEnabled, currentKey) in new[] { (true, false, "week"), (false, true, "other"), (true, false, "week") })
        {
            settings["week"] = CreateWeek(levels: 0, PrizeCoins, isWeekEnabled);
            settings["other"] = CreateWeek(levels: 0, PrizeCoins, isOtherEnabled);
            var session = Start();
            PendingRewards.Claim(PendingRewards.NextBoxContents);
            session.Input.Wait(1.1f);
            Assert.Equal((currentKey, false), (session.Event.Config?.Key, session.Event.Progress.IsJoined));
            Join(session);
            Storage.I.Save();
        }
        clock.Advance(TimeSpan.FromDays(7));
        Assert.Equal((2, "week"), (Start().Event.SeasonNumber, Features.I.Get<SampleEvent>().Config!.Key));
    }

    /// <param name="isReported">Whether the time server has reported the wrong date, too.</param>
    [Theory]
    [InlineData(371, false)]
    [InlineData(371, true)]
    [InlineData(-7, false)]
    public void Progress_in_a_season_started_by_a_wrong_clock_moves_to_the_current_season(int clockErrorDays, bool isReported)
    {
        clock.UtcNow = new DateTime(2024, 5, 15).AddDays(clockErrorDays);
        var session = isReported ? Start() : StartWithoutTimeServer();
        Join(session);
        session.Win();
        Storage.I.Save();
        session = Start(knowsTime: false);
        session.ReportTime(new(2024, 5, 15));
        session.Input.Wait(1.1f);
        Assert.Equal((3, 1), (session.Event.SeasonNumber, session.Event.Progress.Levels));
        Assert.Equal(TimeSpan.FromDays(6), session.Event.TimeLeft);
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(1.1f);
        Assert.Equal((4, 0), (session.Event.SeasonNumber, session.Event.Progress.Levels));
    }

    /// <summary>No time server answers when the season starts. Later one answers, or still none.</summary>
    [Theory]
    [InlineData(false, 0, PrizeCoins)]
    [InlineData(true, 0, PrizeCoins)]
    [InlineData(false, 1, PrizeCoins)]
    [InlineData(false, 25, 0)]
    public void Season_started_by_the_device_clock_also_ends_by_it_unless_the_clock_was_set_back_by_days(bool knowsTime, int hoursSetBack,
        int expectedCoins)
    {
        var session = StartWithoutTimeServer();
        Join(session);
        for (var i = 0; i < 3; i++) session.Win();
        Storage.I.Save();
        if (hoursSetBack > 0)
        {
            clock.UtcNow = clock.UtcNow.AddHours(-hoursSetBack);
            StartWithoutTimeServer();
            Storage.I.Save();
        }
        clock.Advance(TimeSpan.FromHours(14 * 24 + hoursSetBack));
        session = knowsTime ? Start() : StartWithoutTimeServer();
        Assert.Equal(expectedCoins, PendingRewards.Packs.Sum(pack => pack.Rewards[0].Amount));
        Assert.Equal(expectedCoins > 0 ? (3, 0) : (1, 3), (session.Event.SeasonNumber, session.Event.Progress.Levels));
    }

    const string WeeklyLoop = """ "loop": { "type": "day", "value": 7, "delay": 0 } """, OnceUntil = """ "loop": { "type": "none" }, "endDate": """;

    /// <summary>The player joins on 1 May, wins a level and then starts the game every day until the settings change.</summary>
    [Theory]
    [InlineData(WeeklyLoop, 3, """ "loop": { "type": "day", "value": 14, "delay": 0 } """, "2024-05-15")]
    [InlineData(WeeklyLoop, 9, """ "loop": { "type": "day", "value": 14, "delay": 0 } """, "2024-05-15")]
    [InlineData(WeeklyLoop, 16, """ "loop": { "type": "month", "value": 1, "delay": 0 } """, "2024-05-31 23:59:59")]
    [InlineData(WeeklyLoop, 3, """ "loop": { "type": "day", "value": 5, "delay": 0 } """, "2024-05-08")]
    [InlineData(OnceUntil + "\"2024-05-08\"", 3, OnceUntil + "\"2024-05-15\"", "2024-05-15")]
    [InlineData(OnceUntil + "\"2024-05-08\"", 9, OnceUntil + "\"2024-05-15\"", "2024-05-15")]
    public void Extended_season_keeps_its_progress_and_no_season_is_shortened(string schedule, int daysUntilChange, string newSchedule,
        string expectedEnd)
    {
        settings["week"] = CreateSettings(schedule);
        var session = Start();
        Join(session);
        session.Win();
        for (var day = 0; day < daysUntilChange; day++)
        {
            Storage.I.Save();
            clock.Advance(TimeSpan.FromDays(1));
            Start();
        }
        Storage.I.Save();
        settings["week"] = CreateSettings(newSchedule, prize: 4);
        session = Start();
        Assert.Equal((1, 1, DateTime.Parse(expectedEnd, CultureInfo.InvariantCulture), 5),
            (session.Event.SeasonNumber, session.Event.Progress.Levels,
                clock.UtcNow + session.Event.TimeLeft, session.Event.Config!.Prize[0].Amount));

        static string CreateSettings(string schedule, int prize = 5) => $$"""
            { "enable": true, "startDate": "2024-05-01", {{schedule}}, "levels": 3, "prize": [ { "type": "C", "amount": {{prize}} } ] }
            """;
    }

    [Fact]
    public void Season_extended_after_its_end_resumes_once_its_reward_is_claimed_and_pays_once()
    {
        settings["week"] = CreateWeek(levels: 1, PrizeCoins);
        var session = Start();
        Join(session);
        session.Win();
        clock.Advance(TimeSpan.FromDays(6));
        session.Input.Wait(1.1f);
        Storage.I.Save();
        settings["week"] = CreateWeek(levels: 1, PrizeCoins).Replace("\"value\": 6", "\"value\": 20");
        session = Start();
        Assert.Equal((0, 1), (session.Event.SeasonNumber, PendingRewards.Packs.Count));
        PendingRewards.Claim(PendingRewards.NextBoxContents);
        session.Input.Wait(1.1f);
        Assert.Equal((1, 1), (session.Event.SeasonNumber, session.Event.Progress.Levels));
        clock.Advance(TimeSpan.FromDays(20));
        session.Input.Wait(1.1f);
        Assert.Equal((1000 + PrizeCoins, 0), (session.Coins, PendingRewards.Packs.Count));
    }

    /// <summary>Wins a level each day while the seasons change their length at random or are switched off for some days.</summary>
    [Fact]
    public void No_season_is_skipped_or_repeated_however_the_settings_change()
    {
        var random = new Random(1);
        var (schedule, isEnabled) = (WeeklyLoop, true);
        var joinedSeasonEnds = new Dictionary<DateTime, DateTime>();
        var sample = Start().Event;
        var manager = Features.I.Get<GameEventManager>();
        for (var day = 0; day < 2400; day++)
        {
            if (random.Next(15) == 0)
            {
                isEnabled = random.Next(8) > 0;
                schedule = $$""" "loop": { "type": "day", "value": {{random.GetItems([2, 5, 7, 7, 7, 14, 31, 60, 90], 1)[0]}}, "delay": 0 } """;
            }
            // When the event is enabled again, its current season starts anew.
            if (!isEnabled) joinedSeasonEnds.Clear();
            settings["week"] = $$"""
                { "enable": {{(isEnabled ? "true" : "false")}}, "startDate": "2024-05-01", {{schedule}},
                  "levels": 1, "prize": [ { "type": "C", "amount": 1 } ] }
                """;
            do manager.FetchConfig();
            while (PendingRewards.Claim(PendingRewards.NextBoxContents));
            if (sample.Config is not { } config) Assert.False(isEnabled, $"Missing on {clock.UtcNow:d}");
            else if (!sample.Progress.IsJoined)
            {
                sample.Join();
                var (start, end) = (config.GetSeasonStartDate(sample.SeasonNumber)!.Value, config.GetSeasonEndDate(sample.SeasonNumber)!.Value);
                Assert.True(joinedSeasonEnds.GetValueOrDefault(start) < end, $"Twice on {clock.UtcNow:d}");
                joinedSeasonEnds[start] = end;
            }
            Features.I.OnLevelEnd(new(12, LevelOutcome.Won, 0));
            clock.Advance(TimeSpan.FromDays(1));
        }
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void Wrong_device_date_does_not_end_a_season_started_by_server_time(int clockErrorDays)
    {
        clock.UtcNow = new(2024, 7, 3);
        Join(Start());
        Storage.I.Save();
        clock.UtcNow = new DateTime(2024, 7, 3).AddDays(clockErrorDays);
        Assert.False(StartWithoutTimeServer().Event.IsAvailable);
        Storage.I.Save();
        clock.UtcNow = new(2024, 7, 3);
        var session = Start();
        Assert.Equal((true, true), (session.Event.IsEnableInHomeUI, session.Event.Progress.IsJoined));
    }

    /// <param name="hasNetwork">Whether there is a network, on which no time server answers.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Season_that_ended_while_the_game_was_closed_keeps_a_grey_button_until_a_time_server_answers(bool hasNetwork)
    {
        Join(Start());
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(8));
        var session = StartWithoutTimeServer();
        session.Network.IsReachable = hasNetwork;
        var button = session.Event.Button;
        Assert.Equal((true, true, "No Internet"), (button.IsShown(), button.IsGrey(), button.Text()));
        session.Event.Open();
        Assert.Empty(StateManager.I.ShowingPopups);
        session.Network.IsReachable = true;
        session.Input.Wait(31);
        session.ReportTime();
        session.Input.Wait(1.1f);
        Assert.Equal((2, false), (session.Event.SeasonNumber, button.IsGrey()));
    }

    [Fact]
    public void Clock_set_back_before_the_first_season_loses_no_progress()
    {
        var today = clock.UtcNow;
        Join(Start());
        Storage.I.Save();
        clock.UtcNow = today.AddYears(-20);
        Assert.False(Start().Event.IsEnableInHomeUI);
        Storage.I.Save();
        clock.UtcNow = today;
        var session = Start();
        Assert.Equal((true, true), (session.Event.IsEnableInHomeUI, session.Event.Progress.IsJoined));
    }

    [Theory]
    [InlineData("week", "{ \"enable\": true, ")]
    [InlineData("week", """{ "enable": 1e300, "levels": 1e300 }""")]
    [InlineData("GameEvent", "nonsense")]
    [InlineData("GameEvent", null)]
    public void Last_valid_settings_are_used_while_the_current_ones_are_invalid(string key, string? invalidJson)
    {
        Join(Start());
        Storage.I.Save();
        settings.Remove(key);
        if (invalidJson is not null) settings[key] = invalidJson;
        clock.Advance(TimeSpan.FromDays(7));
        Assert.Equal((2, true), (Start().Event.SeasonNumber, Features.I.Get<SampleEvent>().IsEnableInHomeUI));
    }

    [Fact]
    public void Season_not_yet_joined_follows_the_current_settings()
    {
        Start();
        Storage.I.Save();
        settings["week"] = CreateWeek(levels: 7, coins: 1);
        Assert.Equal(7, Start().Event.Config!.Levels);
    }

    [Theory]
    [InlineData(LevelOutcome.Won, 3)]
    [InlineData(LevelOutcome.Lost, 2)]
    [InlineData(LevelOutcome.Left, 2)]
    public void Season_does_not_end_while_a_level_is_played(LevelOutcome outcome, int wonLevels)
    {
        var session = Start();
        Join(session);
        for (var i = 0; i < 2; i++) session.Win();
        Features.I.OnLevelStart(session.Level);
        clock.Advance(TimeSpan.FromDays(6));
        session.Input.Wait(3);
        Features.I.OnLevelEnd(new(session.Level, outcome, 0));
        Assert.Equal(wonLevels, session.Event.Progress.Levels);
        session.Input.Wait(1.1f);
        Assert.Equal(0, session.Event.Progress.Levels);
    }

    [Theory]
    [InlineData("sample.seasons", false, 1)]
    [InlineData("PendingRewards", true, 0)]
    public void Damaged_record_loses_only_its_own_values(string key, bool isJoined, int packCount)
    {
        Join(Start());
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        new Stored<string>(key, "", StorageScope.Account).Value = "{ nonsense";
        Storage.I.Save();
        var session = Start();
        Assert.Equal((isJoined, packCount, 1), (session.Event.Progress.IsJoined, PendingRewards.Packs.Count, session.Event.SeasonNumber));
    }

    sealed class FailingEvent() : SeasonalEvent<SampleConfig, SampleProgress>(new("broken", "Broken"), SampleJson.Default)
    {
        protected override Box BuildIcon() => new();
        protected override void Show() { }
        protected override void OnSeasonOver() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void Failing_event_is_logged_once_and_does_not_stop_others()
    {
        List<string> errors = [];
        using var _ = Log.Capture(errors.Add, LogLevel.Error);
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "broken" }, { "key": "week", "type": "sample" } ] }""";
        var session = new Session(folder.GetPath("store"), clock, settings, feature: () => new FailingEvent());
        clock.Advance(TimeSpan.FromDays(7));
        session.Input.Wait(3);
        Assert.Single(errors);
        Assert.Equal(2, session.Event.SeasonNumber);
    }

    sealed class OtherPopUp : PopUp;

    /// <summary>The player has joined a season each week, but the device's clock was months ahead.</summary>
    [Fact]
    public void Prize_is_paid_after_many_seasons_with_a_wrong_clock()
    {
        var today = clock.UtcNow;
        clock.Advance(TimeSpan.FromDays(7 * 30));
        for (var week = 0; week < 17; week++)
        {
            Join(StartWithoutTimeServer());
            Storage.I.Save();
            clock.Advance(TimeSpan.FromDays(7));
        }
        clock.UtcNow = today;
        var session = Start();
        for (var i = 0; i < 3; i++) session.Win();
        Storage.I.Save();
        clock.Advance(TimeSpan.FromDays(7));
        Start();
        Assert.Equal([PrizeCoins], PendingRewards.Packs.Select(pack => pack.Rewards[0].Amount));
    }
}
