using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Shop;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;

namespace Trillium.Tests;

/// <summary>One player with two devices.</summary>
public sealed class CloudSaveTests : IDisposable
{
    static readonly Stored<int> race = new("raceOfTests", 0, StorageScope.Account);

    static readonly Fields roses = new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" };

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice phone, desk;

    public CloudSaveTests()
    {
        phone = new(host, 30);
        desk = new(host, 3);
        desk.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        desk.ConfirmPopups(phone.CreateCode());
        desk.VisitHome();
    }

    public void Dispose()
    {
        phone.Dispose();
        desk.Dispose();
        host.Dispose();
    }

    static int Coins(TestDevice device) => device.Do(() => Stock.Coins.Count);

    static void Play(TestDevice device, int levels, int coins = 0) => device.Do(() =>
    {
        GameData.SetLevel(GameData.GetCurrentLevel() + levels);
        Stock.Coins.Change(coins, "level");
    });

    [Fact]
    public void Playing_on_two_devices_in_turn_loses_nothing()
    {
        var (level, coins) = (30, Coins(phone));
        foreach (var device in new[] { phone, desk, desk, phone, desk })
        {
            device.VisitHome();
            Assert.Equal((level, coins), (device.Level, Coins(device)));
            Play(device, levels: 2, coins: -15);
            (level, coins) = (level + 2, coins - 15);
            device.VisitHome();
        }
    }

    static void WhileOffline(TestDevice device, Action play)
    {
        device.Cloud.IsOffline = true;
        play();
        device.Cloud.IsOffline = false;
    }

    static int FeastGames(TestDevice device) =>
        device.Do(() => SpecialWeekManager.GetUserData(SpecialWeekManager.I.MasterData!).CurrentProgressLevel);

    static void WinFeast(TestDevice device, int games) => device.Do(() =>
    {
        for (var i = 0; i < games; i++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
    });

    void SyncBoth()
    {
        for (var i = 0; i < 3; i++)
        {
            phone.VisitHome();
            desk.VisitHome();
        }
    }

    [Fact]
    public void Playing_on_two_devices_at_once_keeps_the_higher_level_and_all_changes_of_coins()
    {
        var coins = Coins(phone);
        Play(phone, levels: 1, coins: 500);
        Play(desk, levels: 9, coins: -30);
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((39, coins + 470), (device.Level, Coins(device)));
    }

    [Fact]
    public void Concurrent_save_by_another_device_is_not_overwritten()
    {
        var coins = Coins(phone);
        WhileOffline(phone, () => Play(phone, levels: 5));
        WhileOffline(desk, () => Play(desk, levels: 0, coins: 40));
        // Each game needs its own thread.
        phone.Cloud.BeforeTransaction = () => Task.Run(desk.VisitHome).Wait();
        phone.VisitHome();
        Assert.Null(phone.Cloud.BeforeTransaction);
        desk.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.Equal($"{coins + 40}", desk.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((35, coins + 40), (device.Level, Coins(device)));
    }

    /// <param name="isOffline">Whether the cloud is unreachable until the next start.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Damaged_garden_is_restored_from_the_cloud(bool isSecondDevice, bool isOffline)
    {
        Play(phone, levels: 5);
        SyncBoth();
        var device = isSecondDevice ? desk : phone;
        device.RestartDamaged(isOffline);
        if (isOffline) device.Restart();
        device.VisitHome();
        Assert.Equal((35, !isOffline), (device.Level, device.Do(() => Storage.I.LostDataPath is not null)));
    }

    [Fact]
    public void Player_who_has_spent_the_same_coins_on_two_devices_is_notified()
    {
        foreach (var device in new[] { phone, desk }) WhileOffline(device, () => Play(device, levels: 1, coins: -Coins(device)));
        phone.VisitHome();
        desk.VisitHome();
        desk.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 0.5f);
        Assert.Equal((0, true), (Coins(desk), desk.Do(() => Overlay.I.FindAll<Toast>().Any())));
    }

    /// <summary>The game itself has offered the chest on both devices.</summary>
    [Fact]
    public void Opening_the_same_chest_on_two_devices_shows_no_notification()
    {
        phone.Do(() => GameData.SetStarChestProgress(10));
        SyncBoth();
        foreach (var device in new[] { phone, desk }) device.Do(() => GameData.SetStarChestProgress(0));
        phone.VisitHome();
        desk.VisitHome();
        desk.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 0.5f);
        Assert.Equal((0, false), desk.Do(() => (GameData.StarChestStars, Overlay.I.FindAll<Toast>().Any())));
    }

    [Fact]
    public void Coins_earned_just_before_the_game_closes_reach_the_other_device()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        phone.Close();
        desk.VisitHome();
        Assert.Equal(coins + 50, Coins(desk));
    }

    /// <param name="isSignedIn">Whether the player's document was not read again since the connection was lost.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Coins_earned_while_the_connection_was_lost_reach_the_other_device_when_the_game_closes(bool isSignedIn)
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Cloud.IsConnectionLost = true;
        phone.Do(() => Stock.Coins.Change(50, "day"));
        if (!isSignedIn) phone.Do(() => UserManager.I.LoadUser());
        phone.Close();
        desk.VisitHome();
        Assert.Equal(coins + 50, Coins(desk));
    }

    /// <summary>The phone knows the desk's first change, but merges it only when it closes. Then the desk is faster once more.</summary>
    [Fact]
    public void Closing_the_game_on_two_devices_at_once_saves_the_progress_of_both()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        Play(desk, levels: 1, coins: 100);
        desk.VisitHome();
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Play(desk, levels: 1, coins: 1000);
        phone.Cloud.BeforeTransaction = () => Task.Run(desk.VisitHome).Wait();
        phone.Close();
        Assert.Null(phone.Cloud.BeforeTransaction);
        desk.VisitHome();
        Assert.Equal((32, coins + 1150), (desk.Level, Coins(desk)));
        phone.Restart();
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((32, coins + 1150), (device.Level, Coins(device)));
    }

    /// <summary>Opens a popup with a gift of 50 coins.</summary>
    static PopUp CreateGift(bool isDaily) => isDaily
        ? new StateDailyReward(new([.. Enumerable.Repeat(new DailyRewardDay([new(["C,50"], HasReward: false)]), DailyRewardConfig.TotalDay)]))
        : new StateEventOffer(EventOffer.Parse("12/31/2099 18:00:00,winter")!);

    [Theory]
    [InlineData(true, "Claim")]
    [InlineData(false, "FREE")]
    public void Gift_offered_on_two_devices_at_once_is_paid_once(bool isDaily, string button)
    {
        TestDevice[] both = [phone, desk];
        SyncBoth();
        var coins = Coins(phone);
        foreach (var device in both) device.Do(() => StateManager.I.Open(CreateGift(isDaily)), seconds: 2);
        // Both popups stay open.
        foreach (var device in both) device.Press(button, seconds: 1);
        Assert.Equal(coins + 50, Coins(phone));
        foreach (var device in both) device.Do(StateManager.I.ExitPopUpAll, seconds: 1);
        SyncBoth();
        foreach (var device in both) Assert.Equal(coins + 50, Coins(device));
    }

    [Fact]
    public void Gift_waits_only_briefly_for_an_unresponsive_cloud()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => StateManager.I.Open(CreateGift(isDaily: true)), seconds: 2);
        phone.Cloud.IsSilent = true;
        phone.Press("Claim", seconds: 0.7f);
        Assert.Equal(coins + 50, Coins(phone));
    }

    [Fact]
    public void Lesson_completed_on_one_device_is_not_repeated_on_the_other()
    {
        phone.Do(() => TutorialController.IsHiddenLessonCompleted.Value = true);
        desk.Do(() => TutorialController.IsGuestLessonCompleted.Value = true);
        SyncBoth();
        foreach (var device in new[] { phone, desk })
        {
            Assert.Equal((true, true), device.Do(() =>
                (TutorialController.IsHiddenLessonCompleted.Value, TutorialController.IsGuestLessonCompleted.Value)));
        }
    }

    [Fact]
    public void Closing_the_game_waits_only_briefly_for_an_unresponsive_cloud()
    {
        phone.VisitHome();
        phone.Cloud.IsSilent = true;
        phone.Do(() => Stock.Coins.Change(50, "day"));
        var coins = Coins(phone);
        var time = Stopwatch.StartNew();
        phone.Close(timeout: 0.1);
        Assert.InRange(time.Elapsed.TotalSeconds, 0.1, 30);
        phone.Restart();
        desk.VisitHome();
        phone.VisitHome();
        desk.VisitHome();
        foreach (var device in new[] { phone, desk }) Assert.Equal(coins, Coins(device));
    }

    [Fact]
    public void Garden_is_safe_once_another_device_has_it()
    {
        using var third = new TestDevice(host, 90);
        var code = third.CreateCode();
        Assert.False(third.Do(() => CloudSave.IsRecoverable));
        phone.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        phone.ConfirmPopups(code);
        phone.VisitHome();
        third.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.True(third.Do(() => CloudSave.IsRecoverable));
    }

    [Fact]
    public void Progress_from_another_device_appears_only_when_the_home_screen_is_entered()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        Play(desk, levels: 5, coins: 100);
        desk.VisitHome();
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 3);
        Assert.Equal((30, coins + 50), (phone.Level, Coins(phone)));
        phone.VisitHome();
        Assert.Equal((35, coins + 150), (phone.Level, Coins(phone)));
    }

    [Fact]
    public void Closing_the_game_before_progress_from_another_device_appears_loses_nothing()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        Play(desk, levels: 5, coins: 100);
        desk.VisitHome();
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        phone.Close();
        desk.VisitHome();
        Assert.Equal((35, coins + 150), (desk.Level, Coins(desk)));
        phone.Restart();
        Assert.Equal((35, coins + 150), (phone.Level, Coins(phone)));
    }

    [Fact]
    public void Coins_earned_during_an_upload_are_uploaded_right_after_it()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => Stock.Coins.Change(5, "day"), seconds: 0.02f);
        phone.Do(() => Stock.Coins.Change(7, "day"), seconds: 1);
        Assert.Equal($"{coins + 12}", phone.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
    }

    /// <summary>Until the cloud answers, it is unknown whether the coins are spent.</summary>
    [Fact]
    public void Price_of_a_team_that_could_not_be_founded_offline_is_not_lost()
    {
        var coins = Coins(phone);
        Play(desk, levels: 5);
        desk.VisitHome();
        WhileOffline(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        phone.VisitHome();
        phone.Do(() => OwnTeam.I.Reload(), seconds: 1);
        Assert.Equal((35, coins), (phone.Level, Coins(phone)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Team_gift_claimed_while_the_connection_fails_is_paid_once(bool hasArrived)
    {
        using var teammate = new TestDevice(host, 30);
        teammate.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3);
        SyncBoth();
        var (team, coins) = (phone.Do(() => SocialAccountData.GuildId), Coins(phone));
        teammate.Do(() => GuildManager.I.GetInfo(team, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        // The connection fails at the first gift, and the other device claims both.
        foreach (var gift in new[] { TeamGift.Coins, TeamGift.Hearts })
        {
            phone.Do(() => TeamChat.I.RequestGift(gift), seconds: 1);
            teammate.Do(() => { }, seconds: 1);
            teammate.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Last(line => line.Kind == ChatKind.GiftRequest)), seconds: 1);
        }

        foreach (var device in new[] { phone, desk }) device.Do(() => { }, seconds: 1);
        (phone.Cloud.RequestsBeforeFailure, phone.Cloud.LosesAnswer) = (0, hasArrived);
        foreach (var device in new[] { phone, desk })
            device.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);
        desk.VisitHome();
        phone.Restart();
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal(coins + 20, Coins(device));
    }

    [Fact]
    public void Team_founded_on_two_devices_at_once_is_created_and_paid_once()
    {
        phone.Do(() => Stock.Coins.Set(3000));
        SyncBoth();
        foreach (var device in new[] { phone, desk })
            device.Do(() => SocialGuildManager.I.CreateGuild(roses), 0);
        foreach (var device in new[] { phone, desk }) device.Do(() => { }, seconds: 5);
        foreach (var device in new[] { phone, desk }) device.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal(2000, Coins(device));
    }

    /// <summary>Whether the coins for the first team are spent is unknown until the connection is back.</summary>
    [Fact]
    public void Team_founded_offline_and_again_on_another_device_is_paid_once()
    {
        phone.Do(() => Stock.Coins.Set(1500));
        SyncBoth();
        WhileOffline(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        desk.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 5);
        desk.VisitHome();
        phone.Do(() => { }, seconds: 5);
        phone.VisitHome();
        var isNotified = phone.Do(() => Overlay.I.FindAll<Toast>().Any());
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((500, false), (Coins(device), isNotified));
    }

    [Fact]
    public void Changes_after_a_lost_answer_are_not_attributed_to_another_device()
    {
        foreach (var device in new[] { phone, desk })
            device.Do(() => TimeServerManager.I.TestOffset = new DateTime(2026, 12, 20) - TimeServerManager.I.CurrentDateTime.Date);
        (phone.Cloud.LosesAnswer, phone.Cloud.RequestsBeforeFailure) = (true, 1);
        Play(phone, levels: 0, coins: 5);
        phone.Do(() => { }, seconds: 1);
        phone.Cloud.LosesAnswer = false;
        var coins = Coins(phone);
        WhileOffline(phone, () => WinFeast(phone, 6));
        desk.VisitHome();
        WinFeast(desk, 2);
        desk.VisitHome();
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((6, coins + 110), (FeastGames(device), Coins(device)));
    }

    [Fact]
    public void Lost_answer_after_replacing_a_garden_does_not_undo_later_changes()
    {
        var account = phone.Account;
        phone.Do(() => CloudSave.SetChoice(account, keepsLocal: true));
        Play(phone, levels: 1);
        (phone.Cloud.LosesAnswer, phone.Cloud.RequestsBeforeFailure) = (true, 1);
        phone.VisitHome();
        desk.VisitHome();
        Play(desk, levels: 4);
        desk.VisitHome();
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal(35, device.Level);
    }

    [Fact]
    public void Pieces_of_a_picture_found_on_two_devices_are_combined()
    {
        var found = new Stored<string>("CollectionTheme", "", StorageScope.Pieces);
        SyncBoth();
        foreach (var (device, pieces) in new[] { (phone, "1,1"), (desk, "1,6") }) device.Do(() => found.Value = pieces);
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal("1,7", device.Do(() => found.Value));
    }

    [Fact]
    public void Piggy_bank_emptied_on_one_device_is_not_paid_again_on_the_other()
    {
        phone.Do(() => PiggyBankController.IncreaseProgress(4000));
        SyncBoth();
        var coins = Coins(phone);
        Play(desk, levels: 1);
        desk.Do(() => PiggyBankController.IncreaseProgress(50));
        phone.Do(() =>
        {
            Stock.Coins.Change(PiggyBankController.GetPiggybankProgress(), "piggy");
            PiggyBankController.OnBought();
        });
        SyncBoth();
        foreach (var device in new[] { phone, desk })
            Assert.Equal((coins + 4000, 50), (Coins(device), device.Do(PiggyBankController.GetPiggybankProgress)));
    }

    /// <summary>If its level is higher, the previous version replaces the garden in the cloud with its own.</summary>
    [Fact]
    public void Device_with_the_previous_version_destroys_no_progress()
    {
        phone.VisitHome();
        var old = phone.Do(() => CloudSave.LocalGarden.Values);
        var coins = Coins(phone);
        for (var i = 0; i < 3; i++)
        {
            Play(phone, levels: 1, coins: 100);
            phone.VisitHome();
        }
        (old["level"], old["diamond"]) = ("40", $"{coins - 30}");
        var copy = new Fields();
        foreach (var (key, _) in phone.Do(() => CloudSave.LocalGarden.Values)) copy[key] = Marker.Delete;
        foreach (var (key, text) in old) copy[key] = text;
        phone.Do(() =>
            UserManager.I.UpdateProfile(new() { ["gameData"] = copy, ["gameVersion"] = $"{Guid.NewGuid():N}{new GardenSnapshot(old).Hash}" }),
            seconds: 1);
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((40, coins + 270), (device.Level, Coins(device)));
    }

    /// <summary>Otherwise, the deleted garden would replace the one of the next account, or the initial coins of a new player would be added to
    /// it.</summary>
    [Fact]
    public void Deleting_a_second_account_returns_to_the_first_with_its_garden()
    {
        Play(phone, levels: 0, coins: -600);
        SyncBoth();
        var (account, coins) = (phone.Account, Coins(phone));
        foreach (var person in new[] { "Ada", "Ben" })
        {
            phone.Person = person;
            phone.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Facebook)); });
            phone.ConfirmPopups("");
        }
        Assert.NotEqual(account, phone.Account);
        phone.DeleteAccount();
        Assert.Equal(account, phone.Account);
        SyncBoth();
        foreach (var device in new[] { phone, desk }) Assert.Equal((30, coins), (device.Level, Coins(device)));
    }

    [Fact]
    public void Less_advanced_garden_chosen_for_an_account_replaces_it_on_all_devices()
    {
        SyncBoth();
        using var third = new TestDevice(host, 7);
        third.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        third.ConfirmPopups(phone.CreateCode(), () => third.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        third.Do(() => StateManager.I.ShowingPopups.Last().FindAll<Cell>().First().Click());
        third.ConfirmPopups("");
        third.VisitHome();
        third.VisitHome();
        SyncBoth();
        foreach (var device in new[] { phone, desk, third }) Assert.Equal((phone.Account, 7), (device.Account, device.Level));
    }

    [Fact]
    public void Failed_change_of_the_account_loses_no_progress()
    {
        var coins = Coins(phone);
        Play(phone, levels: 1, coins: 40);
        phone.Do(() => CloudSave.SetChoice("another", keepsLocal: false));
        phone.Restart();
        phone.VisitHome();
        Assert.Equal((31, coins + 40), (phone.Level, Coins(phone)));
    }

    [Fact]
    public void Chosen_garden_is_remembered_if_the_game_closes_during_a_change_of_the_account()
    {
        phone.VisitHome();
        phone.Do(() => CloudSave.SetChoice("another", keepsLocal: false));
        phone.Close();
        Assert.Equal("another", phone.Do(() => new Stored<string>("cloudEntered", "", StorageScope.Device).Value));
    }

    /// <summary>The previous version stored only the ids of the copies that it shared with the cloud.</summary>
    [Fact]
    public void Coins_spent_on_another_device_do_not_return_after_an_update()
    {
        SyncBoth();
        desk.Do(() =>
        {
            foreach (var key in CloudSave.LocalGarden.Values.Keys.Where(key => key.StartsWith("copies ")))
                new Stored<string>(key, "", StorageScope.Account).Delete();
            new Stored<string>("cloudCopies", "", StorageScope.Device).Delete();
            Storage.I.SetText("cloudCopy", $$"""{ "Account": "any", "Version": "any", "Print": "{{CloudSave.LocalGarden.Hash}}", "Level": 30 }""");
        });
        Play(phone, levels: 1, coins: -300);
        phone.VisitHome();
        desk.Restart();
        SyncBoth();
        Assert.Equal((31, Coins(phone)), (desk.Level, Coins(desk)));
    }

    [Fact]
    public void Value_deleted_on_one_device_is_not_restored_by_the_other()
    {
        phone.Do(() => race.Value = 67);
        phone.VisitHome();
        desk.VisitHome();
        phone.Do(() => race.Delete());
        phone.VisitHome();
        desk.VisitHome();
        Assert.False(desk.Do(() => race.Exists));
    }

    /// <summary>Otherwise, its prize would be paid on each device.</summary>
    [Fact]
    public void Mini_game_played_on_one_device_is_not_offered_on_the_other()
    {
        foreach (var device in new[] { phone, desk })
        {
            device.Do(() => { Game.Current.Register<IRemoteConfiguration>(new Settings { ["MiniGame"] = "12|4|50|0" }); });
            Assert.NotNull(device.Do(() => MiniGameOffer.Current));
        }
        phone.Do(MiniGameOffer.OnPlayed);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Null(desk.Do(() => MiniGameOffer.Current));
    }

    [Fact]
    public void Showing_a_device_code_does_not_overwrite_progress_from_another_device()
    {
        Play(phone, levels: 5);
        phone.VisitHome();
        desk.Do(() => UserManager.I.LoadUser(), seconds: 1);
        desk.CreateCode();
        desk.VisitHome();
        Assert.Equal((35, 35), (phone.Level, desk.Level));
    }

    [Fact]
    public void Device_code_is_shown_as_expired_even_if_the_window_was_minimized_meanwhile()
    {
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        bool IsShown(string text) => phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith(text)));
        phone.Do(() => { }, seconds: 3);
        Assert.True(IsShown("Works once, for 9:5"));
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
        Play(phone, levels: 0, coins: 37);
        phone.VisitHome();
        var (level, coins) = (phone.Level, Coins(phone));
        desk.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = new Fields { [key] = text }, ["gameVersion"] = "damaged" }), seconds: 1);
        phone.VisitHome();
        Assert.Equal((level, coins), (phone.Level, Coins(phone)));
        Play(phone, levels: 1);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Equal((level + 1, coins), (desk.Level, Coins(desk)));
    }

    [Fact]
    public void Progress_made_while_the_connection_fails_is_synchronized_later()
    {
        Play(phone, levels: 5);
        phone.Cloud.RequestsBeforeFailure = 1;
        phone.VisitHome();
        Assert.Equal(35, phone.Level);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Equal(35, desk.Level);
    }
}
