using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.SpecialWeek;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests feasts: seasonal events with three games a day on the 3D table, and a chest for each day.</summary>
public sealed class SpecialWeekTests : IDisposable
{
    readonly FreshGame fresh = new(day: new(2026, 12, 19));

    public SpecialWeekTests()
    {
        GameData.SetLevel(8);
        fresh.Input.Wait(1);
    }

    public void Dispose() => fresh.Dispose();

    static SpecialWeekManager Manager => SpecialWeekManager.I;
    static SpecialWeekMasterData Feast => Manager.MasterData!;
    static SpecialWeekUserData Progress => SpecialWeekManager.GetUserData(Feast);

    [Theory]
    [InlineData("2026-02-14", "valentine")]
    [InlineData("2026-03-05", null)]
    [InlineData("2026-04-05", "easter")]
    [InlineData("2027-03-28", "easter")]
    [InlineData("2026-10-31", "halloween")]
    [InlineData("2026-11-26", "thanksgiving")]
    [InlineData("2026-12-24", "xmas")]
    [InlineData("2026-12-28", "newyear")]
    [InlineData("2027-01-06", "newyear")]
    [InlineData("2027-01-07", null)]
    public void Calendar_finds_the_feast_of_a_day(string day, string? feast) =>
        Assert.Equal(feast, FeastCalendar.Find(DateTime.Parse(day))?.Type.OriginName);

    [Fact]
    public void Chest_of_a_day_is_paid_once_after_three_games_and_missed_days_can_be_caught_up()
    {
        Stock.Coins.Set(0);
        Assert.Equal(6, SpecialWeekManager.GetGamesLeftToday(Feast));
        WinGames(2);
        Assert.Equal((0, 2ul), (Stock.Coins.Count, (ulong)Progress.CurrentProgressLevel));
        WinGames(1);
        Assert.Equal((50, 1ul), (Stock.Coins.Count, Progress.ClaimedReward));
        WinGames(3);
        Assert.Equal((110, 3ul), (Stock.Coins.Count, Progress.ClaimedReward));
        Assert.False(SpecialWeekManager.IsNextLevelUnlocked(Feast));
        var startedGameCount = 0;
        SpecialWeekGameModeController.I.Enter(() => startedGameCount++);
        Assert.Equal(0, startedGameCount);
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(1);
        SpecialWeekGameModeController.I.Enter(() => startedGameCount++);
        Assert.Equal(1, startedGameCount);
    }

    [Fact]
    public void Map_shows_the_coins_that_are_left_after_buying_a_booster()
    {
        GameData.SetLevel(24);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        Stock.Coins.Set(1000);
        var map = StateManager.I.Open(new StateSpecialWeek(Feast));
        fresh.Input.Wait(3);
        fresh.Input.Tap(map.Find<PushButton>("PLAY")!);
        fresh.Input.Wait(1);
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<BoosterCard>()[0]);
        fresh.Input.Wait(1);
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "190"));
        fresh.Input.Wait(2);
        Assert.Equal("StateBoosterSelection", StateManager.I.ShowingPopups[^1].Name);
        StateManager.I.ExitPopUp();
        fresh.Input.Wait(1);
        Assert.Equal((map, 810), (StateManager.I.ShowingPopups.Single(), map.Find<CoinCounter>()!.Number.Value));
    }

    [Fact]
    public void Feast_stored_by_an_earlier_version_continues()
    {
        new Stored<string>("special_week_user_data", "", StorageScope.Account).Value = $$"""
            { "_specialWeekString": "xmas", "_startDateString": "{{Feast.StartDateString}}", "CurrentProgressLevel": 4, "ClaimedReward": 1 }
            """;
        Stock.Coins.Set(0);
        WinGames(2);
        Assert.Equal((6, 3ul, 60), (Progress.CurrentProgressLevel, Progress.ClaimedReward, Stock.Coins.Count));
    }

    [Fact]
    public void Feast_that_replaces_another_one_on_the_same_date_shows_its_chests()
    {
        WinGames(1);
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["SpecialWeek"] = $$"""{ "special_week": "autumn", "start_date": "{{Feast.StartDateString}}" }""",
        });
        WinGames(2);
        Assert.Equal("autumn", Manager.WeekWithUnseenChest?.Type.OriginName);
    }

    [Fact]
    public void Temporarily_wrong_clock_loses_no_progress()
    {
        WinGames(4);
        var time = fresh.Game.Get<TimeServerManager>();
        time.TestOffset = TimeSpan.FromDays(11);
        Assert.Equal(("newyear", 0), (Feast.Type.OriginName, Progress.CurrentProgressLevel));
        WinGames(1);
        time.TestOffset = default;
        Assert.Equal(("xmas", 4), (Feast.Type.OriginName, Progress.CurrentProgressLevel));
        WinGames(1);
        time.TestOffset = TimeSpan.FromDays(11);
        Assert.Equal(1, Progress.CurrentProgressLevel);
    }

    [Theory]
    [InlineData("""{ "special_week": "HALLOWEEN", "start_date": "12/18/2026", "days": "4", "required_level": 7 }""", "halloween", 4, 7)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/19/2026" }""", "autumn", 10, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/18/2026", "days": "ten" }""", "xmas", 10, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/18/2026", "days": 2000000000 }""", "autumn", 10000, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/18/2026", "days": -2000000000 }""", "xmas", 10, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "2026-12-18" }""", "xmas", 10, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/20/2026" }""", "xmas", 10, 5)]
    [InlineData("""{ "special_week": "autumn", "start_date": "12/18/2025" }""", "xmas", 10, 5)]
    [InlineData("""{ "special_week": "autum", "start_date": "12/18/2026" }""", "xmas", 10, 5)]
    [InlineData("nonsense", "xmas", 10, 5)]
    public void Valid_setting_overrides_the_calendar_as_long_as_its_feast_lasts(string setting, string? feast, int days, int requiredLevel)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["SpecialWeek"] = setting });
        Assert.Equal((feast, days, requiredLevel),
            (Manager.MasterData?.Type.OriginName, Manager.MasterData?.Days ?? 0, Manager.MasterData?.RequiredLevel ?? 0));
    }

    /// <summary>A configured feast can end before all ten chests of the map have opened.</summary>
    [Theory]
    [InlineData(5, "TOMORROW", true)]
    [InlineData(4, "FINISHED", false)]
    public void Map_announces_the_next_day_only_if_the_feast_continues(int days, string buttonText, bool hasCountdown)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["SpecialWeek"] = $$"""{ "special_week": "autumn", "start_date": "12/16/2026", "days": {{days}} }""",
        });
        WinGames(12);
        var map = StateManager.I.Open(new StateSpecialWeek(Feast));
        Assert.Equal((buttonText, hasCountdown), (map.Find<PushButton>()!.Text, map.Find<Image>("holiday/tomorrow")!.IsActive));
    }

    [Fact]
    public void Configured_feast_lasts_to_its_end_even_if_the_setting_is_removed()
    {
        var settings = new Settings { ["SpecialWeek"] = """{ "special_week": "autumn", "start_date": "12/15/2026", "days": 6 }""" };
        fresh.Game.Register<IRemoteConfiguration>(settings);
        List<string?> feasts = [Manager.MasterData?.Type.OriginName];
        settings["SpecialWeek"] = "";
        feasts.Add(Manager.MasterData?.Type.OriginName);
        settings["SpecialWeek"] = """{ "special_week": "autumn", "start_date": "12/15/2026", "days": 3 }""";
        feasts.Add(Manager.MasterData?.Type.OriginName);
        Assert.Equal(["autumn", "autumn", "xmas"], feasts);
    }

    /// <summary>The chest must appear even if the next feast has started meanwhile, or if the device's clock was ahead and is corrected.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    [InlineData(-9)]
    public void Map_starts_the_games_of_a_day_and_shows_the_chest_after_the_last_one(int daysPassed)
    {
        WinGames(1);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups is [StateSpecialWeek { IsInteractive: true }]));
        // A popup that opens by itself ignores taps for a moment.
        fresh.Input.Wait(1);
        Tap("PLAY");
        WinOnTable(Progress.CurrentProgressLevel);
        Tap("NEXT");
        WinOnTable(Progress.CurrentProgressLevel);
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(daysPassed);
        Tap("HOME");
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups is [StateSpecialWeek, StateSpecialWeekChest]));
        fresh.Input.Wait(3);
        var coins = Stock.Coins.Count;
        Tap("CLAIM");
        fresh.Input.Wait(4);
        Assert.Equal(coins, Stock.Coins.Count);
        Assert.True(StateManager.I.ShowingPopups is [StateSpecialWeek map] && map.Find<CoinCounter>() is { IsActive: true, Number.Text: var text }
            && text == NumberLabel.GroupThousands(coins));
    }

    /// <summary>The coins are paid with the win, but the counter at home shows them only once the chest has opened.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void Chest_won_just_before_the_game_was_closed_opens_at_the_next_start(int daysPassed)
    {
        WinGames(3);
        var coins = Stock.Coins.Count;
        fresh.Game.RaisePaused(true);
        fresh.Clock.Advance(TimeSpan.FromDays(daysPassed));
        fresh.Restart();
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.5f);
        Assert.Equal(coins - 50, StateHome.I.Coins.Number.Value);
        // Closed again while the map opens.
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups is [StateSpecialWeek]));
        fresh.Game.RaisePaused(true);
        fresh.Restart();
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups is [StateSpecialWeek, StateSpecialWeekChest]));
        fresh.Input.Wait(3);
        Tap("CLAIM");
        fresh.Input.Wait(4);
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        Assert.Equal((coins, coins), (Stock.Coins.Count, StateHome.I.Coins.Number.Value));
        fresh.Game.RaisePaused(true);
        fresh.Restart();
        Assert.Null(Manager.WeekWithUnseenChest);
    }

    [Fact]
    public void Close_button_of_the_booster_selection_leads_home_after_a_game()
    {
        GameData.SetLevel(24);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(SpecialWeekGameModeController.I.TryEnter());
        Gameplay.I.PlayGame("test", 0, SpecialWeekGameModeController.I);
        WinOnTable(previousWinCount: 0);
        Tap("NEXT");
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].Find<CloseButton>()!);
        fresh.Input.Wait(3);
        Assert.Equal(("Home", false), (StateManager.I.CurrentStateName, Gameplay.I.IsInGamePlay));
    }

    [Fact]
    public void Full_chest_does_not_interrupt_the_games_of_a_day()
    {
        GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
        StartGame();
        WinOnTable(previousWinCount: 0);
        Assert.Contains(StateManager.I.ShowingPopups[^1].FindAll<PushButton>(), button => button is { IsActive: true, Text: "NEXT" });
    }

    [Theory]
    [InlineData("the feast is over")]
    [InlineData("the clock was a day ahead")]
    [InlineData("no hearts are left")]
    public void Result_leads_home_once_no_further_game_can_be_played(string reason)
    {
        WinGames(3);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(SpecialWeekGameModeController.I.TryEnter());
        Gameplay.I.PlayGame("test", 0, SpecialWeekGameModeController.I);
        WinOnTable(previousWinCount: 3);
        if (reason == "no hearts are left") GameData.IncreaseHeart(-GameData.MaximumHeart);
        else fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(reason == "the feast is over" ? 30 : -1);
        fresh.Input.Wait(1);
        Tap("HOME");
        fresh.Input.Wait(2);
        Assert.Equal("Home", StateManager.I.CurrentStateName);
    }

    /// <summary>Starts a game of the feast and takes a piece.</summary>
    SpecialWeekGameModeController StartGame()
    {
        var mode = SpecialWeekGameModeController.I;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(mode.TryEnter());
        Gameplay.I.PlayGame("test", 0, mode);
        Assert.True(fresh.Input.WaitUntil(() => mode is { IsBusy: false, Level.IsUndecided: true }));
        Assert.Contains(mode.Level!.Pieces.ToArray(), mode.Level.Tap);
        // Close the lesson.
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(2);
        return mode;
    }

    [Fact]
    public void Second_chance_warns_that_giving_up_costs_a_heart()
    {
        var mode = StartGame();
        mode.Page.Clock.Step(1000);
        fresh.Input.Wait(2);
        Tap("GIVE UP");
        Assert.Contains(StateManager.I.ShowingPopups.Single().FindAll<Label>(), label => label.Text == "You will lose a heart!");
        Assert.Equal(GameData.MaximumHeart, GameData.GetHeart());
        Tap("GIVE UP");
        Assert.Equal((StateFail.Id, GameData.MaximumHeart - 1), (StateManager.I.ShowingPopups[^1].Name, GameData.GetHeart()));
    }

    /// <summary>After half an hour, another heart has ripened.</summary>
    [Theory]
    [InlineData(true, 0, 4, 1)]
    [InlineData(true, 31, 5, 0)]
    [InlineData(false, 0, 4, 0)]
    public void Player_is_told_once_that_closing_the_window_has_cost_a_heart(bool isClosedInGame, int minutesAway, int heartCount, int toastCount)
    {
        StartGame();
        if (!isClosedInGame) Gameplay.I.OnBackToHome();
        foreach (var expectedCount in new[] { toastCount, 0 })
        {
            fresh.Game.RaisePaused(true);
            fresh.Clock.Advance(TimeSpan.FromMinutes(minutesAway));
            fresh.Restart();
            StateManager.I.ShowFirst("Home", callsOnEnter: true);
            fresh.Input.Wait(1);
            Assert.Equal((heartCount, expectedCount), (GameData.GetHeart(), Overlay.I.FindAll<Toast>().Count()));
        }
    }

    [Fact]
    public void Restart_with_the_last_heart_tells_that_no_other_is_left()
    {
        GameData.IncreaseHeart(1 - GameData.MaximumHeart);
        StartGame();
        Gameplay.I.ShowPausePanel();
        fresh.Input.Wait(1);
        Tap("RESTART");
        var title = ((Panel)StateManager.I.ShowingPopups[^1].Panel!).Ribbon;
        Assert.Equal("No Hearts Left", title.Title);
        fresh.Clock.Advance(GameData.NextHeartTimeSpan + TimeSpan.FromSeconds(1));
        fresh.Input.Wait(2);
        Assert.Equal("Your Hearts", title.Title);
    }

    /// <summary>The clocks change at three o'clock in the third night of the feast.</summary>
    [Theory]
    [InlineData(1, "in 22 h")]
    [InlineData(-1, "in 24 h")]
    public void Countdown_to_the_next_day_is_correct_in_the_night_in_which_the_clocks_change(int hoursForward, string countdown)
    {
        var summerTime = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(DateTime.MinValue, new(9999, 12, 31), TimeSpan.FromHours(hoursForward),
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 3, 0, 0), 12, 20),
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 3, 0, 0), 12, 24));
        fresh.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("summer", default, null, null, null, [summerTime]);
        fresh.Game.Get<TimeServerManager>().TestOffset = new DateTime(2026, 12, 20, 1, 0, 0) - fresh.Clock.UtcNow;
        var map = StateManager.I.Open(new StateSpecialWeek(Feast));
        Assert.Contains(map.FindAll<Label>(), label => label.Text == countdown);
    }

    [Theory]
    [InlineData("2026-12-31", -30)]
    [InlineData("2027-01-01", 0)]
    public void Clock_on_the_map_shows_midnight_once_the_new_year_has_begun(string day, float minuteHandAngle)
    {
        var now = DateTime.Parse(day);
        var road = new RoadMap(FeastCalendar.Find(now)!, new(), new(), now);
        Assert.Equal(minuteHandAngle, road.Find<Image>("holiday/moon-minute")!.Rotation);
    }

    /// <summary>Opens the map for each day and each progress that a player can have on it.</summary>
    [Fact]
    public void Countdown_to_the_next_day_covers_no_chest()
    {
        // The upper part of a chest's picture is transparent.
        const float chestMargin = 12;
        var type = Feast.Type;
        for (var day = 0; day < SpecialWeekChest.All.Count - 1; day++)
        {
            var week = new SpecialWeekMasterData(type, TimeServerManager.I.CurrentDateTime.Date.AddDays(-day));
            for (var wins = 0; wins <= 3 * (day + 1); wins += 3)
            {
                var progress = new SpecialWeekUserData { CurrentProgressLevel = wins };
                var road = fresh.Game.Root.Add(new Canvas { Children = [new RoadMap(week, progress, progress, TimeServerManager.I.CurrentDateTime)] });
                var countdown = road.Find<Image>("holiday/tomorrow")!.CanvasArea;
                Assert.All(road.FindAll<DayStop>(), stop =>
                {
                    var covered = stop.Chest.CanvasArea.Intersect(countdown);
                    Assert.True(covered.Width == 0 || covered.Height < chestMargin, $"{stop.Name} on day {day + 1} after {wins} wins");
                });
                road.Destroy();
            }
        }
    }

    [Fact]
    public void Lost_game_costs_a_heart_and_no_game_starts_without_one()
    {
        var mode = SpecialWeekGameModeController.I;
        GameData.IncreaseHeart(2 - GameData.MaximumHeart);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        foreach (var (isPlayed, isWon, hasUnlimitedHearts, heartsLeft) in new[]
            { (false, false, false, 2), (true, true, false, 2), (true, false, true, 2), (true, false, false, 1), (true, false, false, 0) })
        {
            GameData.UnlimitHeartExpiryDate = hasUnlimitedHearts ? DateTime.MaxValue : default;
            Assert.True(mode.TryEnter());
            Gameplay.I.PlayGame("test", 0, mode);
            Assert.True(fresh.Input.WaitUntil(() => mode is { IsBusy: false, Level.IsUndecided: true }));
            if (isPlayed) Assert.Contains(mode.Level!.Pieces.ToArray(), mode.Level.Tap);
            var penalty = isPlayed && !hasUnlimitedHearts ? " and cost a heart" : "";
            Assert.Equal((isPlayed, $"HOME, RESTART and closing the window give up this game{penalty}"), (mode.HasPlayerActed, mode.LeaveWarning));
            // Leaving a game after the first move costs a heart, so a player with only one heart left cannot leave it to start another.
            Assert.Equal(isWon || !isPlayed || heartsLeft > 0, mode.TryEnter());
            if (isWon) Gameplay.I.RecordWin();
            else Gameplay.I.GiveUp();
            Assert.Equal(heartsLeft, GameData.GetHeart());
        }
        GameData.IncreaseUnlimitHeartTime(TimeSpan.FromSeconds(1));
        Assert.True(mode.TryEnter());
        GameData.UnlimitHeartExpiryDate = default;
        Assert.False(mode.TryEnter());
        fresh.Clock.UtcNow += GameData.NextHeartTimeSpan + TimeSpan.FromSeconds(1);
        Assert.True(mode.TryEnter());

        // If the game is closed after the first move, the heart is taken at the next start.
        Gameplay.I.PlayGame("test", 0, mode);
        Assert.True(fresh.Input.WaitUntil(() => mode is { IsBusy: false, Level.IsUndecided: true }));
        Assert.Contains(mode.Level!.Pieces.ToArray(), mode.Level.Tap);
        Features.I.Get<SpecialWeekFeature>().OnHomeOpened(0);
        Assert.Equal(0, GameData.GetHeart());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Booster_or_second_chance_used_before_the_first_piece_is_taken_counts_as_a_move(bool isBooster)
    {
        GameData.SetLevel(20);
        var mode = SpecialWeekGameModeController.I;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(mode.TryEnter());
        Gameplay.I.PlayGame("test", 0, mode);
        Assert.True(fresh.Input.WaitUntil(() => mode is { IsBusy: false, Level.IsUndecided: true }));
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        if (isBooster) fresh.Input.Tap(mode.Page.Boosters.GetPanel(BoosterType.ExtraBox));
        else mode.Page.Clock.Step(mode.Page.Clock.RemainTime);
        fresh.Input.Wait(2);
        if (!isBooster) Gameplay.I.OnRevive();
        Assert.Equal((true, true), (mode.HasPlayerActed, mode.IsHeartAtStake));
    }

    /// <summary>If another feast follows, the test also selects it for the next game, which must not affect the win of the running game.</summary>
    [Theory]
    [InlineData(9, true)]
    [InlineData(30, false)]
    public void Win_counts_even_if_the_feast_ends_during_the_game(int daysPassed, bool hasNextFeast)
    {
        var initialFeast = Feast;
        var mode = SpecialWeekGameModeController.I;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(mode.TryEnter());
        Gameplay.I.PlayGame("test", 0, mode);
        Assert.True(fresh.Input.WaitUntil(() => mode is { IsBusy: false, Level.IsUndecided: true }));
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(daysPassed);
        Assert.Equal(hasNextFeast, mode.TryEnter());
        Gameplay.I.OnWinLevel();
        Assert.Equal(1, SpecialWeekManager.GetUserData(initialFeast).CurrentProgressLevel);
    }

    [Fact]
    public void Map_opens_by_itself_once_a_day_and_after_a_chest_was_won()
    {
        var feature = new SpecialWeekFeature();
        Assert.True(TryOpenMap());
        Assert.False(TryOpenMap());
        feature = new();
        Assert.False(TryOpenMap());
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(1);
        Assert.True(TryOpenMap());

        // The map does not open again after one of its games, unless there is a chest to show.
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(SpecialWeekGameModeController.I.TryEnter());
        Gameplay.I.PlayGame("test", 0, SpecialWeekGameModeController.I);
        WinGames(gameCount: 2);
        Assert.False(TryOpenMap());
        WinGames(gameCount: 1);
        Assert.True(TryOpenMap());
        Assert.False(TryOpenMap());

        // The chest of an ended feast does not take the place of the next feast's map.
        WinGames(gameCount: 3);
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(10);
        Assert.True(TryOpenMap());
        Assert.True(TryOpenMap());
        Assert.False(TryOpenMap());

        bool TryOpenMap()
        {
            var isOpened = feature.HomeSteps.Any(step => step.Open() is not null);
            fresh.Input.Wait(3);
            StateManager.I.ExitPopUpAll();
            fresh.Input.Wait(1);
            return isOpened;
        }
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void Only_a_completed_video_gives_a_heart(bool isWatched, int hearts)
    {
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => isWatched;
        FirebaseRemoteConfigMgr.Fetch();
        GameData.IncreaseHeart(-GameData.MaximumHeart);
        Assert.True(fresh.Input.WaitUntil(() => RewardedVideo.IsAvailable));
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        StateManager.I.Open(new StateNoHearts());
        fresh.Input.Wait(1);
        Tap("+1");
        fresh.Input.Wait(3);
        Assert.Equal(hearts, GameData.GetHeart());
    }

    void WinOnTable(int previousWinCount)
    {
        var mode = SpecialWeekGameModeController.I;
        Assert.True(fresh.Input.WaitUntil(() => Gameplay.I.Mode == mode && mode is { IsBusy: false, Level.IsUndecided: true }));
        Gameplay.I.OnWinLevel();
        Assert.Equal(previousWinCount + 1, Progress.CurrentProgressLevel);
        // Mark all new features as announced. Otherwise the win would lead to the home screen instead of to the next game.
        while (HomePopupSequence.I.AnnounceNext()) { }
        HomePopupSequence.I.HasAnnouncement = false;
        for (var i = 0; i < 10 && !StateManager.I.IsShowingPopUp("Clear"); i++)
        {
            fresh.Input.Wait(1);
            if (StateManager.I.IsShowingPopUp("StarMultiple")) StateManager.I.ShowingPopups[^1].OnKeyBack();
        }
        fresh.Input.Wait(2);
    }

    void WinGames(int gameCount)
    {
        for (; gameCount > 0; gameCount--) Manager.OnClear(Feast);
    }

    void Tap(string text)
    {
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == text && button.IsActive));
        fresh.Input.Wait(1);
    }
}
