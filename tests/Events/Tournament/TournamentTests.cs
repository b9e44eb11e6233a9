using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A race as the player lives it, with its screens.</summary>
public sealed class TournamentTests : IDisposable
{
    const int FirstPrize = 700;
    /// <summary>More than any opponent can have: they play seven levels, for four stars each at the most.</summary>
    const int SureOfFirstPlace = 29;
    const string Pays = """ "RewardsContent": { "rewardPacks": [ """;

    readonly TemporaryFolder folder = new();
    readonly HandClock clock = new() { Date = new(2024, 5, 6, 9, 0, 0) };
    readonly Settings settings = new() { ["GameEvent"] = """{ "events": [ { "key": "race", "type": "tournamentV2" } ] }""", ["race"] = Week() };
    Session session = null!;
    TournamentGameEvent race = null!;

    public TournamentTests() => Start();

    public void Dispose()
    {
        Storage.I.Save();
        folder.Dispose();
    }

    static string Week(string streak = "1, 2, 3, 5") => $$"""
        { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 },
          "LevelUnlock": 10, "MaxUsersAllow": 5, "MaximumPoint": 10, "WinStreak": [{{streak}}],
          "RewardsContent": { "rewardPacks": [
            { "placement": 1, "rewardsListInEachPack": [ { "amount": {{FirstPrize}}, "type": "C" } ] },
            { "placement": 2, "rewardsListInEachPack": [ { "amount": 300, "type": "C" } ] } ] } }
        """;

    void Start() => session = new(folder.File("store"), clock, settings, first: () => race = new());

    void Restart()
    {
        Storage.I.Save();
        Start();
    }

    /// <summary>As if nobody had played yet.</summary>
    void Forget()
    {
        Storage.I.Save();
        File.Delete(folder.File("store"));
        File.Delete(folder.File("store.old"));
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
    public void Wins_in_a_row_bring_more_and_a_loss_begins_anew()
    {
        const LevelOutcome won = LevelOutcome.Won, lost = LevelOutcome.Lost, left = LevelOutcome.Left, unplayed = LevelOutcome.Unplayed;
        Play(won);
        Assert.Equal((RaceStatus.Open, 0), (race.Status, race.Progress.Score));
        race.Join(isByHand: true);
        clock.Pass(TimeSpan.FromHours(1));
        Play(won, won, won, won, won);
        race.Join(isByHand: true);
        Assert.Equal((16, 16, clock.Date), (race.Progress.Score, race.Gains.Single().SinceHome, race.Progress.ScoredAt));
        Assert.NotNull(race.Loss);
        Play(lost);
        Assert.Null(race.Loss);
        Play(won, won, left, won, unplayed, won);
        Restart();
        Assert.Equal((22, 2), (race.Progress.Score, race.Progress.WinStreak));
        session.IsReachable = false;
        Play(won);
        Assert.Equal(22, race.Progress.Score);
    }

    [Fact]
    public void Who_has_seen_the_invitation_joins_with_the_next_won_level()
    {
        Assert.Equal("StarRaceJoin", session.LookIn());
        Assert.Equal("", session.LookIn());
        Play(LevelOutcome.Lost);
        Assert.Equal(RaceStatus.Open, race.Status);
        Restart();
        Assert.Equal("", session.LookIn());
        Play(LevelOutcome.Won);
        Assert.Equal((RaceStatus.Active, 1, 4), (race.Status, race.Progress.Score, race.Progress.Opponents.Length));
        // Who sees it for the first time is told how it goes.
        Assert.Equal("StarRace, StarRaceLesson", session.LookIn());
    }

    [Fact]
    public void The_list_opens_by_itself_on_each_new_day_and_once_more_after_enough_stars()
    {
        race.Join(isByHand: true);
        Assert.Equal(("StarRace, StarRaceLesson", ""), (session.LookIn(), session.LookIn()));
        Play(LevelOutcome.Won, LevelOutcome.Won, LevelOutcome.Lost, LevelOutcome.Won);
        Assert.Equal((4, ""), (race.Progress.Score, session.LookIn()));
        Play(LevelOutcome.Lost, LevelOutcome.Won);
        Assert.Equal((5, "StarRace"), (race.Progress.Score, session.LookIn()));
        Play(LevelOutcome.Won, LevelOutcome.Won, LevelOutcome.Won);
        Assert.Equal("", session.LookIn());
        clock.Pass(TimeSpan.FromDays(1));
        Assert.Equal(("StarRace", ""), (session.LookIn(), session.LookIn()));
        session.Level = 9;
        clock.Pass(TimeSpan.FromDays(1));
        Assert.Equal("", session.LookIn());
    }

    [Theory]
    [InlineData(false, "star_race", 12, "")]
    [InlineData(true, "element_hunt", 11, ", item mushroom, suffix_bot_id days, percent_dda [0%:0%]")]
    public void What_is_noted_of_a_race(bool isHunt, string name, int level, string more)
    {
        const string groups = """
            , "GroupsBot": [ { "groupName": "hunt_days", "activeRate": 1,
                "botConfigs": [ { "winRate": 1, "avgMatchesPerHour": 1, "maxScore": 1, "activeRate": 1 } ] } ],
            "Type": "ElementHunt", "CollectibleObjectsID": [1], "SpawnChancePerLevel": { "min": 1, "max": 1 } }
            """;
        if (isHunt) settings["race"] = Week().Trim()[..^1] + groups;
        Start();
        session.LookIn();
        Play(LevelOutcome.Won);
        Assert.Equal(
        [
            $"{name}_show level {level}, id 20240506{more.Split(", suffix")[0]}",
            $"{name}_join level {level - 1}, id 20240506, type auto{more}",
            $"{name}_view level {level}, rank 5, score 0, id 20240506, param_sources auto{more}",
        ], session.Reports);
    }

    [Fact]
    public void Who_has_closed_the_invitation_is_invited_from_home_until_they_join()
    {
        Assert.False(race.Banner.IsShown());
        session.LookIn();
        Assert.True(race.Banner.IsShown());
        race.Banner.Accept();
        session.Hand.Wait(1);
        Assert.Equal((RaceStatus.Active, false, "StarRace"), (race.Status, race.Banner.IsShown(), StateManager.I.ShowingPopups[0].Name));
    }

    [Fact]
    public void In_a_hunt_counts_what_was_found_in_won_levels()
    {
        settings["race"] = Week(streak: "1, 3").Trim()[..^1]
            + """, "Type": "ElementHunt", "CollectibleObjectsID": [2, 1], "SpawnChancePerLevel": { "min": 2, "max": 4 } }""";
        Start();
        Assert.Null(Features.I.GuestsOf(12));
        race.Join(isByHand: true);
        List<int> scores = [];
        foreach (var (found, outcome) in new[] { (2, LevelOutcome.Won), (0, LevelOutcome.Won), (3, LevelOutcome.Won), (4, LevelOutcome.Lost),
            (1, LevelOutcome.Won) })
        {
            var guests = Features.I.GuestsOf(12)!;
            Assert.Equal(("butterfly", true), (guests.Guest.Name, guests.Most is >= 2 and <= 4));
            guests.OnEnterGame(4);
            for (var i = 0; i < found; i++) guests.OnMatch();
            Play(outcome);
            scores.Add(race.Progress.Score);
        }
        Assert.Equal([2, 2, 11, 11, 12], scores);
    }

    sealed class Desktop : INotices
    {
        public TimeSpan? Delay { get; private set; }
        public void ShowLater(TimeSpan delay, string text) => Delay = delay;
        public void TakeBack() => Delay = null;
    }

    [Fact]
    public void Players_who_put_the_game_aside_hear_of_the_next_race()
    {
        settings["GameEvent"] = """{ "events": [ { "key": "past", "type": "tournamentV2" }, { "key": "race", "type": "tournamentV2" } ] }""";
        settings["past"] = Week().Replace("\"2024-05-06\"", "\"2024-01-01\", \"endDate\": \"2024-02-01\"");
        Start();
        var desktop = session.Game.Register(new Desktop());
        session.Game.Register<INotices>(desktop);
        session.Game.Pause(true);
        Assert.Equal(new DateTime(2024, 5, 13), clock.Date + desktop.Delay!.Value, TimeSpan.FromSeconds(5));
        session.Game.Pause(false);
        Assert.Null(desktop.Delay);
    }

    [Fact]
    public void Nobody_joins_in_the_last_hour()
    {
        clock.Date = new(2024, 5, 12, 22, 59, 0);
        Start();
        race.Open();
        clock.Pass(new(hours: 0, minutes: 1, seconds: 1));
        session.Hand.Wait(1);
        session.Tap("JOIN");
        session.Hand.Wait(3);
        Assert.Equal((RaceStatus.Open, 0), (race.Status, StateManager.I.ShowingPopups.Count));
        // Its button stays, and says why.
        Assert.Equal((true, ""), (race.IsEnableInHomeUI, session.LookIn()));
        race.Open();
        session.Hand.Wait(0.5f);
        Assert.Equal((0, true), (StateManager.I.ShowingPopups.Count, Overlay.I.Find<Hint>() is not null));
        clock.Pass(TimeSpan.FromHours(1));
        session.Hand.Wait(1.1f);
        Assert.Equal((2, true), (race.Season, race.IsEnableInHomeUI));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(53, true)]
    [InlineData(55, false)]
    public void A_race_of_one_hour_can_be_joined_until_its_last_tenth(int minute, bool canJoin)
    {
        settings["race"] = Week().Replace("\"day\", \"value\": 7", "\"hour\", \"value\": 1");
        clock.Date = new DateTime(2024, 5, 12, 10, 0, 0).AddMinutes(minute);
        Start();
        race.Join(isByHand: true);
        Assert.Equal(canJoin, race.Status == RaceStatus.Active);
    }

    [Fact]
    public void Opponents_run_on_alike_wherever_the_player_travels()
    {
        race.Join(isByHand: true);
        clock.Pass(TimeSpan.FromDays(3));
        var former = race.Standings;
        foreach (var hours in new[] { -11, 13 })
        {
            clock.Zone = TimeZoneInfo.CreateCustomTimeZone("far", TimeSpan.FromHours(hours), null, null);
            Restart();
            Assert.Equal(former, race.Standings);
        }
    }

    [Fact]
    public void Only_the_last_day_is_run_to_music_of_its_own()
    {
        race.Join(isByHand: true);
        clock.Pass(new(days: 5, hours: 14, minutes: 0, seconds: 0));
        Assert.Null(race.Music);
        clock.Pass(TimeSpan.FromHours(2));
        Assert.Equal(Arrangements.Race, race.Music);
        clock.Pass(TimeSpan.FromDays(1));
        session.Hand.Wait(1.1f);
        Assert.Null(race.Music);
    }

    [Fact]
    public void A_race_that_ends_before_the_players_eyes_leads_to_the_podium_and_no_banner_lies_over_either()
    {
        race.Join(isByHand: true);
        Play(LevelOutcome.Won);
        RacePopup.WasTaught.Value = true;
        race.Open();
        session.Hand.Wait(5);
        Assert.False(session.HasBanner);
        clock.Pass(TimeSpan.FromDays(7));
        session.Hand.Wait(3);
        session.Tap("CONTINUE");
        session.Hand.Wait(5);
        Assert.IsType<RaceEndPopup>(StateManager.I.ShowingPopups.Single());
        Assert.False(session.HasBanner);
        session.Tap("CONTINUE");
        session.Hand.Wait(2);
        Assert.Equal((true, 2), (session.HasBanner, race.Season));
    }

    [Fact]
    public void A_race_keeps_its_rules_and_waits_with_its_result()
    {
        race.Join(isByHand: true);
        Play([.. Enumerable.Repeat(LevelOutcome.Won, 8)]);
        settings["race"] = Week(streak: "1");
        Restart();
        Play(LevelOutcome.Won);
        Assert.Equal(36, race.Progress.Score);
        clock.Pass(TimeSpan.FromDays(20));
        Restart();
        Assert.Equal((RaceStatus.Concluded, 1, 1), (race.Status, race.Own!.Place, race.Season));
        Assert.Null(race.Loss);
        var former = race.Standings;
        clock.Pass(TimeSpan.FromDays(1));
        Play(LevelOutcome.Won);
        Assert.Equal(former, race.Standings);
        race.Finish();
        race.Finish();
        Assert.Single(PendingRewards.Packs);
        session.Hand.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, 4), (race.Status, race.Season));
    }

    [Fact]
    public void The_opponents_of_a_race_that_is_made_longer_run_on_and_after_the_podium_another_one_begins()
    {
        settings["race"] = Week().Replace("\"MaximumPoint\": 10", "\"MaximumPoint\": 500");
        Start();
        race.Join(isByHand: true);
        clock.Pass(TimeSpan.FromDays(6));
        var (former, scores) = (race.Standings, new List<int>());
        // Settings may also come only after the player has looked at the race.
        foreach (var (days, fetch) in new (int, Action)[] { (14, Restart), (21, () => Features.I.Get<GameEventManager>().FetchConfig()) })
        {
            settings["race"] = settings["race"].Replace($"\"value\": {days - 7}", $"\"value\": {days}");
            fetch();
            Assert.Equal(former, race.Standings);
            clock.Pass(TimeSpan.FromDays(7));
            former = race.Standings;
            scores.Add(former.Sum(each => each.Score));
        }
        Assert.True(scores[0] < scores[1]);
        Restart();
        Assert.Equal(former, race.Standings);
        clock.Pass(TimeSpan.FromDays(2));
        Restart();
        Assert.Equal(RaceStatus.Concluded, race.Status);
        settings["race"] = settings["race"].Replace("\"value\": 21", "\"value\": 28");
        Restart();
        race.Finish();
        session.Hand.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, new DateTime(2024, 6, 3)), (race.Status, clock.Date + race.TimeLeft));
    }

    [Fact]
    public void Who_wins_meets_faster_opponents_next_time_and_who_has_hardly_run_meets_the_same()
    {
        settings["race"] = Week().Trim()[..^1] + """, "DDASetting": { "minStable": 0.1, "maxStable": 0.5, "limitLevel": 4 } }""";
        Start();
        foreach (var (difficulty, wins) in new[] { (0, 12), (1, 12), (2, 0), (2, 12) })
        {
            race.Join(isByHand: true);
            Assert.Equal((difficulty, 0), (race.Progress.Difficulty, race.Gains.Single().SinceHome));
            Assert.Equal(race.Progress.Opponents.Select(runner => runner.Name).Order(),
                race.Standings.Where(each => !each.IsUser).Select(each => each.Name).Order());
            Play([.. Enumerable.Repeat(LevelOutcome.Won, wins)]);
            clock.Pass(TimeSpan.FromDays(7));
            session.Hand.Wait(1.1f);
            race.Finish();
            session.Hand.Wait(1.1f);
        }
    }

    [Fact]
    public void In_a_race_that_is_called_off_nobody_moves_any_more()
    {
        settings["race"] = Week().Replace("\"MaximumPoint\": 10", "\"MaximumPoint\": 500");
        Start();
        race.Join(isByHand: true);
        clock.Pass(TimeSpan.FromDays(3));
        settings["race"] = Week().Replace("\"enable\": true", "\"enable\": false");
        Restart();
        Assert.Equal(RaceStatus.Concluded, race.Status);
        var final = race.Standings;
        clock.Pass(TimeSpan.FromDays(2));
        Assert.Equal(final, race.Standings);
    }

    [Fact]
    public void A_place_without_a_present_ends_the_race_too()
    {
        race.Join(isByHand: true);
        clock.Pass(TimeSpan.FromDays(7));
        session.Hand.Wait(1.1f);
        Assert.Equal(5, race.Own!.Place);
        Assert.Equal("StarRaceMissed", session.LookIn());
        race.Finish();
        Assert.Empty(PendingRewards.Packs);
        session.Hand.Wait(1.1f);
        Assert.Equal((RaceStatus.Open, 2), (race.Status, race.Season));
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
    [InlineData(Pays + """{ "placement": 0, "rewardsListInEachPack": [ { "amount": 1, "type": "C" } ] } ] }""", false)]
    [InlineData(Pays + """{ "placement": 1, "rewardsListInEachPack": [ { "amount": 1, "type": "gold" } ] } ] }""", false)]
    [InlineData(Pays + """{ "placement": 1 } ] }""", false)]
    public void A_race_that_cannot_be_run_is_hidden(string change, bool isRun)
    {
        // Of a member that stands there twice the last counts.
        settings["race"] = Week().Trim()[..^1] + "," + change + "}";
        Forget();
        Start();
        Assert.Equal(isRun, race.IsEnableInHomeUI);
        Assert.InRange(race.Config?.Runners ?? 1, 1, 100);
    }

    /// <summary>What a player does next who wants to win; false when the prize is theirs.</summary>
    bool TakeStep()
    {
        var top = StateManager.I.ShowingPopups.LastOrDefault();
        if (top is GameEventClaimAllReward box) session.Tap(box.Find<PushButton>()!.Active ? "CLAIM" : "tap to open");
        else if (session.Coins > 1000) return false;
        else if (top is RaceJoinPopup && race.Status == RaceStatus.Open) session.Tap("JOIN");
        else if (top is RaceEndPopup or RaceMissedPopup) top.OnKeyBack();
        else if (top is not null) StateManager.I.ExitPopUpAll();
        else if (PendingRewards.Packs.Count > 0) session.VisitHome();
        else if (race.Status != RaceStatus.Active) race.Open();
        else if (race.Progress.Score < SureOfFirstPlace) Play(LevelOutcome.Won);
        else clock.Pass(TimeSpan.FromDays(1));
        return true;
    }

    /// <summary>Lives through a race, and ends the game at one step of it: as soon as it is taken, or when it was written down.</summary>
    /// <returns>The steps it took.</returns>
    int PlayAll(int endAt, bool isWritten)
    {
        Forget();
        clock.Date = new(2024, 5, 6, 9, 0, 0);
        Start();
        var step = 0;
        while (true)
        {
            Storage.I.Save();
            if (!TakeStep()) break;
            Assert.True(++step < 60, "The player gets nowhere");
            if (step != endAt || isWritten) session.Hand.Wait(3);
            if (step != endAt) continue;
            if (isWritten) Storage.I.Save();
            Start();
        }
        session.Hand.Wait(3);
        Assert.Equal((1000 + FirstPrize, 0, 2), (session.Coins, PendingRewards.Packs.Count, race.Season));
        return step;
    }

    [Fact]
    public void Wherever_the_game_ends_a_race_is_joined_run_and_paid_once()
    {
        for (var last = PlayAll(endAt: 0, isWritten: true); last > 0; last--)
        {
            PlayAll(last, isWritten: true);
            PlayAll(last, isWritten: false);
        }
    }
}
