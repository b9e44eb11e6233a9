using System.Globalization;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SeasonTests : IDisposable
{
    const int Prize = 300;

    readonly TemporaryFolder folder = new();
    readonly HandClock clock = new() { Date = new(2024, 5, 1) };
    readonly Settings settings = new()
    {
        ["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" } ] }""",
        ["week"] = Week(levels: 3, Prize),
    };

    public void Dispose()
    {
        // What is still to be written would else be written into a folder that is gone.
        Storage.I.Save();
        folder.Dispose();
    }

    static string Week(int levels, int coins, bool isOn = true, string end = "") => $$"""
        { "enable": {{(isOn ? "true" : "false")}}, "startDate": "2024-05-01", "endDate": "{{end}}",
          "loop": { "type": "day", "value": 6, "delay": 1 },
          "levels": {{levels}}, "prize": [ { "type": "C", "amount": {{coins}} } ] }
        """;

    Session Start(bool knowsTime = true) => new(folder.File("store"), clock, settings, knowsTime);

    /// <summary>A network, but nobody who tells the date.</summary>
    Session StartAlone()
    {
        var session = Start(knowsTime: false);
        session.TellNothing();
        session.Hand.Wait(2);
        return session;
    }

    static void Join(Session session)
    {
        session.Event.Open();
        session.Hand.Wait(1);
        session.Tap("JOIN");
    }

    /// <summary>What a player who wants the prize does next; false when it is theirs.</summary>
    bool TakeStep(Session session)
    {
        var progress = session.Event.Progress;
        if (StateManager.I.ShowingPopups is [GameEventClaimAllReward box]) session.Tap(box.Find<PushButton>()!.Active ? "CLAIM" : "tap to open");
        else if (PendingRewards.Packs.Count > 0) session.VisitHome();
        else if (session.Coins > 1000) return false;
        else if (StateManager.I.IsPopUpShowing) session.Tap("JOIN");
        else if (!progress.IsJoined) session.Event.Open();
        else if (progress.Levels < 3) session.Win();
        else clock.Pass(TimeSpan.FromDays(1));
        return true;
    }

    /// <summary>Lives through a season, and ends the game at one step of it: as soon as it is taken, or when it was written down.</summary>
    /// <returns>The steps it took.</returns>
    int Play(int endAt, bool isWritten)
    {
        File.Delete(folder.File("store"));
        File.Delete(folder.File("store.old"));
        clock.Date = new(2024, 5, 1);
        var session = Start();
        var step = 0;
        while (true)
        {
            Storage.I.Save();
            if (!TakeStep(session)) break;
            Assert.True(++step < 50, "The player gets nowhere");
            if (step != endAt || isWritten) session.Hand.Wait(1.5f);
            if (step != endAt) continue;
            if (isWritten) Storage.I.Save();
            session = Start();
        }
        Assert.Equal((1000 + Prize, new DateTime(2024, 5, 7)), (session.Coins, clock.Date));
        return step;
    }

    [Fact]
    public void Wherever_the_game_ends_a_season_is_joined_lived_and_paid_once()
    {
        for (var last = Play(endAt: 0, isWritten: true); last > 0; last--)
        {
            Play(last, isWritten: true);
            Play(last, isWritten: false);
        }
    }

    [Fact]
    public void Before_the_time_is_known_nothing_begins_ends_or_is_paid()
    {
        var session = Start(knowsTime: false);
        Assert.False(session.Event.IsEnableInHomeUI);
        session.TellTime();
        session.Hand.Wait(1.1f);
        Assert.Equal((1, TimeSpan.FromDays(6)), (session.Event.Season, session.Event.TimeLeft));
        Join(session);
        session.Win();
        Storage.I.Save();

        clock.Pass(TimeSpan.FromDays(30));
        session = Start(knowsTime: false);
        Assert.Equal((1, 1, null), (session.Event.Season, session.Event.Progress.Levels, session.Event.TimeLeft));
        session.TellTime();
        session.Hand.Wait(1.1f);
        Assert.Equal((5, 0), (session.Event.Season, session.Event.Progress.Levels));
    }

    [Fact]
    public void What_was_promised_when_the_season_began_is_paid_when_it_is_over()
    {
        var session = Start();
        Join(session);
        for (var i = 0; i < 3; i++) session.Win();
        settings["week"] = Week(levels: 99, coins: 1);
        settings["GameEvent"] = "";
        Storage.I.Save();
        clock.Pass(TimeSpan.FromDays(6));
        session = Start();
        Assert.Equal([Prize], PendingRewards.Packs.Select(pack => pack.Rewards[0].Amount));
        Assert.False(session.Event.IsEnableInHomeUI);
    }

    [Theory]
    [InlineData("2024-05-06 23:59:59", 1)]
    [InlineData("2024-05-07 00:00:00", null)]
    [InlineData("2024-05-07 23:59:59", null)]
    [InlineData("2024-05-08 00:00:00", 2)]
    [InlineData("2024-05-10 00:00:00", null)]
    public void Seasons_come_and_go_by_the_calendar(string now, int? season)
    {
        settings["week"] = Week(levels: 0, Prize, end: "2024-05-10");
        var session = Start();
        Join(session);
        session.Hand.Wait(1);
        clock.Pass(DateTime.Parse(now, CultureInfo.InvariantCulture) - clock.Date);
        session.Hand.Wait(1.1f);
        Assert.Equal(season, session.Event.Config is null ? null : session.Event.Season);
        Assert.Equal(season == 1 ? 0 : 1, PendingRewards.Packs.Count);
        session.Event.Open();
        Assert.Equal(season is null ? 0 : 1, StateManager.I.ShowingPopups.Count);
    }

    [Fact]
    public void A_clock_that_goes_a_little_slower_ends_nothing()
    {
        clock.Date = new(2024, 5, 8, 0, 10, 0);
        Join(Start());
        Storage.I.Save();
        clock.Date = new(2024, 5, 7, 23, 50, 0);
        Assert.Equal((2, true), (Start().Event.Season, Features.I.Get<SampleEvent>().Progress.IsJoined));
    }

    sealed class Acorns : Feature
    {
        public Acorns() => Rewards.I.Add(new() { Code = "acorn", Picture = "", Amount = count => $"{count}", Grant = (_, _) => { } });
    }

    [Fact]
    public void When_a_promised_reward_no_longer_exists_the_season_goes_on_under_the_present_settings()
    {
        settings["week"] = Week(levels: 3, Prize).Replace("\"C\"", "\"acorn\"");
        var session = new Session(folder.File("store"), clock, settings, first: () => new Acorns());
        Join(session);
        session.Win();
        Storage.I.Save();
        settings["week"] = Week(levels: 4, Prize);
        session = Start();
        Assert.Equal((1, 4, 1), (session.Event.Season, session.Event.Config!.Levels, session.Event.Progress.Levels));
    }

    [Fact]
    public void Of_several_that_run_the_last_in_the_list_is_lived()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" }, { "key": "other", "type": "sample" } ] }""";
        settings["other"] = Week(levels: 0, Prize);
        Assert.Equal("other", Start().Event.Config!.Key);
    }

    [Fact]
    public void The_next_box_waits_for_what_has_opened_meanwhile()
    {
        var session = Start();
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        PendingRewards.Add(new("another", new RewardData("C", 50)));
        session.VisitHome();
        session.Hand.Wait(1);
        session.Tap("tap to open");
        session.Hand.Wait(2);
        session.Tap("CLAIM");
        session.Hand.WaitUntil(() => StateManager.I.ShowingPopups.Count == 0, atMost: 1);
        var other = StateManager.I.Open(new SampleWindow());
        session.Hand.Wait(5);
        Assert.Equal([other], StateManager.I.ShowingPopups);
        other.Close();
        session.Hand.Wait(1);
        Assert.IsType<GameEventClaimAllReward>(StateManager.I.ShowingPopups.Single());
    }

    [Fact]
    public void What_an_event_owes_lies_in_one_box_and_who_claims_it_twice_in_a_breath_still_sees_the_next_one()
    {
        var session = Start();
        PendingRewards.Add(new("test", new RewardData("nothing", 5)));
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        PendingRewards.Add(new("another", new RewardData("C", 50)));
        PendingRewards.Add(new("test", new RewardData("U", 1)));
        PendingRewards.Add(new("test", new RewardData("C", 2)));
        session.VisitHome();
        session.Hand.Wait(1);
        session.Tap("tap to open");
        session.Hand.Wait(2);
        var box = (GameEventClaimAllReward)StateManager.I.ShowingPopups.Single();
        box.OnKeyBack();
        box.OnKeyBack();
        Assert.Equal((1007, 1), (session.Coins, PendingRewards.Packs.Count));
        session.Hand.Wait(5);
        Assert.NotSame(box, StateManager.I.ShowingPopups.Single());
    }

    [Fact]
    public void The_box_that_is_shown_is_paid_also_when_another_has_come_before_it_meanwhile()
    {
        var session = Start();
        Join(session);
        for (var level = 0; level < 3; level++) session.Win();
        clock.Pass(TimeSpan.FromDays(7));
        session.Hand.Wait(2);
        session.VisitHome();
        session.Hand.Wait(1);
        session.Tap("tap to open");
        // Alike but for what lies in it.
        PendingRewards.Add(new("Sample", new RewardData("C", 50)));
        session.Hand.Wait(2);
        session.Tap("CLAIM");
        Assert.Equal(1000 + Prize, session.Coins);
        Assert.Equal([50], PendingRewards.Packs.Select(pack => pack.Rewards.Single().Amount));
    }

    [Fact]
    public void A_season_ends_early_when_it_is_switched_off_and_does_not_come_back()
    {
        Join(Start());
        Storage.I.Save();
        settings["week"] = Week(levels: 0, Prize, isOn: false);
        Assert.Null(Start().Event.Config);
        Storage.I.Save();
        settings["week"] = Week(levels: 0, Prize);
        Assert.Null(Start().Event.Config);
        Storage.I.Save();
        settings["week"] = Week(levels: 0, Prize).Replace("\"value\": 6", "\"value\": 20");
        Assert.Null(Start().Event.Config);
        settings["week"] = Week(levels: 0, Prize);
        clock.Pass(TimeSpan.FromDays(7));
        Assert.Equal(2, Start().Event.Season);
    }

    [Fact]
    public void A_season_that_was_left_does_not_come_back_after_another_one()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" }, { "key": "other", "type": "sample" } ] }""";
        foreach (var (week, other, season) in new[] { (true, false, "week"), (false, true, "other"), (true, false, null) })
        {
            settings["week"] = Week(levels: 0, Prize, week);
            settings["other"] = Week(levels: 0, Prize, other);
            var session = Start();
            Assert.Equal(season, session.Event.Config?.Key);
            if (season is not null) Join(session);
            Storage.I.Save();
        }
        Assert.Equal(2, PendingRewards.Packs.Count);
        clock.Pass(TimeSpan.FromDays(7));
        Assert.Equal((2, "week"), (Start().Event.Season, Features.I.Get<SampleEvent>().Config!.Key));
    }

    /// <param name="isTold">Somebody has told the wrong date, too.</param>
    [Theory]
    [InlineData(371, false)]
    [InlineData(371, true)]
    [InlineData(-7, false)]
    public void What_the_player_has_in_a_season_that_began_by_a_wrong_clock_goes_along_into_the_true_one(int daysWrong, bool isTold)
    {
        clock.Date = new DateTime(2024, 5, 15).AddDays(daysWrong);
        var session = isTold ? Start() : StartAlone();
        Join(session);
        session.Win();
        Storage.I.Save();
        session = Start(knowsTime: false);
        session.TellTime(new(2024, 5, 15));
        session.Hand.Wait(1.1f);
        Assert.Equal((3, 1), (session.Event.Season, session.Event.Progress.Levels));
        Assert.Equal(TimeSpan.FromDays(6), session.Event.TimeLeft);
        clock.Pass(TimeSpan.FromDays(7));
        session.Hand.Wait(1.1f);
        Assert.Equal((4, 0), (session.Event.Season, session.Event.Progress.Levels));
    }

    /// <summary>With a network, but nobody who tells the date: then, and when somebody does at last.</summary>
    [Theory]
    [InlineData(false, false, Prize)]
    [InlineData(true, false, Prize)]
    [InlineData(false, true, 0)]
    public void A_season_that_the_devices_clock_has_begun_also_ends_by_it_if_it_only_went_forward(bool isTold, bool wentBack, int paid)
    {
        var session = StartAlone();
        Join(session);
        for (var i = 0; i < 3; i++) session.Win();
        Storage.I.Save();
        if (wentBack)
        {
            clock.Date = clock.Date.AddHours(-1);
            StartAlone();
            Storage.I.Save();
        }
        clock.Pass(TimeSpan.FromDays(14));
        session = isTold ? Start() : StartAlone();
        Assert.Equal(paid, PendingRewards.Packs.Sum(pack => pack.Rewards[0].Amount));
        Assert.Equal(paid > 0 ? (3, 0) : (1, 3), (session.Event.Season, session.Event.Progress.Levels));
    }

    const string Weeks = """ "loop": { "type": "day", "value": 7, "delay": 0 } """, Once = """ "loop": { "type": "none" }, "endDate": """;

    /// <summary>Somebody has joined on the first of May, has won a level and comes each day.</summary>
    [Theory]
    [InlineData(Weeks, 3, """ "loop": { "type": "day", "value": 14, "delay": 0 } """, "2024-05-15")]
    [InlineData(Weeks, 9, """ "loop": { "type": "day", "value": 14, "delay": 0 } """, "2024-05-15")]
    [InlineData(Weeks, 16, """ "loop": { "type": "month", "value": 1, "delay": 0 } """, "2024-05-31 23:59:59")]
    [InlineData(Weeks, 3, """ "loop": { "type": "day", "value": 5, "delay": 0 } """, "2024-05-08")]
    [InlineData(Once + "\"2024-05-08\"", 3, Once + "\"2024-05-15\"", "2024-05-15")]
    [InlineData(Once + "\"2024-05-08\"", 9, Once + "\"2024-05-15\"", "2024-05-15")]
    public void A_season_that_is_made_longer_goes_on_with_its_progress_and_none_becomes_shorter(string loop, int changedOn, string newLoop,
        string end)
    {
        settings["week"] = With(loop);
        var session = Start();
        Join(session);
        session.Win();
        for (var day = 0; day < changedOn; day++)
        {
            Storage.I.Save();
            clock.Pass(TimeSpan.FromDays(1));
            Start();
        }
        Storage.I.Save();
        settings["week"] = With(newLoop, prize: 4);
        session = Start();
        Assert.Equal((1, 1, DateTime.Parse(end, CultureInfo.InvariantCulture), 5),
            (session.Event.Season, session.Event.Progress.Levels, clock.Date + session.Event.TimeLeft, session.Event.Config!.Prize[0].Amount));

        static string With(string loop, int prize = 5) => $$"""
            { "enable": true, "startDate": "2024-05-01", {{loop}}, "levels": 3, "prize": [ { "type": "C", "amount": {{prize}} } ] }
            """;
    }

    [Fact]
    public void A_season_that_is_made_longer_after_its_end_goes_on_once_its_box_was_taken_and_pays_once()
    {
        settings["week"] = Week(levels: 1, Prize);
        var session = Start();
        Join(session);
        session.Win();
        clock.Pass(TimeSpan.FromDays(6));
        session.Hand.Wait(1.1f);
        Storage.I.Save();
        settings["week"] = Week(levels: 1, Prize).Replace("\"value\": 6", "\"value\": 20");
        session = Start();
        Assert.Equal((0, 1), (session.Event.Season, PendingRewards.Packs.Count));
        PendingRewards.Claim(PendingRewards.First);
        session.Hand.Wait(1.1f);
        Assert.Equal((1, 1), (session.Event.Season, session.Event.Progress.Levels));
        clock.Pass(TimeSpan.FromDays(20));
        session.Hand.Wait(1.1f);
        Assert.Equal((1000 + Prize, 0), (session.Coins, PendingRewards.Packs.Count));
    }

    /// <summary>Somebody wins a level each day. Now and then the seasons get another length, or are switched off for some nights.</summary>
    [Fact]
    public void However_the_settings_change_no_season_is_missing_and_none_comes_twice()
    {
        var random = new Random(1);
        var (loop, isOn, offOn) = (Weeks, true, DateTime.MinValue);
        var lived = new Dictionary<DateTime, DateTime>();
        var sample = Start().Event;
        var manager = Features.I.Get<GameEventManager>();
        for (var day = 0; day < 2400; day++)
        {
            if (random.Next(15) == 0)
            {
                isOn = random.Next(8) > 0;
                loop = $$""" "loop": { "type": "day", "value": {{random.GetItems([2, 5, 7, 7, 7, 14, 31, 60, 90], 1)[0]}}, "delay": 0 } """;
            }
            if (!isOn) offOn = clock.Date;
            settings["week"] = $$"""
                { "enable": {{(isOn ? "true" : "false")}}, "startDate": "2024-05-01", {{loop}},
                  "levels": 1, "prize": [ { "type": "C", "amount": 1 } ] }
                """;
            do manager.FetchConfig();
            while (PendingRewards.Claim(PendingRewards.First));
            var present = GameEventConfig.FetchEvents<SampleConfig>("sample", SampleJson.Default).Single();
            var isOff = offOn >= present.GetSeasonStartDate(present.GetSeason(clock.Date));
            if (sample.Config is not { } config) Assert.True(isOff, $"Missing on {clock.Date:d}");
            else if (!sample.Progress.IsJoined)
            {
                sample.Join();
                var (start, end) = (config.GetSeasonStartDate(sample.Season)!.Value, config.GetSeasonEndDate(sample.Season)!.Value);
                Assert.True(lived.GetValueOrDefault(start) < end, $"Twice on {clock.Date:d}");
                lived[start] = end;
            }
            Features.I.OnLevelEnd(new(12, LevelOutcome.Won, 0));
            clock.Pass(TimeSpan.FromDays(1));
        }
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void A_wrong_date_that_nobody_has_told_ends_nothing(int daysWrong)
    {
        clock.Date = new(2024, 7, 3);
        Join(Start());
        Storage.I.Save();
        clock.Date = new DateTime(2024, 7, 3).AddDays(daysWrong);
        var session = StartAlone();
        Assert.False(session.Event.IsEnableInHomeUI);
        Storage.I.Save();
        clock.Date = new(2024, 7, 3);
        session = Start();
        Assert.Equal((true, true), (session.Event.IsEnableInHomeUI, session.Event.Progress.IsJoined));
    }

    [Fact]
    public void A_start_with_a_clock_set_back_before_all_seasons_loses_nothing()
    {
        var today = clock.Date;
        Join(Start());
        Storage.I.Save();
        clock.Date = today.AddYears(-20);
        Assert.False(Start().Event.IsEnableInHomeUI);
        Storage.I.Save();
        clock.Date = today;
        var session = Start();
        Assert.Equal((true, true), (session.Event.IsEnableInHomeUI, session.Event.Progress.IsJoined));
    }

    [Theory]
    [InlineData("week", "{ \"enable\": true, ")]
    [InlineData("week", """{ "enable": 1e300, "levels": 1e300 }""")]
    [InlineData("GameEvent", "nonsense")]
    [InlineData("GameEvent", null)]
    public void When_settings_become_unreadable_the_last_good_ones_hold(string key, string? broken)
    {
        Join(Start());
        Storage.I.Save();
        settings.Remove(key);
        if (broken is not null) settings[key] = broken;
        clock.Pass(TimeSpan.FromDays(7));
        Assert.Equal((2, true), (Start().Event.Season, Features.I.Get<SampleEvent>().IsEnableInHomeUI));
    }

    [Fact]
    public void Who_has_not_joined_follows_what_is_configured_now()
    {
        Start();
        Storage.I.Save();
        settings["week"] = Week(levels: 7, coins: 1);
        Assert.Equal(7, Start().Event.Config!.Levels);
    }

    [Theory]
    [InlineData(LevelOutcome.Won, 3)]
    [InlineData(LevelOutcome.Lost, 2)]
    [InlineData(LevelOutcome.Left, 2)]
    public void While_a_level_is_played_its_season_goes_on(LevelOutcome outcome, int won)
    {
        var session = Start();
        Join(session);
        for (var i = 0; i < 2; i++) session.Win();
        Features.I.OnLevelStart(session.Level);
        clock.Pass(TimeSpan.FromDays(6));
        session.Hand.Wait(3);
        Features.I.OnLevelEnd(new(session.Level, outcome, 0));
        Assert.Equal(won, session.Event.Progress.Levels);
        session.Hand.Wait(1.1f);
        Assert.Equal(0, session.Event.Progress.Levels);
    }

    [Theory]
    [InlineData("sample.seasons", false, 1)]
    [InlineData("PendingRewards", true, 0)]
    public void A_damaged_record_costs_what_stood_in_it_and_nothing_else(string key, bool isJoined, int packs)
    {
        Join(Start());
        PendingRewards.Add(new("test", new RewardData("C", 5)));
        new Stored<string>(key, "", Fate.Account).Value = "{ nonsense";
        Storage.I.Save();
        var session = Start();
        Assert.Equal((isJoined, packs, 1), (session.Event.Progress.IsJoined, PendingRewards.Packs.Count, session.Event.Season));
    }

    sealed class Broken() : SeasonalEvent<SampleConfig, SampleProgress>(new("broken", "Broken"), SampleJson.Default)
    {
        protected override Box BuildIcon() => new();
        protected override void Show() { }
        protected override void OnSeasonOver() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void An_event_that_fails_is_logged_once_and_the_others_go_on()
    {
        List<string> errors = [];
        using var _ = Log.Listen(errors.Add, LogLevel.Error);
        settings["GameEvent"] = """{ "events": [ { "key": "week", "type": "broken" }, { "key": "week", "type": "sample" } ] }""";
        var session = new Session(folder.File("store"), clock, settings, first: () => new Broken());
        clock.Pass(TimeSpan.FromDays(7));
        session.Hand.Wait(3);
        Assert.Single(errors);
        Assert.Equal(2, session.Event.Season);
    }

    sealed class SampleWindow : PopUp;
}
