using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;
using Trillium.Sync;

namespace Trillium.Tests;

/// <summary>Tests how the progress of one player, called garden, is synchronized between two devices.</summary>
public sealed class CloudSaveTests : IDisposable
{
    static readonly Stored<int> testValue = new("raceOfTests", 0, StorageScope.Account);

    static readonly Fields rosesTeam = new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" };

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice phone, laptop;

    public CloudSaveTests()
    {
        phone = new(host, 30);
        laptop = new(host, 3);
        LinkDevices();
    }

    void LinkDevices()
    {
        laptop.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        laptop.ConfirmPopups(phone.CreateCode());
        laptop.VisitHome();
    }

    public void Dispose()
    {
        phone.Dispose();
        laptop.Dispose();
        host.Dispose();
    }

    static int GetCoins(TestDevice device) => device.Do(() => Stock.Coins.Count);

    static void AddProgress(TestDevice device, int levels, int coins = 0) => device.Do(() =>
    {
        GameData.SetLevel(GameData.GetCurrentLevel() + levels);
        Stock.Coins.Change(coins, "level");
    });

    [Fact]
    public void Playing_on_two_devices_in_turn_loses_nothing()
    {
        var (level, coins) = (30, GetCoins(phone));
        foreach (var device in new[] { phone, laptop, laptop, phone, laptop })
        {
            device.VisitHome();
            Assert.Equal((level, coins), (device.Level, GetCoins(device)));
            AddProgress(device, levels: 2, coins: -15);
            (level, coins) = (level + 2, coins - 15);
            device.VisitHome();
        }
    }

    static void DoOffline(TestDevice device, Action action)
    {
        device.Cloud.IsOffline = true;
        action();
        device.Cloud.IsOffline = false;
    }

    static int GetWonFeastGames(TestDevice device) =>
        device.Do(() => SpecialWeekManager.GetUserData(SpecialWeekManager.I.MasterData!).CurrentProgressLevel);

    static void WinFeastGames(TestDevice device, int gameCount) => device.Do(() =>
    {
        for (var i = 0; i < gameCount; i++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
    });

    void SyncBoth()
    {
        for (var i = 0; i < 3; i++)
        {
            phone.VisitHome();
            laptop.VisitHome();
        }
    }

    [Fact]
    public void Playing_on_two_devices_at_once_keeps_the_higher_level_and_all_changes_of_coins()
    {
        var coins = GetCoins(phone);
        AddProgress(phone, levels: 1, coins: 500);
        AddProgress(laptop, levels: 9, coins: -30);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((39, coins + 470), (device.Level, GetCoins(device)));
    }

    [Fact]
    public void Booster_that_an_update_of_the_game_adds_is_given_once()
    {
        SyncBoth();
        var acorns = new Stock("Acorns", "acorns", initialCount: 3);
        foreach (var device in new[] { phone, laptop })
            device.Do(() =>
            {
                Rewards.I.Add(RewardKind.FromStock(acorns, "Acorn", "kit/star", "kit/star"));
                acorns.Change(1, "test");
            });
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(5, device.Do(() => acorns.Count));
    }

    /// <param name="isLegacy">Whether the folder was copied before an update of the game.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Computer_with_a_copy_of_the_players_folder_keeps_the_progress_of_both(bool isLegacy)
    {
        SyncBoth();
        using var newComputer = phone.CopyToOtherComputer(isLegacy);
        var coins = GetCoins(phone);
        for (var i = 0; i < 2; i++)
        {
            AddProgress(newComputer, levels: 0, coins: 10);
            newComputer.VisitHome();
        }
        AddProgress(phone, levels: 9, coins: 500);
        SyncBoth();
        newComputer.VisitHome();
        foreach (var device in new[] { phone, laptop, newComputer }) Assert.Equal((39, coins + 520), (device.Level, GetCoins(device)));
    }

    [Fact]
    public void Changes_that_two_devices_have_exchanged_in_two_clouds_count_once()
    {
        using var otherHost = new CloudHost(new SqliteDatabase(), new());
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) device.MoveTo(otherHost);
        LinkDevices();
        SyncBoth();
        var coins = GetCoins(phone);
        void Play(TestDevice device, CloudHost cloud, int newCoins)
        {
            device.MoveTo(cloud);
            AddProgress(device, levels: 1, newCoins);
            device.VisitHome();
        }
        Play(phone, otherHost, 100);
        Play(laptop, host, 40);
        Play(phone, host, 1);
        Play(laptop, otherHost, 2);
        laptop.MoveTo(host);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(coins + 143, GetCoins(device));
    }

    /// <summary>After the progress was deleted with an earlier version of the game, the new one had the same device IDs.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(40, true)]
    public void Garden_that_was_begun_later_is_not_merged_without_asking(int level, bool isSameGarden)
    {
        SyncBoth();
        Assert.Equal(isSameGarden, laptop.Do(() =>
        {
            var garden = new GardenSnapshot(new(DeviceGarden.Snapshot.Values) { ["level"] = $"{level}" });
            var copy = new Fields();
            foreach (var (key, text) in garden.Values) copy[key] = text;
            return DeviceGarden.HasCommonCopy(GardenSnapshot.Read(copy, garden.Hash)!);
        }));
    }

    [Fact]
    public void Concurrent_save_by_another_device_is_not_overwritten()
    {
        var coins = GetCoins(phone);
        DoOffline(phone, () => AddProgress(phone, levels: 5));
        DoOffline(laptop, () => AddProgress(laptop, levels: 0, coins: 40));
        // Each thread has one current game, so the other device needs a thread of its own.
        phone.Cloud.BeforeTransaction = () => Task.Run(() => laptop.VisitHome()).Wait();
        phone.VisitHome();
        Assert.Null(phone.Cloud.BeforeTransaction);
        laptop.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.Equal($"{coins + 40}", laptop.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((35, coins + 40), (device.Level, GetCoins(device)));
    }

    /// <param name="isOffline">Whether the cloud is unreachable after the first restart.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Damaged_garden_is_restored_from_the_cloud(bool isSecondDevice, bool isOffline)
    {
        AddProgress(phone, levels: 5);
        SyncBoth();
        var device = isSecondDevice ? laptop : phone;
        device.RestartWithDamagedFiles(isOffline);
        if (isOffline) device.Restart();
        device.VisitHome();
        Assert.Equal((35, !isOffline), (device.Level, device.Do(() => Storage.I.LostDataPath is not null)));
    }

    [Fact]
    public void Player_who_has_spent_the_same_coins_on_two_devices_is_notified()
    {
        foreach (var device in new[] { phone, laptop }) DoOffline(device, () => AddProgress(device, levels: 1, coins: -GetCoins(device)));
        phone.VisitHome();
        laptop.VisitHome();
        // The notification stays long enough to be read.
        laptop.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 3.5f);
        Assert.Equal((0, true), (GetCoins(laptop), laptop.Do(() => Overlay.I.FindAll<Toast>().Any())));
    }

    /// <summary>The player did nothing wrong, because the game itself has offered the chest on both devices.</summary>
    [Fact]
    public void Opening_the_same_chest_on_two_devices_shows_no_notification()
    {
        phone.Do(() => GameData.SetStarChestProgress(10));
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) device.Do(() => GameData.SetStarChestProgress(0));
        phone.VisitHome();
        laptop.VisitHome();
        laptop.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 0.5f);
        Assert.Equal((0, false), laptop.Do(() => (GameData.StarChestStars, Overlay.I.FindAll<Toast>().Any())));
    }

    [Fact]
    public void Coins_earned_just_before_the_game_closes_reach_the_other_device()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        phone.Close();
        laptop.VisitHome();
        Assert.Equal(coins + 50, GetCoins(laptop));
    }

    /// <param name="isUserLoaded">Whether the player's document is still in memory. A failed attempt to read the document removes it from
    /// memory.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Coins_earned_while_the_connection_was_lost_reach_the_other_device_when_the_game_closes(bool isUserLoaded)
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        phone.Cloud.IsConnectionLost = true;
        phone.Do(() => Stock.Coins.Change(50, "day"));
        if (!isUserLoaded) phone.Do(() => UserManager.I.LoadUser());
        phone.Close();
        laptop.VisitHome();
        Assert.Equal(coins + 50, GetCoins(laptop));
    }

    [Fact]
    public void Coins_earned_offline_reach_the_other_device_if_the_game_closes_just_after_the_connection_returns()
    {
        var coins = GetCoins(phone);
        phone.Restart(isOffline: true);
        phone.Do(() => Stock.Coins.Change(50, "day"));
        phone.Do(() => LoginManager.I.SignInAgain());
        Assert.True(phone.Do(() => LoginManager.HasFailed));
        phone.Cloud.IsOffline = false;
        phone.Close(timeout: 10);
        laptop.VisitHome();
        Assert.Equal(coins + 50, GetCoins(laptop));
    }

    /// <summary>The phone has read the laptop's first change, but merges it only when its game closes. Before the phone can save the result, the
    /// laptop saves a second change.</summary>
    [Fact]
    public void Closing_the_game_while_another_device_saves_keeps_the_progress_of_both()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        AddProgress(laptop, levels: 1, coins: 100);
        laptop.VisitHome();
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        AddProgress(laptop, levels: 1, coins: 1000);
        phone.Cloud.BeforeTransaction = () => Task.Run(() => laptop.VisitHome()).Wait();
        phone.Close();
        Assert.Null(phone.Cloud.BeforeTransaction);
        laptop.VisitHome();
        Assert.Equal((32, coins + 1150), (laptop.Level, GetCoins(laptop)));
        phone.Restart();
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((32, coins + 1150), (device.Level, GetCoins(device)));
    }

    /// <summary>Creates a popup with a gift of 50 coins: the daily reward, or a seasonal offer.</summary>
    static PopUp CreateGiftPopUp(bool isDaily) => isDaily
        ? new StateDailyReward(new([.. Enumerable.Repeat(new DailyRewardDay([new(["C,50"], CanDouble: false)]), DailyRewardConfig.TotalDay)]))
        : new StateEventOffer(EventOffer.Parse("12/31/2099 18:00:00,winter")!);

    /// <param name="isConnectionLost">Whether the second device has not connected again yet after a restart of the server.</param>
    [Theory]
    [InlineData(true, "Claim", false)]
    [InlineData(false, "FREE", false)]
    [InlineData(true, "Claim", true)]
    public void Gift_offered_on_two_devices_at_once_is_paid_once(bool isDaily, string buttonText, bool isConnectionLost)
    {
        TestDevice[] devices = [phone, laptop];
        SyncBoth();
        var coins = GetCoins(phone);
        foreach (var device in devices) device.Do(() => StateManager.I.Open(CreateGiftPopUp(isDaily)), seconds: 2);
        // The popup is still open on the second device when the gift is claimed on the first.
        laptop.Cloud.IsConnectionLost = isConnectionLost;
        foreach (var device in devices) device.Press(buttonText, seconds: 1);
        laptop.Cloud.IsConnectionLost = false;
        Assert.Equal(coins + 50, GetCoins(phone));
        foreach (var device in devices) device.Do(StateManager.I.ExitPopUpAll, seconds: 1);
        SyncBoth();
        foreach (var device in devices) Assert.Equal(coins + 50, GetCoins(device));
    }

    /// <param name="isSilent">Whether requests get no answer at all. Otherwise they fail.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Gift_whose_claim_on_another_device_is_known_is_not_paid_again_without_a_server(bool isSilent)
    {
        SyncBoth();
        var coins = GetCoins(phone);
        foreach (var device in new[] { phone, laptop }) device.Do(() => StateManager.I.Open(CreateGiftPopUp(isDaily: true)), seconds: 2);
        laptop.Press("Claim", seconds: 2);
        phone.Do(LoginManager.I.SignInAgain, seconds: 1);
        (phone.Cloud.IsSilent, phone.Cloud.IsOffline) = (isSilent, !isSilent);
        phone.Press("Claim", seconds: 2);
        Assert.Equal(coins + 50, GetCoins(phone));
    }

    /// <summary>Otherwise the coins would be lost when this device meets one with which it knows no common copy.</summary>
    [Fact]
    public void Gift_claimed_together_with_changes_of_another_device_is_counted_as_earned()
    {
        SyncBoth();
        long GetUncountedCoins() => laptop.Do(() => DeviceGarden.Snapshot.GetCommonAmount(Stock.Coins.Key, new([])));
        var (coins, uncountedCoins) = (GetCoins(laptop), GetUncountedCoins());
        laptop.Do(() => StateManager.I.Open(CreateGiftPopUp(isDaily: false)), seconds: 2);
        AddProgress(phone, levels: 1, coins: 10);
        phone.VisitHome();
        laptop.Press("FREE", seconds: 1);
        laptop.Restart();
        SyncBoth();
        Assert.Equal((coins + 60, uncountedCoins), (GetCoins(laptop), GetUncountedCoins()));
    }

    /// <summary>With a low value, each chest holds a piece of a picture.</summary>
    sealed class FixedRandom(int value) : Random
    {
        public override int Next(int maxValue) => Math.Min(value, maxValue - 1);
    }

    /// <param name="content">What the chest contains; empty for a piece of a picture, which is paid as soon as the chest opens.</param>
    [Theory]
    [InlineData("C 50", false)]
    [InlineData("", false)]
    [InlineData("", true)]
    public void Chest_opened_on_two_devices_at_once_is_paid_once(string content, bool isPressed)
    {
        TestDevice[] devices = [phone, laptop];
        phone.Do(() =>
        {
            GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
            if (content.Length > 0) Storage.I.SetText("ChestContent", content);
        });
        SyncBoth();
        foreach (var device in devices) device.Restart();
        var coins = GetCoins(phone);
        foreach (var device in devices) OpenLevelChest(device, random: device == phone ? 0 : 5, isPressed);
        foreach (var device in devices)
            if (content.Length > 0) device.Press("Claim", seconds: 1);
        foreach (var device in devices) device.Do(StateManager.I.ExitPopUpAll, seconds: 1);
        SyncBoth();
        foreach (var device in devices)
        {
            device.Restart();
            Assert.Equal((content.Length > 0 ? (coins + 50, 0) : (coins, 1), 0),
                ((GetCoins(device), CountPieces(device)), device.Do(GameData.GetLevelChestRewardNext)));
        }
    }

    [Fact]
    public void Piece_found_in_a_chest_is_added_to_one_that_arrives_from_another_device()
    {
        SyncBoth();
        laptop.Do(() => GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest));
        phone.Do(() => ThemeManager.I.AddPieces(ThemeManager.I.Items[1], 1));
        phone.VisitHome();
        OpenLevelChest(laptop, random: 5);
        laptop.Do(StateManager.I.ExitPopUpAll, seconds: 1);
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
        {
            device.Restart();
            Assert.Equal(2, CountPieces(device));
        }
    }

    /// <summary>Opens a full chest: by itself, as the home screen does, or because the player presses it.</summary>
    static void OpenLevelChest(TestDevice device, int random, bool isPressed = false)
    {
        device.Do(() => Game.Current.Random = new FixedRandom(random));
        device.Do(() =>
        {
            var chest = Features.I.Get<LevelChest>();
            if (isPressed) chest.Open();
            else Game.Current.Scope.Run(chest.HomeSteps.Single().Open()!);
        }, seconds: 2);
    }

    static int CountPieces(TestDevice device) => device.Do(() => ThemeManager.I.Items.Sum(item => item.TotalCollectedPieces));

    /// <param name="storeSeconds">How long the store takes to answer.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(200)]
    public void Purchase_on_a_device_that_first_receives_the_progress_of_another_is_paid_once(int storeSeconds)
    {
        phone.Do(() => PiggyBankController.IncreaseProgress(4000));
        SyncBoth();
        AddProgress(laptop, levels: 1);
        laptop.VisitHome();
        var coins = GetCoins(phone);
        foreach (var device in new[] { phone, laptop })
        {
            device.Do(() => Game.Current.Register<IStore>(new ScriptedStore(PurchaseResult.Obtained, storeSeconds)));
            device.Do(() => StateManager.I.Open(new StatePiggyBank()), seconds: 1);
        }
        foreach (var device in new[] { phone, laptop })
        {
            var game = device.Game;
            device.Press("FREE", seconds: storeSeconds + 1);
            // It has restarted with the progress of the other device.
            Assert.NotSame(game, device.Game);
            device.Restart();
            Assert.Equal((31, coins + 4000), (device.Level, GetCoins(device)));
        }
    }

    [Fact]
    public void Complete_picture_claimed_on_two_devices_at_once_is_paid_once()
    {
        phone.Do(() => ThemeManager.I.AddPieces(ThemeManager.I.Items[1], CollectionItemData.PieceCount));
        SyncBoth();
        laptop.Restart();
        var coins = GetCoins(phone);
        phone.Do(() => ThemeManager.I.AddPieces(ThemeManager.I.Items[2], 1));
        foreach (var device in new[] { phone, laptop })
        {
            device.Do(() => StateHome.I.Pages.Choose(TabType.Collection), seconds: 1);
            device.Do(() => StateHome.I.Find<Easel>()!.FindAll<PushButton>().First(button => button.Text == "CLAIM").Click(), seconds: 1);
            device.Do(StateManager.I.ExitPopUpAll, seconds: 1);
        }
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
        {
            device.Restart();
            Assert.Equal((coins + 300, 1), (GetCoins(device), device.Do(() => ThemeManager.I.Items[2].TotalCollectedPieces)));
        }
    }

    [Fact]
    public void Gift_waits_only_briefly_for_an_unresponsive_cloud()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        phone.Do(() => StateManager.I.Open(CreateGiftPopUp(isDaily: true)), seconds: 2);
        phone.Cloud.IsSilent = true;
        phone.Press("Claim", seconds: 0.7f);
        Assert.Equal(coins + 50, GetCoins(phone));
    }

    [Fact]
    public void Lesson_completed_on_one_device_is_not_repeated_on_the_other()
    {
        phone.Do(() => TutorialController.IsHiddenPictureLessonCompleted.Value = true);
        laptop.Do(() => TutorialController.IsTileGuestLessonCompleted.Value = true);
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
        {
            Assert.Equal((true, true), device.Do(() =>
                (TutorialController.IsHiddenPictureLessonCompleted.Value, TutorialController.IsTileGuestLessonCompleted.Value)));
        }
    }

    [Fact]
    public void Closing_the_game_does_not_wait_forever_for_an_unresponsive_cloud()
    {
        phone.VisitHome();
        phone.Cloud.IsSilent = true;
        phone.Do(() => Stock.Coins.Change(50, "day"));
        var coins = GetCoins(phone);
        var stopwatch = Stopwatch.StartNew();
        phone.Close(timeout: 0.1);
        Assert.InRange(stopwatch.Elapsed.TotalSeconds, 0.1, 30);
        phone.Restart();
        laptop.VisitHome();
        phone.VisitHome();
        laptop.VisitHome();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(coins, GetCoins(device));
    }

    /// <param name="isLegacy">Whether the player has moved to a new computer before an update of the game.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Profile_tells_once_another_device_has_the_garden(bool isLegacy)
    {
        using var tablet = new TestDevice(host, 90);
        var code = tablet.CreateCode();
        Assert.Equal("Only on this device", ReadGardenPlace(tablet));
        // The game cannot know whether the player still has the old computer.
        using var newComputer = tablet.CopyToOtherComputer(isLegacy);
        newComputer.VisitHome();
        foreach (var device in new[] { tablet, newComputer }) Assert.Equal("Only on this device", ReadGardenPlace(device));
        phone.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        phone.ConfirmPopups(code);
        phone.VisitHome();
        Assert.Equal("Also on another device", ReadGardenPlace(tablet));
    }

    /// <summary>Returns what the profile tells about the devices that have the garden.</summary>
    static string ReadGardenPlace(TestDevice device)
    {
        device.Do(() => { SocialPopUpManager.ShowPopUp(new StateProfile()); }, seconds: 1);
        var text = device.Do(() => StateManager.I.ShowingPopups[^1].FindAll<Label>().Select(label => label.Text)
            .Single(text => text.EndsWith(" device", StringComparison.Ordinal)));
        device.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        return text;
    }

    [Fact]
    public void Garden_is_only_on_this_device_after_the_other_one_has_deleted_the_account()
    {
        SyncBoth();
        laptop.DeleteAccount();
        phone.Restart();
        // A code that nobody has used yet changes nothing.
        phone.CreateCode();
        SyncBoth();
        Assert.Equal("Only on this device", ReadGardenPlace(phone));
    }

    /// <summary>The backup is older than the link between the devices.</summary>
    [Fact]
    public void Game_that_stays_open_notices_that_a_restored_server_does_not_know_the_other_device()
    {
        using var folder = new TemporaryFolder();
        using var server = new CloudHost(new SqliteDatabase(folder.GetPath("server")));
        foreach (var device in new[] { phone, laptop }) device.MoveTo(server);
        LinkDevices();
        SyncBoth();
        Assert.Equal("Also on another device", ReadGardenPlace(phone));
        var path = new DocumentPath(Collections.Account, phone.Account);
        using (var store = new Store(new SqliteDatabase(folder.GetPath("server")), TimeProvider.System))
        {
            store.Begin();
            store.Merge(path, new() { ["keys"] = new List<object?> { store.Read(path).Fields.GetList("keys")[0] } });
            store.Commit();
        }
        Assert.Equal("Only on this device", ReadGardenPlace(phone));
    }

    [Fact]
    public void Progress_from_another_device_appears_on_the_next_visit_to_the_home_screen()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        AddProgress(laptop, levels: 5, coins: 100);
        laptop.VisitHome();
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 3);
        Assert.Equal((30, coins + 50), (phone.Level, GetCoins(phone)));
        phone.VisitHome();
        Assert.Equal((35, coins + 150), (phone.Level, GetCoins(phone)));
    }

    [Theory]
    [InlineData(0, 0, 310)]
    [InlineData(120, 0, 3)]
    [InlineData(120, 15, 10)]
    public void Progress_from_another_device_appears_while_the_home_screen_stays_open(int minutesAsleep, float secondsOffline, float secondsOnline)
    {
        phone.Do(() => StateHome.I.OnEnter(isAnimated: false));
        phone.ConfirmPopups();
        AddProgress(laptop, levels: 5);
        laptop.VisitHome();
        phone.Clock.Advance(TimeSpan.FromMinutes(minutesAsleep));
        phone.Cloud.IsConnectionLost = secondsOffline > 0;
        phone.Do(() => { }, secondsOffline);
        phone.Cloud.IsConnectionLost = false;
        phone.Do(() => { }, secondsOnline);
        Assert.Equal(35, phone.Level);
    }

    [Fact]
    public void Progress_from_another_device_appears_when_the_player_returns_to_the_home_page()
    {
        phone.Do(() => StateHome.I.OnEnter(isAnimated: false));
        phone.ConfirmPopups();
        phone.Do(() => StateHome.I.Pages.Choose(TabType.Collection), seconds: 1);
        AddProgress(laptop, levels: 5);
        laptop.VisitHome();
        phone.Clock.Advance(TimeSpan.FromHours(2));
        phone.Do(() => { }, seconds: 1);
        Assert.Equal(30, phone.Level);
        phone.Do(() => StateHome.I.Pages.Choose(TabType.Home), seconds: 1);
        Assert.Equal(35, phone.Level);
    }

    [Fact]
    public void Player_who_left_the_summary_of_a_level_open_is_led_home_to_a_higher_level_from_another_device()
    {
        SyncBoth();
        phone.Do(() => StateManager.I.LoadState("Game"), seconds: 1);
        phone.Do(() => StateManager.I.LoadPopup(StateClear.Id), seconds: 1);
        AddProgress(laptop, levels: 5);
        laptop.VisitHome();
        phone.Clock.Advance(TimeSpan.FromHours(2));
        phone.Do(() => { }, seconds: 1);
        Assert.Equal("Your level 36 awaits you at home!", phone.Do(() => Features.I.ReasonToGoHome));
    }

    [Fact]
    public void Levels_won_without_coming_home_reach_the_other_device_while_the_game_stays_open()
    {
        SyncBoth();
        phone.Do(() => StateManager.I.LoadState("Game"), seconds: 1);
        phone.Do(() =>
        {
            GameData.IncreaseLevel();
            Features.I.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, Stars: 3));
            StateManager.I.Open(new StateClear());
        }, seconds: 1);
        laptop.VisitHome();
        Assert.Equal(31, laptop.Level);
    }

    /// <param name="isSlow">Whether the server does not answer in time when the player comes home.</param>
    [Theory]
    [InlineData(false, 35)]
    [InlineData(true, 32)]
    public void Player_in_a_level_is_led_home_once_if_another_device_has_reached_a_higher_one(bool isSlow, int levelAtHome)
    {
        string? WinLevel()
        {
            phone.Do(() =>
            {
                GameData.IncreaseLevel();
                Features.I.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, Stars: 3));
            }, seconds: 1);
            return phone.Do(() => Features.I.Get<AccountFeature>().ReasonToGoHome);
        }
        SyncBoth();
        phone.Do(() => StateManager.I.LoadState("Game"), seconds: 1);
        Assert.Null(WinLevel());
        AddProgress(laptop, levels: 5);
        laptop.VisitHome();
        // The game reads the account when it starts, even if it continues a level, and before it reports a level to the rankings.
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.Equal("Your level 36 awaits you at home!", WinLevel());
        phone.Cloud.IsSilent = isSlow;
        phone.Do(() => StateManager.I.LoadState("Home"), seconds: 5);
        Assert.Equal(levelAtHome, phone.Level);
        phone.Do(() => StateManager.I.LoadState("Game"), seconds: 1);
        Assert.Null(WinLevel());
    }

    /// <summary>Starts a level, takes a tile, and restarts the game, which then shows the home screen.</summary>
    static void LeaveLevelUnfinished(TestDevice device)
    {
        device.Do(() => StateHome.I.Play(), seconds: 6);
        device.Do(() => GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First()), seconds: 1);
        device.Restart();
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Unfinished_level_continues_unless_it_was_won_on_another_device(int levelsWonElsewhere, bool isKept)
    {
        SyncBoth();
        LeaveLevelUnfinished(phone);
        AddProgress(laptop, levelsWonElsewhere, coins: 50);
        var coins = GetCoins(laptop);
        laptop.VisitHome();
        phone.VisitHome();
        Assert.Equal((coins, isKept), (GetCoins(phone), phone.Do(GameData.HasSaveGame)));
    }

    [Fact]
    public void Unfinished_level_continues_after_its_garden_was_chosen_for_an_account()
    {
        using var tablet = new TestDevice(host, 7);
        LeaveLevelUnfinished(tablet);
        LinkAndKeepOwnGarden(tablet);
        Assert.Equal((phone.Account, 7, true), (tablet.Account, tablet.Level, tablet.Do(() => LevelSnapshot.Load() is not null)));
    }

    [Fact]
    public void Closing_the_game_before_progress_from_another_device_appears_loses_nothing()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        AddProgress(laptop, levels: 5, coins: 100);
        laptop.VisitHome();
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        phone.Close();
        laptop.VisitHome();
        Assert.Equal((35, coins + 150), (laptop.Level, GetCoins(laptop)));
        phone.Restart();
        Assert.Equal((35, coins + 150), (phone.Level, GetCoins(phone)));
    }

    [Fact]
    public void Coins_earned_during_an_upload_are_uploaded_right_after_it()
    {
        phone.VisitHome();
        var coins = GetCoins(phone);
        phone.Do(() => Stock.Coins.Change(5, "day"), seconds: 0.02f);
        phone.Do(() => Stock.Coins.Change(7, "day"), seconds: 1);
        Assert.Equal($"{coins + 12}", phone.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
    }

    /// <summary>Until the cloud can be reached again, the game does not know whether the team was founded and its price is due.</summary>
    [Fact]
    public void Price_of_a_team_that_could_not_be_founded_offline_is_not_lost()
    {
        var coins = GetCoins(phone);
        AddProgress(laptop, levels: 5);
        laptop.VisitHome();
        DoOffline(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        phone.VisitHome();
        phone.Do(() => OwnTeam.I.Reload(), seconds: 1);
        Assert.Equal((35, coins), (phone.Level, GetCoins(phone)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Team_gift_claimed_while_the_connection_fails_is_paid_once(bool isClaimExecuted)
    {
        using var teammate = new TestDevice(host, 30);
        teammate.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        phone.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), seconds: 3);
        SyncBoth();
        var (teamId, coins) = (phone.Do(() => SocialAccountData.GuildId), GetCoins(phone));
        teammate.Do(() => GuildManager.I.GetInfo(teamId, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        // The teammate sends two gifts. Later the phone loses its connection while it claims the first one, and the laptop claims those that are
        // left.
        foreach (var gift in new[] { TeamGift.Coins, TeamGift.Hearts })
        {
            phone.Do(() => TeamChat.I.RequestGift(gift), seconds: 1);
            teammate.Do(() => { }, seconds: 1);
            teammate.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Last(line => line.Kind == ChatKind.GiftRequest)), seconds: 1);
        }

        foreach (var device in new[] { phone, laptop }) device.Do(() => { }, seconds: 1);
        (phone.Cloud.RequestsBeforeFailure, phone.Cloud.LosesAnswer) = (0, isClaimExecuted);
        phone.Cloud.OnFailure = () => phone.Cloud.IsOffline = true;
        foreach (var device in new[] { phone, laptop })
            device.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);
        laptop.VisitHome();
        phone.Restart();
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(coins + 20, GetCoins(device));
    }

    [Fact]
    public void Team_founded_on_two_devices_at_once_is_paid_once()
    {
        phone.Do(() => Stock.Coins.Set(3000));
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
            device.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), 0);
        foreach (var device in new[] { phone, laptop }) device.Do(() => { }, seconds: 5);
        foreach (var device in new[] { phone, laptop }) device.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(2000, GetCoins(device));
    }

    /// <summary>Until the phone is connected again, it does not know whether its own team was founded and paid.</summary>
    [Fact]
    public void Team_founded_offline_and_again_on_another_device_is_paid_once()
    {
        phone.Do(() => Stock.Coins.Set(1500));
        SyncBoth();
        DoOffline(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        laptop.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), seconds: 5);
        laptop.VisitHome();
        phone.Do(() => { }, seconds: 5);
        phone.VisitHome();
        var isNotified = phone.Do(() => Overlay.I.FindAll<Toast>().Any());
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((500, false), (GetCoins(device), isNotified));
    }

    [Fact]
    public void Changes_after_a_lost_answer_are_not_attributed_to_another_device()
    {
        foreach (var device in new[] { phone, laptop }) device.Restart(() => device.Clock.UtcNow = new(2026, 12, 20));
        (phone.Cloud.LosesAnswer, phone.Cloud.RequestsBeforeFailure) = (true, 1);
        AddProgress(phone, levels: 0, coins: 5);
        phone.Do(() => { }, seconds: 1);
        phone.Cloud.LosesAnswer = false;
        var coins = GetCoins(phone);
        DoOffline(phone, () => WinFeastGames(phone, 6));
        laptop.VisitHome();
        WinFeastGames(laptop, 2);
        laptop.VisitHome();
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((6, coins + 110), (GetWonFeastGames(device), GetCoins(device)));
    }

    [Fact]
    public void Lost_answer_after_replacing_a_garden_does_not_undo_later_changes()
    {
        var account = phone.Account;
        phone.Do(() => GardenChoice.Set(account, keepsLocal: true));
        AddProgress(phone, levels: 1);
        (phone.Cloud.LosesAnswer, phone.Cloud.RequestsBeforeFailure) = (true, 1);
        phone.VisitHome();
        laptop.VisitHome();
        AddProgress(laptop, levels: 4);
        laptop.VisitHome();
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal(35, device.Level);
    }

    [Fact]
    public void Pieces_of_a_picture_found_on_two_devices_are_combined()
    {
        var storedPieces = new Stored<string>("CollectionTheme", "", StorageScope.Pieces);
        SyncBoth();
        foreach (var (device, pieces) in new[] { (phone, "1,1"), (laptop, "1,6") }) device.Do(() => storedPieces.Value = pieces);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal("1,7", device.Do(() => storedPieces.Value));
    }

    [Fact]
    public void Piggy_bank_emptied_on_one_device_is_not_paid_again_on_the_other()
    {
        phone.Do(() => PiggyBankController.IncreaseProgress(4000));
        SyncBoth();
        var coins = GetCoins(phone);
        AddProgress(laptop, levels: 1);
        laptop.Do(() => PiggyBankController.IncreaseProgress(50));
        phone.Do(() =>
        {
            Stock.Coins.Change(PiggyBankController.GetPiggybankProgress(), "piggy");
            PiggyBankController.OnBought();
        });
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
            Assert.Equal((coins + 4000, 50), (GetCoins(device), device.Do(PiggyBankController.GetPiggybankProgress)));
    }

    /// <summary>An earlier version of the game replaces the garden in the cloud with its own if its own has a higher level.</summary>
    [Fact]
    public void Device_with_an_earlier_version_destroys_no_progress()
    {
        phone.VisitHome();
        var oldValues = phone.Do(() => DeviceGarden.Snapshot.Values);
        var coins = GetCoins(phone);
        for (var i = 0; i < 3; i++)
        {
            AddProgress(phone, levels: 1, coins: 100);
            phone.VisitHome();
        }
        (oldValues["level"], oldValues["diamond"]) = ("40", $"{coins - 30}");
        var upload = new Fields();
        foreach (var (key, _) in phone.Do(() => DeviceGarden.Snapshot.Values)) upload[key] = Marker.Delete;
        foreach (var (key, text) in oldValues) upload[key] = text;
        phone.Do(() =>
            UserManager.I.UpdateProfile(new() { ["gameData"] = upload, ["gameVersion"] = $"{Guid.NewGuid():N}{new GardenSnapshot(oldValues).Hash}" }),
            seconds: 1);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((40, coins + 270), (device.Level, GetCoins(device)));
    }

    /// <summary>The first account must get neither the deleted garden nor the initial coins of a new player.</summary>
    [Fact]
    public void Deleting_a_second_account_returns_to_the_first_with_its_garden()
    {
        AddProgress(phone, levels: 0, coins: -600);
        SyncBoth();
        var (account, coins) = (phone.Account, GetCoins(phone));
        foreach (var person in new[] { "Ada", "Ben" }) phone.SignIn(person);
        Assert.NotEqual(account, phone.Account);
        phone.DeleteAccount();
        Assert.Equal(account, phone.Account);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((30, coins), (device.Level, GetCoins(device)));
    }

    /// <param name="isFirstDevice">Whether the first device deletes the account, which it has created.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Player_is_told_on_the_other_device_that_the_account_was_deleted(bool isFirstDevice)
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        phone.Do(() => Stock.Coins.Change(1000, "test"));
        phone.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), 3);
        foreach (var device in new[] { phone, laptop }) device.Restart();
        SyncBoth();
        (isFirstDevice ? phone : laptop).DeleteAccount();
        var other = isFirstDevice ? laptop : phone;
        other.VisitHome();
        other.Do(() => { }, seconds: 5);
        var notice = other.Do(() => string.Join('|', StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>()
            .Select(popUp => popUp.Find<Label>()!.Text)));
        Assert.Equal("Your account was deleted on another device, and with it your name and your place in Roses", notice);
        Assert.Equal(30, other.Level);
    }

    /// <summary>The game finds out while it closes, when it signs in to save the last changes.</summary>
    [Fact]
    public void Player_who_closes_the_game_before_the_notice_appears_is_told_at_the_next_start_that_the_account_was_deleted()
    {
        string[] GetNotices() => laptop.Do(() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>()
            .Select(popUp => popUp.Find<Label>()!.Text).ToArray());
        laptop.Restart(isOffline: true);
        phone.DeleteAccount();
        laptop.Cloud.IsOffline = false;
        laptop.Close();
        laptop.Restart();
        Assert.Equal(["Your account was deleted on another device"], GetNotices());
        laptop.Press("OK", seconds: 1);
        laptop.Restart();
        Assert.Empty(GetNotices());
    }

    /// <summary>In the backup, the account still exists.</summary>
    [Fact]
    public void Player_is_told_only_once_that_the_account_was_deleted_even_if_the_server_runs_with_an_older_backup()
    {
        using var folder = new TemporaryFolder();
        using (var original = new CloudHost(new SqliteDatabase(folder.GetPath("server"))))
        {
            foreach (var device in new[] { phone, laptop }) device.MoveTo(original);
            LinkDevices();
        }
        File.Copy(folder.GetPath("server"), folder.GetPath("backup"));
        using CloudHost server = new(new SqliteDatabase(folder.GetPath("server"))), backup = new(new SqliteDatabase(folder.GetPath("backup")));
        phone.MoveTo(server);
        phone.DeleteAccount();
        int CountNotices() => laptop.Do(() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Count());
        var counts = new List<int>();
        foreach (var cloud in new[] { backup, server, backup, server })
        {
            laptop.MoveTo(cloud);
            laptop.Do(() => { }, seconds: 5);
            counts.Add(CountNotices());
            if (counts[^1] > 0) laptop.Press("OK", seconds: 1);
        }
        Assert.Equal([0, 1, 0, 0], counts);
    }

    [Fact]
    public void Player_is_not_told_that_another_device_has_deleted_the_account_if_this_one_did()
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        phone.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        (phone.Cloud.IsOffline, phone.Cloud.LosesAnswer) = (true, true);
        phone.Do(() => StateManager.I.ShowingPopups[^1].FindAll<PushButton>().Last().Click(), seconds: 3);
        Assert.Equal("The server does not answer. Please try again later.",
            phone.Do(() => (StateManager.I.ShowingPopups[^1] as SocialPopUpNotice)?.Find<Label>()!.Text));
        phone.Restart();
        phone.Do(() => { }, seconds: 5);
        Assert.Equal(("", 0), phone.Do(() => (SocialAccountData.UserName, StateManager.I.ShowingPopups.Count)));
    }

    [Fact]
    public void Less_advanced_garden_chosen_for_an_account_replaces_it_on_all_devices()
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        SyncBoth();
        phone.Do(Rankings.I.Push, seconds: 1);
        Assert.Equal(31, ReadRankedLevel(phone));
        using var tablet = new TestDevice(host, 7);
        LinkAndKeepOwnGarden(tablet);
        // The player was in a level on the phone meanwhile.
        AddProgress(phone, levels: 1, coins: 50);
        var coins = GetCoins(tablet);
        SyncBoth();
        tablet.VisitHome();
        foreach (var device in new[] { phone, laptop, tablet })
            Assert.Equal((phone.Account, 7, coins), (device.Account, device.Level, GetCoins(device)));
        // The ranking counts levels from 1.
        tablet.Do(Rankings.I.Push, seconds: 1);
        Assert.Equal(8, ReadRankedLevel(tablet));
    }

    /// <param name="isRestarted">False if the device has only slept, and its home screen opens again because a new day has begun.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Device_that_still_has_the_replaced_garden_does_not_bring_its_level_back_to_the_ranking_or_the_team(bool isRestarted)
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        phone.Do(() => GuildManager.I.Create(rosesTeam), 1);
        SyncBoth();
        phone.Do(Rankings.I.Push, seconds: 1);
        Assert.Equal((31, 31), (ReadRankedLevel(phone), ReadLevelInTeam(phone)));
        using var tablet = new TestDevice(host, 7);
        LinkAndKeepOwnGarden(tablet);
        tablet.Do(Rankings.I.Push, seconds: 1);
        Assert.Equal((8, 8), (ReadRankedLevel(tablet), ReadLevelInTeam(tablet)));
        // Each start and each new day send the level, before the new garden arrives. The game then restarts.
        if (isRestarted) phone.Restart();
        else phone.Do(() => Features.I.OnHomeOpened(visit: 1), seconds: 2);
        Assert.Equal(8, ReadLevelInTeam(tablet));
        phone.VisitHome();
        phone.Restart();
        Assert.Equal((7, 8, 8), (phone.Level, ReadRankedLevel(phone), ReadLevelInTeam(phone)));
    }

    [Fact]
    public void Level_of_a_replaced_garden_leaves_the_ranking_even_if_another_device_sends_the_next_one()
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        SyncBoth();
        phone.Do(Rankings.I.Push, seconds: 1);
        // Too low for the rankings.
        using var tablet = new TestDevice(host, 2);
        LinkAndKeepOwnGarden(tablet);
        phone.VisitHome();
        phone.VisitHome();
        phone.Do(() => GameData.SetLevel(9));
        phone.Do(Rankings.I.Push, seconds: 1);
        Assert.Equal(10, ReadRankedLevel(phone));
    }

    /// <summary>The server has been restored from a backup with the replaced garden, and refuses the chosen one, for example because it is
    /// too large.</summary>
    [Fact]
    public void Player_is_not_led_home_to_the_level_of_a_replaced_garden()
    {
        SyncBoth();
        var backup = ReadCopy();
        using var tablet = new TestDevice(host, 7);
        LinkAndKeepOwnGarden(tablet);
        RestoreCopy(backup);
        tablet.Cloud.BeforeTransaction = () => tablet.Cloud.RequestsBeforeFailure = 0;
        tablet.VisitHome();
        Assert.Equal((7, 30), (tablet.Level, tablet.Do(() => AccountCopy.Read(UserManager.I.CurrentUser!)!.Level)));
        Assert.Null(tablet.Do(() => Features.I.Get<AccountFeature>().ReasonToGoHome));
    }

    /// <summary>Links a device to the phone's account, and replaces the account's garden by that of the device.</summary>
    void LinkAndKeepOwnGarden(TestDevice device)
    {
        device.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        device.ConfirmPopups(phone.CreateCode(), () => device.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        device.Do(() => StateManager.I.ShowingPopups.Last().FindAll<Cell>().First().Click());
        device.ConfirmPopups();
        device.VisitHome();
    }

    static int? ReadLevelInTeam(TestDevice device)
    {
        int? level = null;
        device.Do(() =>
        {
            GuildManager.I.Caching.Clear();
            GuildManager.I.LoadInfo(answer => level = answer.Value?.Members.Single().Level);
        }, seconds: 1);
        return level;
    }

    static int? ReadRankedLevel(TestDevice device)
    {
        int? level = null;
        device.Do(() => LeaderboardManager.I.GetAroundRanks(Leaderboards.Players, 1, SocialAccountData.UserID, false,
            answer => level = answer.Value?.SingleOrDefault()?.Value), seconds: 1);
        return level;
    }

    /// <param name="isUpgraded">Whether an earlier version has linked the device. It stored only one account, without its cloud.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Linked_device_finds_its_account_again_after_a_start_with_another_cloud(bool isUpgraded)
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        if (isUpgraded) StoreAccountLikeEarlierVersion(laptop);
        laptop.MoveTo(otherHost);
        Assert.NotEqual(phone.Account, laptop.Account);
        AddProgress(laptop, levels: 2, coins: 100);
        var coins = GetCoins(laptop);
        laptop.MoveTo(host);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((phone.Account, 32, coins), (device.Account, device.Level, GetCoins(device)));
    }

    /// <summary>Earlier versions stored only one account, without its cloud.</summary>
    static void StoreAccountLikeEarlierVersion(TestDevice device) => device.Do(() =>
    {
        foreach (var key in new[] { "SocialServices_LastSignInType", "SocialServices_LastFirebaseUserId" })
        {
            var ownValue = new Stored<string>(key + FirebaseManager.CloudId, "", StorageScope.Device);
            Storage.I.SetText(key, ownValue.Value);
            ownValue.Delete();
        }
    });

    [Fact]
    public void Account_of_an_earlier_version_is_not_looked_for_in_other_clouds_once_its_own_has_accepted_it()
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        StoreAccountLikeEarlierVersion(laptop);
        laptop.Restart();
        Assert.Equal(phone.Account, laptop.Account);
        laptop.MoveTo(otherHost);
        Assert.False(laptop.Do(() => LoginManager.UsesSubstitute));
        laptop.MoveTo(host);
        Assert.Equal(phone.Account, laptop.Account);
    }

    /// <summary>The backup is older than the account, so its server knows neither the account nor the team.</summary>
    [Fact]
    public void Devices_return_to_their_account_and_team_after_the_server_has_run_with_an_older_backup()
    {
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        phone.Do(() => Stock.Coins.Change(1000, "test"));
        phone.Do(() => SocialGuildManager.I.CreateGuild(rosesTeam), 3);
        foreach (var device in new[] { phone, laptop }) device.Restart();
        SyncBoth();
        var (account, coins) = (phone.Account, GetCoins(phone));
        using var folder = new TemporaryFolder();
        using var backup = new CloudHost(CreateDatabase(folder.GetPath("backup"), cloudId: phone.Do(() => FirebaseManager.CloudId)));
        foreach (var device in new[] { phone, laptop })
        {
            device.MoveTo(backup);
            device.VisitHome();
            Assert.Equal(("", 0), device.Do(() => (SocialAccountData.UserName, StateManager.I.ShowingPopups.Count)));
            AddProgress(device, levels: 1, coins: 100);
            // Each start tries the linked account again.
            device.Restart();
            device.MoveTo(host);
        }
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
        {
            Assert.Equal((account, 31, coins + 200), (device.Account, device.Level, GetCoins(device)));
            Assert.Equal(("Anna", true, 0), device.Do(() =>
                (SocialAccountData.UserName, SocialAccountData.HasGuild, StateManager.I.ShowingPopups.Count)));
        }
    }

    /// <summary>Returns the fields of the account that contain the last copy of the garden.</summary>
    Fields ReadCopy()
    {
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        var user = phone.Do(() => UserManager.I.CurrentUser!);
        return new() { ["gameData"] = user["gameData"], ["gameVersion"] = user["gameVersion"] };
    }

    void RestoreCopy(Fields copy) =>
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = Marker.Delete }, _ => UserManager.I.UpdateProfile(copy)), 1);

    /// <summary>Devices remember only their last copies, so the one in the backup can be unknown to them.</summary>
    [Fact]
    public void Spent_coins_do_not_return_after_the_server_was_restored_from_an_older_backup()
    {
        SyncBoth();
        var (backup, coins) = (ReadCopy(), GetCoins(phone));
        for (var i = 0; i < 15; i++)
        {
            AddProgress(phone, levels: 1, coins: -10);
            phone.VisitHome();
        }
        RestoreCopy(backup);
        SyncBoth();
        foreach (var device in new[] { phone, laptop }) Assert.Equal((45, coins - 150), (device.Level, GetCoins(device)));
    }

    /// <summary>Only the laptop still has what was earned since the backup. The restored phone numbers its new copies like the ones before. Of the
    /// coins earned under the same numbers, the higher sum counts.</summary>
    /// <param name="newLevels">Levels won on the laptop that it has not sent yet.</param>
    [Theory]
    [InlineData(500, 0)]
    [InlineData(0, 2)]
    public void Levels_on_another_device_remain_after_game_and_server_were_restored_from_a_backup(int lostCoins, int newLevels)
    {
        SyncBoth();
        var (coins, copy, restoreFile) = (GetCoins(phone), ReadCopy(), phone.BackUp());
        AddProgress(phone, levels: 10, lostCoins);
        phone.VisitHome();
        laptop.VisitHome();
        AddProgress(laptop, newLevels);
        RestoreCopy(copy);
        phone.Restart(restoreFile);
        for (var i = 0; i < 4; i++)
        {
            AddProgress(phone, levels: 1, coins: 10);
            phone.VisitHome();
        }
        Assert.Equal((34, coins + 40), (phone.Level, GetCoins(phone)));
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
            Assert.Equal((40 + newLevels, coins + Math.Max(lostCoins, 40)), (device.Level, GetCoins(device)));
    }

    /// <summary>The first device that comes home after that has never seen the last copy that the other two have in common.</summary>
    [Fact]
    public void Coins_of_three_devices_are_added_up_after_the_server_has_run_with_an_older_backup()
    {
        using var tablet = new TestDevice(host, 1);
        tablet.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        tablet.ConfirmPopups(phone.CreateCode());
        void Play(TestDevice device, int coins)
        {
            AddProgress(device, levels: 1, coins);
            device.VisitHome();
        }
        void SyncAll()
        {
            SyncBoth();
            tablet.VisitHome();
            SyncBoth();
        }
        SyncAll();
        var (coins, backup) = (GetCoins(phone), ReadCopy());
        Play(phone, 10);
        tablet.VisitHome();
        var current = ReadCopy();
        RestoreCopy(backup);
        Play(phone, 1000);
        Play(laptop, -200);
        RestoreCopy(current);
        Play(tablet, 900);
        laptop.VisitHome();
        SyncAll();
        foreach (var device in new[] { phone, laptop, tablet }) Assert.Equal(coins + 1710, GetCoins(device));
    }

    /// <summary>Returns an empty database of the cloud with this id.</summary>
    static SqliteDatabase CreateDatabase(string path, string cloudId)
    {
        var database = new SqliteDatabase(path);
        using var store = new Store(database, TimeProvider.System);
        store.Begin();
        store.Write(new(Collections.HostState, "cloud"), new() { ["id"] = cloudId });
        store.Commit();
        return database;
    }

    /// <summary>The player would lose what they have done on one of the devices since then if they had to choose.</summary>
    [Fact]
    public void Devices_linked_again_on_a_new_server_keep_the_progress_of_both()
    {
        using var newHost = new CloudHost(new SqliteDatabase());
        SyncBoth();
        var coins = GetCoins(phone);
        foreach (var device in new[] { phone, laptop }) device.MoveTo(newHost);
        AddProgress(phone, levels: 1, coins: 100);
        AddProgress(laptop, levels: 5, coins: 10);
        laptop.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        laptop.ConfirmPopups(phone.CreateCode());
        SyncBoth();
        foreach (var device in new[] { phone, laptop })
            Assert.Equal((phone.Account, 35, coins + 110), (device.Account, device.Level, GetCoins(device)));
    }

    /// <summary>Merging would apply the new garden's lower level to both.</summary>
    /// <param name="isFirstDevice">Whether the first device has begun a new garden.</param>
    [Theory]
    [InlineData(true, 5)]
    [InlineData(false, 40)]
    public void Player_chooses_between_an_old_garden_and_one_begun_after_the_account_was_deleted(bool isFirstDevice, int newLevel)
    {
        SyncBoth();
        var newGarden = isFirstDevice ? phone : laptop;
        newGarden.DeleteAccount();
        newGarden.Do(() => GameData.SetLevel(newLevel));
        newGarden.CreateCode();
        (isFirstDevice ? laptop : phone).Restart();
        laptop.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        bool IsAsked() => laptop.Do(() => StateManager.I.ShowingPopups.OfType<SocialPopUpSwitchAccount>().Any());
        laptop.ConfirmPopups(phone.CreateCode(), IsAsked);
        Assert.True(IsAsked());
    }

    /// <summary>The tablet still has the old garden, which was on both devices that now have the new one.</summary>
    [Fact]
    public void Player_is_asked_before_an_old_garden_is_merged_with_a_new_one_on_the_same_devices()
    {
        using var tablet = new TestDevice(host, 1);
        void Link(TestDevice device, Func<bool>? isDone = null)
        {
            device.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
            device.ConfirmPopups(phone.CreateCode(), isDone);
        }
        Link(tablet);
        tablet.VisitHome();
        SyncBoth();
        tablet.VisitHome();
        phone.DeleteAccount();
        phone.Do(() => GameData.SetLevel(40));
        foreach (var device in new[] { laptop, tablet }) device.Restart();
        Link(laptop);
        SyncBoth();
        Assert.Equal((phone.Account, 40), (laptop.Account, laptop.Level));
        bool IsAsked() => tablet.Do(() => StateManager.I.ShowingPopups.OfType<SocialPopUpSwitchAccount>().Any());
        Link(tablet, IsAsked);
        Assert.True(IsAsked());
    }

    [Fact]
    public void Failed_change_of_the_account_loses_no_progress()
    {
        var coins = GetCoins(phone);
        AddProgress(phone, levels: 1, coins: 40);
        phone.Do(() => GardenChoice.Set("another", keepsLocal: false));
        phone.Restart();
        phone.VisitHome();
        Assert.Equal((31, coins + 40), (phone.Level, GetCoins(phone)));
    }

    [Fact]
    public void Chosen_garden_is_remembered_if_the_game_closes_during_a_change_of_the_account()
    {
        phone.VisitHome();
        phone.Do(() => GardenChoice.Set("another", keepsLocal: false));
        phone.Close();
        phone.Restart(isOffline: true);
        Assert.Equal("another", phone.Do(() => new StoredPerCloud<string>("cloudEntered", "").Value));
    }

    /// <summary>An earlier version of the game stored a hash of the last copy that it shared with the cloud, not the values.</summary>
    [Fact]
    public void Coins_spent_on_another_device_do_not_return_after_an_update()
    {
        SyncBoth();
        laptop.Do(() =>
        {
            foreach (var key in DeviceGarden.Snapshot.Values.Keys.Where(key => key.StartsWith("copies ")))
                new Stored<string>(key, "", StorageScope.Account).Delete();
            new Stored<string>("cloudCopies", "", StorageScope.Device).Delete();
            Storage.I.SetText("cloudCopy", $$"""{ "Account": "any", "Version": "any", "Print": "{{DeviceGarden.Snapshot.Hash}}", "Level": 30 }""");
        });
        AddProgress(phone, levels: 1, coins: -300);
        phone.VisitHome();
        laptop.Restart();
        SyncBoth();
        Assert.Equal((31, GetCoins(phone)), (laptop.Level, GetCoins(laptop)));
    }

    [Fact]
    public void Value_deleted_on_one_device_is_not_restored_by_the_other()
    {
        phone.Do(() => testValue.Value = 67);
        phone.VisitHome();
        laptop.VisitHome();
        phone.Do(() => testValue.Delete());
        phone.VisitHome();
        laptop.VisitHome();
        Assert.False(laptop.Do(() => testValue.Exists));
    }

    /// <summary>If the mini-game were offered on the other device, too, its prize could be won twice.</summary>
    [Fact]
    public void Mini_game_played_on_one_device_is_not_offered_on_the_other()
    {
        foreach (var device in new[] { phone, laptop })
        {
            device.Do(() => { Game.Current.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = "12|4|50|0" }); });
            Assert.NotNull(device.Do(() => MiniGameOffer.Current));
        }
        phone.Do(MiniGameOffer.OnPlayedOrSkipped);
        phone.VisitHome();
        laptop.VisitHome();
        Assert.Null(laptop.Do(() => MiniGameOffer.Current));
    }

    [Fact]
    public void Showing_a_device_code_does_not_overwrite_progress_from_another_device()
    {
        AddProgress(phone, levels: 5);
        phone.VisitHome();
        laptop.Do(() => UserManager.I.LoadUser(), seconds: 1);
        laptop.CreateCode();
        laptop.VisitHome();
        Assert.Equal((35, 35), (phone.Level, laptop.Level));
    }

    /// <param name="isRestarted">Whether the game was started offline, and has not exchanged any changes since.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Device_code_is_shown_while_changes_of_another_device_wait_for_the_home_screen(bool isRestarted)
    {
        SyncBoth();
        AddProgress(laptop, levels: 1, coins: 100);
        laptop.VisitHome();
        if (isRestarted)
        {
            phone.Restart(isOffline: true);
            phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpNotice()));
            phone.Cloud.IsOffline = false;
            phone.Do(() => { }, seconds: 5);
        }
        else phone.Do(() => UserManager.I.LoadUser());
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        phone.Do(() => { }, seconds: 3);
        Assert.True(phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith("Works once. Time left: 9:5"))));
    }

    /// <summary>One request after the other fails.</summary>
    [Fact]
    public void Device_code_is_only_shown_if_the_account_has_the_garden()
    {
        for (var i = 0; i < 4; i++)
        {
            using var device = new TestDevice(host, 30);
            device.Cloud.RequestsBeforeFailure = i;
            var popUp = device.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
            device.Do(() => { }, seconds: 2);
            var isShown = device.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith("Works once")));
            Assert.True(!isShown || device.Do(() => UserManager.I.CurrentUser!.GetString("gameVersion").Length > 0), $"Request {i} has failed");
        }
    }

    [Fact]
    public void Device_code_is_also_shown_if_the_popup_was_just_closed()
    {
        phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()), seconds: 0.5f);
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        phone.Do(() => { }, seconds: 3);
        Assert.True(phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith("Works once. Time left: 9:5"))));
    }

    [Fact]
    public void Device_code_is_shown_as_expired_even_if_the_window_was_minimized_meanwhile()
    {
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        bool IsShown(string text) => phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith(text)));
        phone.Do(() => { }, seconds: 3);
        Assert.True(IsShown("Works once. Time left: 9:5"));
        phone.Minimize(TimeSpan.FromMinutes(11));
        Assert.True(IsShown("This code has expired"));
    }

    [Theory]
    [InlineData("diamond", "many")]
    [InlineData("diamond", "-5")]
    [InlineData("diamond", "99999999999999999999")]
    [InlineData("level", "99999999999999999999")]
    [InlineData("level", "")]
    public void Damaged_field_in_the_cloud_does_not_reduce_progress(string key, string text)
    {
        AddProgress(phone, levels: 0, coins: 37);
        phone.VisitHome();
        var (level, coins) = (phone.Level, GetCoins(phone));
        laptop.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = new Fields { [key] = text }, ["gameVersion"] = "damaged" }), seconds: 1);
        phone.VisitHome();
        Assert.Equal((level, coins), (phone.Level, GetCoins(phone)));
        AddProgress(phone, levels: 1);
        phone.VisitHome();
        laptop.VisitHome();
        Assert.Equal((level + 1, coins), (laptop.Level, GetCoins(laptop)));
    }

    [Fact]
    public void Progress_made_while_the_connection_fails_is_synchronized_later()
    {
        AddProgress(phone, levels: 5);
        phone.Cloud.RequestsBeforeFailure = 1;
        phone.VisitHome();
        Assert.Equal(35, phone.Level);
        phone.VisitHome();
        laptop.VisitHome();
        Assert.Equal(35, laptop.Level);
    }
}
