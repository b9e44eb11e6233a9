using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class GameDataTests
{
    readonly Game game = new();
    readonly ManualClock clock = new();
    readonly List<string> events = [];

    sealed class RecordingTracking(List<string> events) : ITracking
    {
        public void TrackEvent(string name, params (string Key, object? Value)[] parameters) => events.Add(name);
        public void TrackEarnVirtualCurrency(string currency, int amount) => events.Add($"earned {amount}");
        public void TrackSpendVirtualCurrency(string currency, int amount, string item) => events.Add($"spent {amount} on {item}");
    }

    public GameDataTests()
    {
        game.Time = clock;
        game.Register<ITracking>(new RecordingTracking(events));
    }

    [Theory]
    [InlineData(2, 95, 5, true)]
    [InlineData(4, 65, 5, true)]
    [InlineData(2, 45, 3, false)]
    [InlineData(2, 30, 2, false)]
    [InlineData(7, 600, 7, true)]
    [InlineData(2, -600, 2, false)]
    [InlineData(-9, 31, 1, false)]
    public void Hearts_refill_one_by_one_up_to_five(int hearts, int waitedMinutes, int expectedHearts, bool isFull)
    {
        new Stored<int>("heart", 5, StorageScope.Account).Value = hearts;
        GameData.LastGetHeartDate = clock.UtcNow.AddMinutes(-waitedMinutes);
        Assert.Equal(expectedHearts, GameData.GetHeart());
        Assert.Equal(isFull, GameData.TimeToNextHeart() == "FULL");
    }

    [Fact]
    public void Due_hearts_do_not_stop_a_game_that_restarts()
    {
        GameData.IncreaseHeart(-3);
        GameData.LastGetHeartDate = clock.UtcNow.AddHours(-1.1);
        Storage.I.Close();
        Assert.Equal(2, GameData.GetHeart());
    }

    [Fact]
    public void Damaged_dates_count_as_missing()
    {
        foreach (var text in new[] { "abc", "", "9223372036854775807" })
        {
            new Stored<int>("heart", 5, StorageScope.Account).Value = 3;
            foreach (var (key, scope) in new[] { ("getHeartDate", StorageScope.Account), ("UnlimitHeartExpiryDate", StorageScope.Account),
                ("InstallDate", StorageScope.Device) })
                new Stored<string>(key, "", scope).Value = text;
            Assert.Equal(3, GameData.GetHeart());
            Assert.Equal("30:00", GameData.TimeToNextHeart());
            Assert.False(GameData.HasUnlimitedHearts());
            Assert.Equal(clock.UtcNow, GameData.InstallDate());
        }
    }

    [Fact]
    public void Hearts_refill_after_the_clock_was_set_back()
    {
        GameData.IncreaseHeart(-3);
        GameData.TimeToNextHeart();
        clock.UtcNow -= TimeSpan.FromDays(30);
        GameData.TimeToNextHeart();
        clock.Advance(TimeSpan.FromMinutes(31));
        Assert.Equal(3, GameData.GetHeart());
    }

    [Fact]
    public void Number_of_hearts_spent_in_a_day_is_tracked_when_it_reaches_a_threshold()
    {
        GameData.IncreaseHeart(20);
        foreach (var amount in new[] { 2, 4, 1 }) GameData.IncreaseHeart(-amount);
        clock.Advance(TimeSpan.FromDays(1));
        GameData.IncreaseHeart(-2);
        GameData.IncreaseHeart(-1);
        Assert.Equal(["lost_heart_3", "lost_heart_7", "lost_heart_3"], events);
    }

    [Fact]
    public void Periods_of_unlimited_hearts_add_up_and_expire()
    {
        GameData.IncreaseUnlimitHeartTime(TimeSpan.FromMinutes(50));
        Assert.Equal("50:00", GameData.FormatUnlimitedHeartTime());
        GameData.IncreaseUnlimitHeartTime(TimeSpan.FromHours(25));
        Assert.Equal("25:50:00", GameData.FormatUnlimitedHeartTime());
        clock.Advance(TimeSpan.FromHours(26));
        Assert.Equal("00:00", GameData.FormatUnlimitedHeartTime());
        GameData.IncreaseUnlimitHeartTime(TimeSpan.FromMinutes(1));
        Assert.Equal("01:00", GameData.FormatUnlimitedHeartTime());
    }

    [Fact]
    public void Daylight_saving_time_does_not_affect_hearts()
    {
        GameData.IncreaseHeart(-3);
        GameData.TimeToNextHeart();
        GameData.IncreaseUnlimitHeartTime(TimeSpan.FromMinutes(30));
        clock.Advance(TimeSpan.FromMinutes(12));
        foreach (var (hours, timeLeft) in new[] { (1, "18:00"), (-1, "18:00") })
        {
            clock.Zone = TimeZoneInfo.CreateCustomTimeZone("summer", TimeSpan.FromHours(hours), null, null);
            Assert.Equal((2, timeLeft, timeLeft), (GameData.GetHeart(), GameData.TimeToNextHeart(), GameData.FormatUnlimitedHeartTime()));
        }
    }

    [Fact]
    public void First_level_chest_needs_five_flowers_instead_of_ten_and_some_claims_are_tracked()
    {
        for (var claim = 1; claim <= 4; claim++)
        {
            GameData.IncreaseLevelChestProgress(99);
            Assert.Equal(claim == 1 ? 5 : 10, GameData.GetLevelChestRewardNext());
            GameData.OnClaimLevelChest();
        }
        Assert.Equal(["ua_claim_level_chest_2", "ua_claim_level_chest_4"], events);
        // Surplus flowers count towards the next chest.
        Assert.Equal(4 * 99 - 5 - 3 * 10, GameData.LevelChestWins);
    }

    [Fact]
    public void Existing_players_without_an_install_date_count_as_installed_a_week_ago()
    {
        GameData.SetLevel(3);
        var date = GameData.InstallDate();
        clock.Advance(TimeSpan.FromDays(2));
        Assert.Equal(clock.UtcNow.AddDays(-9), date);
        Assert.Equal(date, GameData.InstallDate());
    }

    [Fact]
    public void First_session_hides_the_daily_reward_only_on_the_first_day()
    {
        GameData.InstallDate();
        Assert.True(new DailyRewardDelegate().IsFirstSession);
        clock.Advance(TimeSpan.FromDays(1));
        Assert.False(new DailyRewardDelegate().IsFirstSession);
    }

    [Fact]
    public void Five_failures_on_one_level_are_tracked_once()
    {
        for (var i = 0; i < 7; i++) GameData.FailedOnThisLevel();
        GameData.IncreaseLevel();
        Assert.Equal(0, GameData.GetFailedOnThisLevel());
        Assert.Equal(["Fail_5_times"], events);
    }

    [Fact]
    public void Deleting_the_device_data_resets_the_progress_but_keeps_the_settings()
    {
        GameData.SetLevel(40);
        Stock.Coins.Set(5);
        GameData.SetStarChestProgress(700);
        GameData.SaveGame("half a level");
        GameData.SetIsSound(false);
        BoosterType.Hint.Stock.Change(5, "test");
        NewPackController.SetTotalPackUnlocked(3);
        NewPackController.SetLevelProgressUnlockPack(2);
        GameData.DeleteDeviceData();
        Assert.Equal((1, 1000, 0, 3), (GameData.GetCurrentLevel(), GameData.GetGem(), GameData.GetStarChestProgress(), BoosterType.Hint.Stock.Count));
        Assert.Equal((0, 0), (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()));
        Assert.Equal((false, false), (GameData.HasSaveGame(), GameData.GetIsSound()));
    }
}
