using System.Diagnostics;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;

namespace Trillium.Tests;

/// <summary>One player with two devices.</summary>
public sealed class CloudSaveTests : IDisposable
{
    static readonly Stored<int> race = new("raceOfTests", 0, Fate.Account);

    static readonly Fields roses = new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" };

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice phone, desk;

    public CloudSaveTests()
    {
        phone = new(host, 30);
        desk = new(host, 3);
        desk.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
        desk.AnswerAll(phone.ShowCode());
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
    public void Played_in_turn_nothing_is_lost()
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

    /// <summary>Nothing is settled meanwhile.</summary>
    static void WithoutLine(TestDevice device, Action play)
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

    void Meet()
    {
        for (var i = 0; i < 3; i++)
        {
            phone.VisitHome();
            desk.VisitHome();
        }
    }

    [Fact]
    public void Played_at_once_the_higher_level_stays_and_each_coin_counts_once()
    {
        var coins = Coins(phone);
        Play(phone, levels: 1, coins: 500);
        Play(desk, levels: 9, coins: -30);
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((39, coins + 470), (device.Level, Coins(device)));
    }

    [Fact]
    public void What_another_device_has_written_a_moment_before_is_not_overwritten()
    {
        var coins = Coins(phone);
        WithoutLine(phone, () => Play(phone, levels: 5));
        WithoutLine(desk, () => Play(desk, levels: 0, coins: 40));
        // Each game has a thread of its own.
        phone.Cloud.Forestalled = () => Task.Run(desk.VisitHome).Wait();
        phone.VisitHome();
        Assert.Null(phone.Cloud.Forestalled);
        desk.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.Equal($"{coins + 40}", desk.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((35, coins + 40), (device.Level, Coins(device)));
    }

    /// <param name="isCut">The cloud is reached only at the start after.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_garden_that_is_damaged_here_comes_back_from_the_cloud(bool onTheSecond, bool isCut)
    {
        Play(phone, levels: 5);
        Meet();
        var device = onTheSecond ? desk : phone;
        device.Damage(isCut);
        if (isCut) device.Restart();
        device.VisitHome();
        Assert.Equal((35, !isCut), (device.Level, device.Do(() => Storage.I.LostPath is not null)));
    }

    [Fact]
    public void Who_has_spent_the_same_coins_twice_is_told()
    {
        foreach (var device in new[] { phone, desk }) WithoutLine(device, () => Play(device, levels: 1, coins: -Coins(device)));
        phone.VisitHome();
        desk.VisitHome();
        desk.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 0.5f);
        Assert.Equal((0, true), (Coins(desk), desk.Do(() => Overlay.I.FindAll<Hint>().Any())));
    }

    /// <summary>The game itself has offered it on both.</summary>
    [Fact]
    public void Who_has_opened_the_same_chest_twice_is_not_told_to_have_spent_too_much()
    {
        phone.Do(() => GameData.SetStarChestProgress(10));
        Meet();
        foreach (var device in new[] { phone, desk }) device.Do(() => GameData.SetStarChestProgress(0));
        phone.VisitHome();
        desk.VisitHome();
        desk.Do(() => { Game.Current.Scope.Run(CloudSave.I.Sync()); }, seconds: 0.5f);
        Assert.Equal((0, false), desk.Do(() => (GameData.StarChestStars, Overlay.I.FindAll<Hint>().Any())));
    }

    [Fact]
    public void What_is_gained_in_the_last_moment_before_the_window_closes_is_on_the_other_device()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => Stock.Coins.Change(50, "day"), seconds: 0);
        phone.Close();
        desk.VisitHome();
        Assert.Equal(coins + 50, Coins(desk));
    }

    [Fact]
    public void A_closed_window_does_not_wait_for_a_cloud_that_does_not_answer()
    {
        phone.VisitHome();
        phone.Cloud.IsSilent = true;
        phone.Do(() => Stock.Coins.Change(50, "day"));
        var coins = Coins(phone);
        var time = Stopwatch.StartNew();
        phone.Close(patience: 0.1);
        Assert.InRange(time.Elapsed.TotalSeconds, 0.1, 30);
        phone.Restart();
        desk.VisitHome();
        phone.VisitHome();
        desk.VisitHome();
        foreach (var device in new[] { phone, desk }) Assert.Equal(coins, Coins(device));
    }

    [Fact]
    public void A_garden_is_safe_once_another_device_has_it()
    {
        using var third = new TestDevice(host, 90);
        var code = third.ShowCode();
        Assert.False(third.Do(() => CloudSave.IsSafe));
        phone.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
        phone.AnswerAll(code);
        phone.VisitHome();
        third.Do(() => UserManager.I.LoadUser(), seconds: 1);
        Assert.True(third.Do(() => CloudSave.IsSafe));
    }

    [Fact]
    public void What_another_device_has_played_comes_with_the_next_visit_and_never_in_the_midst_of_one()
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
    public void Whoever_closes_the_window_before_they_have_seen_what_another_device_has_played_finds_all_of_it_there()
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
    public void What_is_gained_while_a_copy_is_on_its_way_follows_at_once()
    {
        phone.VisitHome();
        var coins = Coins(phone);
        phone.Do(() => Stock.Coins.Change(5, "day"), seconds: 0.02f);
        phone.Do(() => Stock.Coins.Change(7, "day"), seconds: 1);
        Assert.Equal($"{coins + 12}", phone.Do(() => UserManager.I.CurrentUser!.GetFields("gameData")!.GetString("diamond")));
    }

    /// <summary>Nobody can tell yet whether they are spent.</summary>
    [Fact]
    public void What_a_team_costs_that_was_founded_in_a_cut_is_not_lost_when_another_device_has_played()
    {
        var coins = Coins(phone);
        Play(desk, levels: 5);
        desk.VisitHome();
        WithoutLine(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        phone.Do(() => UserManager.I.LoadUser(), seconds: 1);
        phone.VisitHome();
        phone.Do(() => SocialGuildManager.I.LoadGuildInfo(), seconds: 1);
        Assert.Equal((35, coins), (phone.Level, Coins(phone)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gift_of_the_team_that_was_claimed_in_a_cut_is_paid_once(bool hasArrived)
    {
        using var mate = new TestDevice(host, 30);
        mate.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3);
        Meet();
        var (team, coins) = (phone.Do(() => SocialAccountData.GuildId), Coins(phone));
        mate.Do(() => GuildManager.I.GetInfo(team, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        // The line is cut at the first, and the other device takes both.
        foreach (var gift in new[] { TeamGift.Coins, TeamGift.Hearts })
        {
            phone.Do(() => TeamChat.I.Ask(gift), seconds: 1);
            mate.Do(() => { }, seconds: 1);
            mate.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Last(line => line.Kind == ChatKind.Ask)), seconds: 1);
        }

        foreach (var device in new[] { phone, desk }) device.Do(() => { }, seconds: 1);
        (phone.Cloud.Left, phone.Cloud.LosesAnswer) = (0, hasArrived);
        foreach (var device in new[] { phone, desk })
            device.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);
        desk.VisitHome();
        phone.Restart();
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal(coins + 20, Coins(device));
    }

    [Fact]
    public void Who_founds_a_team_on_two_devices_at_once_has_one_and_pays_for_one()
    {
        phone.Do(() => Stock.Coins.Set(3000));
        Meet();
        foreach (var device in new[] { phone, desk })
            device.Do(() => SocialGuildManager.I.CreateGuild(roses), 0);
        foreach (var device in new[] { phone, desk }) device.Do(() => { }, seconds: 5);
        foreach (var device in new[] { phone, desk }) device.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal(2000, Coins(device));
    }

    /// <summary>Whether those of the first are spent is not known before the line is back.</summary>
    [Fact]
    public void Who_founds_a_team_in_a_cut_and_another_elsewhere_has_not_spent_too_much()
    {
        phone.Do(() => Stock.Coins.Set(1500));
        Meet();
        WithoutLine(phone, () => phone.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 3));
        phone.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        desk.Do(() => SocialGuildManager.I.CreateGuild(roses), seconds: 5);
        desk.VisitHome();
        phone.Do(() => { }, seconds: 5);
        phone.VisitHome();
        var isTold = phone.Do(() => Overlay.I.FindAll<Hint>().Any());
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((500, false), (Coins(device), isTold));
    }

    [Fact]
    public void Where_an_answer_is_lost_nothing_that_follows_is_taken_for_played_elsewhere()
    {
        foreach (var device in new[] { phone, desk })
            device.Do(() => TimeServerManager.I.TestOffset = new DateTime(2026, 12, 20) - TimeServerManager.I.CurrentDateTime.Date);
        (phone.Cloud.LosesAnswer, phone.Cloud.Left) = (true, 1);
        Play(phone, levels: 0, coins: 5);
        phone.Do(() => { }, seconds: 1);
        phone.Cloud.LosesAnswer = false;
        var coins = Coins(phone);
        WithoutLine(phone, () => WinFeast(phone, 6));
        desk.VisitHome();
        WinFeast(desk, 2);
        desk.VisitHome();
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((6, coins + 110), (FeastGames(device), Coins(device)));
    }

    [Fact]
    public void Whoever_has_brought_a_garden_and_never_heard_that_it_arrived_undoes_nothing_of_others()
    {
        var account = phone.Account;
        phone.Do(() => CloudSave.Choose(account, bringsThis: true));
        Play(phone, levels: 1);
        (phone.Cloud.LosesAnswer, phone.Cloud.Left) = (true, 1);
        phone.VisitHome();
        desk.VisitHome();
        Play(desk, levels: 4);
        desk.VisitHome();
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal(35, device.Level);
    }

    [Fact]
    public void Pieces_of_a_picture_that_were_found_on_two_devices_are_all_there()
    {
        var found = new Stored<string>("CollectionTheme", "", Fate.Pieces);
        Meet();
        foreach (var (device, pieces) in new[] { (phone, "1,1"), (desk, "1,6") }) device.Do(() => found.Value = pieces);
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal("1,7", device.Do(() => found.Value));
    }

    [Fact]
    public void A_piggy_bank_is_paid_once()
    {
        phone.Do(() => PiggyBankController.IncreaseProgress(4000));
        Meet();
        var coins = Coins(phone);
        Play(desk, levels: 1);
        desk.Do(() => PiggyBankController.IncreaseProgress(50));
        phone.Do(() =>
        {
            Stock.Coins.Change(PiggyBankController.GetPiggybankProgress(), "piggy");
            PiggyBankController.OnBought();
        });
        Meet();
        foreach (var device in new[] { phone, desk })
            Assert.Equal((coins + 4000, 50), (Coins(device), device.Do(PiggyBankController.GetPiggybankProgress)));
    }

    /// <summary>Where its level is higher, it puts its own garden in the place of the cloud's, whatever that has.</summary>
    [Fact]
    public void A_device_that_still_runs_the_version_before_destroys_nothing()
    {
        phone.VisitHome();
        var old = phone.Do(() => CloudSave.Here.Values);
        var coins = Coins(phone);
        for (var i = 0; i < 3; i++)
        {
            Play(phone, levels: 1, coins: 100);
            phone.VisitHome();
        }
        (old["level"], old["diamond"]) = ("40", $"{coins - 30}");
        var copy = new Fields();
        foreach (var (key, _) in phone.Do(() => CloudSave.Here.Values)) copy[key] = Marker.Delete;
        foreach (var (key, text) in old) copy[key] = text;
        phone.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = copy, ["gameVersion"] = $"{Guid.NewGuid():N}{new Garden(old).Print}" }),
            seconds: 1);
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((40, coins + 270), (device.Level, Coins(device)));
    }

    /// <summary>Else the garden that was deleted with it comes in the place of the one that is found next, or what every newcomer has is
    /// added.</summary>
    [Fact]
    public void Whoever_deletes_a_second_account_and_comes_back_to_the_first_finds_its_garden()
    {
        Play(phone, levels: 0, coins: -600);
        Meet();
        var (account, coins) = (phone.Account, Coins(phone));
        foreach (var person in new[] { "Ada", "Ben" })
        {
            phone.Person = person;
            phone.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Facebook)); });
            phone.AnswerAll("");
        }
        Assert.NotEqual(account, phone.Account);
        phone.DeleteAccount();
        Assert.Equal(account, phone.Account);
        Meet();
        foreach (var device in new[] { phone, desk }) Assert.Equal((30, coins), (device.Level, Coins(device)));
    }

    [Fact]
    public void Whoever_brings_a_younger_garden_into_the_account_has_it_on_all_devices()
    {
        Meet();
        using var third = new TestDevice(host, 7);
        third.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
        third.AnswerAll(phone.ShowCode(), () => third.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        third.Do(() => StateManager.I.ShowingPopups.Last().FindAll<Cell>().First().Click());
        third.AnswerAll("");
        third.VisitHome();
        third.VisitHome();
        Meet();
        foreach (var device in new[] { phone, desk, third }) Assert.Equal((phone.Account, 7), (device.Account, device.Level));
    }

    [Fact]
    public void Whoever_chose_another_account_and_never_got_there_keeps_what_they_play()
    {
        var coins = Coins(phone);
        Play(phone, levels: 1, coins: 40);
        phone.Do(() => CloudSave.Choose("another", bringsThis: false));
        phone.Restart();
        phone.VisitHome();
        Assert.Equal((31, coins + 40), (phone.Level, Coins(phone)));
    }

    [Fact]
    public void Whoever_closes_the_window_on_the_way_to_another_account_need_not_choose_again_which_garden_it_has()
    {
        phone.VisitHome();
        phone.Do(() => CloudSave.Choose("another", bringsThis: false));
        phone.Close();
        Assert.Equal("another", phone.Do(() => new Stored<string>("cloudEntered", "", Fate.Device).Value));
    }

    /// <summary>The version before knew only the names of the copies that it had in common with the cloud.</summary>
    [Fact]
    public void What_was_spent_on_another_device_does_not_come_back_with_an_update()
    {
        Meet();
        desk.Do(() =>
        {
            foreach (var key in CloudSave.Here.Values.Keys.Where(key => key.StartsWith("copies ")))
                new Stored<string>(key, "", Fate.Account).Delete();
            new Stored<string>("cloudCopies", "", Fate.Device).Delete();
            Storage.I.Poke("cloudCopy", $$"""{ "Account": "any", "Version": "any", "Print": "{{CloudSave.Here.Print}}", "Level": 30 }""");
        });
        Play(phone, levels: 1, coins: -300);
        phone.VisitHome();
        desk.Restart();
        Meet();
        Assert.Equal((31, Coins(phone)), (desk.Level, Coins(desk)));
    }

    [Fact]
    public void What_is_over_on_one_device_does_not_come_back_from_the_other()
    {
        phone.Do(() => race.Value = 67);
        phone.VisitHome();
        desk.VisitHome();
        phone.Do(() => race.Delete());
        phone.VisitHome();
        desk.VisitHome();
        Assert.False(desk.Do(() => race.Exists));
    }

    /// <summary>Else its prize is paid once on each device.</summary>
    [Fact]
    public void A_butterfly_that_was_followed_on_one_device_waits_on_no_other()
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
    public void A_code_that_is_shown_overwrites_nothing_of_another_device()
    {
        Play(phone, levels: 5);
        phone.VisitHome();
        desk.Do(() => UserManager.I.LoadUser(), seconds: 1);
        desk.ShowCode();
        desk.VisitHome();
        Assert.Equal((35, 35), (phone.Level, desk.Level));
    }

    [Fact]
    public void A_code_that_has_had_its_time_says_so_also_when_the_window_was_minimised_meanwhile()
    {
        var popUp = phone.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()));
        bool Says(string text) => phone.Do(() => popUp.FindAll<Label>().Any(label => label.Text.StartsWith(text)));
        phone.Do(() => { }, seconds: 3);
        Assert.True(Says("Good once, for 9:5"));
        phone.Rest(TimeSpan.FromMinutes(11));
        Assert.True(Says("This code has had its time"));
    }

    [Theory]
    [InlineData("diamond", "many")]
    [InlineData("diamond", "-5")]
    [InlineData("diamond", "99999999999999999999")]
    [InlineData("level", "99999999999999999999")]
    [InlineData("level", "")]
    public void A_damaged_field_lowers_nothing(string key, string text)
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
    public void While_the_line_is_cut_one_plays_on_and_it_is_made_up_for_later()
    {
        Play(phone, levels: 5);
        phone.Cloud.Left = 1;
        phone.VisitHome();
        Assert.Equal(35, phone.Level);
        phone.VisitHome();
        desk.VisitHome();
        Assert.Equal(35, desk.Level);
    }
}
