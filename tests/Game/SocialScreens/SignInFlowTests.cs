using System.Text.RegularExpressions;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Signs devices in to other accounts. Each account has its own progress, called garden.</summary>
public sealed class SignInFlowTests : IDisposable
{
    const int OldDeviceLevel = 60, NewDeviceLevel = 20;

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice oldDevice, newDevice;
    readonly string code;

    public SignInFlowTests()
    {
        oldDevice = new(host, OldDeviceLevel);
        newDevice = new(host, NewDeviceLevel);
        code = oldDevice.CreateCode();
    }

    public void Dispose()
    {
        oldDevice.Dispose();
        newDevice.Dispose();
        host.Dispose();
    }

    void StartCodeSignIn() => newDevice.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });

    [Fact]
    public void Device_code_opens_the_account_once_and_with_its_garden()
    {
        StartCodeSignIn();
        newDevice.ConfirmPopups(code);
        newDevice.VisitHome();
        Assert.Equal((oldDevice.Account, OldDeviceLevel), (newDevice.Account, newDevice.Level));

        using var thirdDevice = new TestDevice(host, NewDeviceLevel);
        thirdDevice.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        thirdDevice.ConfirmPopups(code);
        Assert.NotEqual(oldDevice.Account, thirdDevice.Account);
    }

    [Fact]
    public void Settings_can_switch_off_the_sign_in_with_the_profile()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["SocialServices"] = "false" });
        AutoLogin.Start();
        fresh.Input.Wait(5);
        Assert.Null(LoginManager.CurrentUser);
        var links = StateManager.I.Open(new StateSetting()).FindAll<Cell>().SelectMany(cell => cell.FindAll<Label>()).Select(label => label.Text);
        Assert.Equal(["Ranking", "Awards", "Help", "Privacy"], links.Take(4));
    }

    [Fact]
    public void Pages_closed_by_the_settings_promise_no_level_at_which_they_open()
    {
        using var fresh = new FreshGame();
        var settings = new Settings();
        fresh.Game.Register<IRemoteConfiguration>(settings);
        string[] GetTexts() => [.. new SocialLayer[] { new RankingLayer(), new TeamLayer() }.Select(layer =>
        {
            fresh.Game.Root.Add(new Canvas { Children = [layer] });
            layer.Open();
            fresh.Input.Wait(1);
            return string.Join('\n', layer.FindAll<PlaceholderPanel>().SelectMany(panel => panel.FindAll<Label>()).Select(label => label.Text));
        })];
        Assert.All(GetTexts(), text => Assert.Contains("Opens at level", text));
        settings["SocialServices"] = "false";
        Assert.All(GetTexts(), text => Assert.DoesNotContain("level", text));
    }

    [Fact]
    public void Team_page_shows_its_text_before_it_was_ever_opened_because_it_slides_past()
    {
        using var fresh = new FreshGame();
        var layer = new TeamLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Prefill();
        fresh.Input.Wait(1);
        var placeholder = layer.FindAll<PlaceholderPanel>().Single(panel => panel.IsActive);
        Assert.Equal(1, placeholder.Alpha);
        Assert.Contains(placeholder.FindAll<Label>(), label => label.Text.Length > 0);
    }

    static string GetPopUpText(TestDevice device) =>
        device.Do(() => string.Join('\n', StateManager.I.ShowingPopups[^1].FindAll<Label>().Select(label => label.Text)));

    string GetShownCode() => Regex.Match(GetPopUpText(oldDevice), "[A-Z0-9]{4} [A-Z0-9]{4}").Value;

    [Fact]
    public void Device_that_shows_a_code_learns_that_it_was_used()
    {
        oldDevice.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()); }, seconds: 5);
        Assert.Contains("Works once", GetPopUpText(oldDevice));
        StartCodeSignIn();
        newDevice.ConfirmPopups(GetShownCode());
        oldDevice.Do(() => { }, seconds: 4);
        Assert.Contains("Your other device is linked", GetPopUpText(oldDevice));
        Assert.DoesNotContain("Works once", GetPopUpText(oldDevice));
    }

    /// <param name="seesResult">Whether the first device shows that the code was used before the player closes the popup.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Garden_chosen_on_the_new_device_appears_on_the_one_that_showed_the_code(bool seesResult)
    {
        oldDevice.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode()); }, seconds: 3);
        StartCodeSignIn();
        newDevice.ConfirmPopups(GetShownCode(), () => newDevice.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        newDevice.Do(() => StateManager.I.ShowingPopups[^1].FindAll<Cell>().First().Click());
        newDevice.Press($"Keep level {NewDeviceLevel + 1}", seconds: 3);
        if (seesResult) oldDevice.Do(() => { }, seconds: 4);
        oldDevice.Press("DONE", seconds: 3);
        Assert.Equal(NewDeviceLevel, oldDevice.Level);
    }

    [Fact]
    public void Code_field_gets_the_keyboard_focus_back_after_a_wrong_code()
    {
        newDevice.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpTypeCode()); }, seconds: 1);
        newDevice.Do(() =>
        {
            StateManager.I.ShowingPopups[^1].Find<InputField>()!.EndEdit();
            StateManager.I.ShowingPopups[^1].Find<PushButton>()!.Click();
        }, seconds: 1);
        Assert.True(newDevice.Do(() => StateManager.I.ShowingPopups[^1].Find<InputField>()!.IsEditing));
    }

    [Fact]
    public void Wrong_codes_stay_wrong_if_they_are_typed_again_at_once()
    {
        newDevice.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpTypeCode()); }, seconds: 1);
        foreach (var code in new[] { "WRONG123", "WRONG456", "WRONG123", "WRONG123" })
        {
            newDevice.Do(() => StateManager.I.ShowingPopups[^1].Find<InputField>()!.Text = code);
            newDevice.Do(() => StateManager.I.ShowingPopups[^1].Find<PushButton>()!.Click(), seconds: 0.2f);
            Assert.Equal("This code is wrong or has expired", newDevice.Do(() => Overlay.I.Find<Toast>()?.Find<Label>()!.Text));
        }
    }

    [Fact]
    public void Player_confirms_the_last_profile_on_a_new_server_with_one_press()
    {
        static (string, string, string) GetProfile() =>
            (SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait.Code);
        using var newHost = new CloudHost(new SqliteDatabase());
        oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE", ["portrait"] = "fox/sky" }), 1);
        oldDevice.Restart();
        oldDevice.MoveTo(newHost);
        Assert.Equal("", oldDevice.Do(() => SocialAccountData.UserName));
        oldDevice.Do(() => { SocialPopUpManager.ShowPopUp(new StateProfile()); }, seconds: 1);
        oldDevice.Press("SAVE", seconds: 1);
        Assert.Equal(("Anna", "SE", "fox/sky"), oldDevice.Do(GetProfile));
    }

    /// <param name="isSignedIn">Whether the device has signed in before the player saves the portrait.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void New_portrait_does_not_undo_a_name_changed_on_another_device_meanwhile(bool isSignedIn)
    {
        oldDevice.SignIn("Ada");
        oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE", ["portrait"] = "fox/sky" }), 1);
        newDevice.SignIn("Ada");
        if (!isSignedIn) newDevice.Restart(isOffline: true);
        newDevice.Do(() => { SocialPopUpManager.ShowPopUp(new StateProfile()); }, seconds: 1);
        oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Ella" }), 1);
        newDevice.Do(() => StateManager.I.ShowingPopups.Last().Find<PortraitGrid>()!.FindAll<Control>().Last().Click());
        newDevice.Cloud.IsOffline = false;
        newDevice.Press("SAVE", seconds: 1);
        oldDevice.Do(() => UserManager.I.LoadUser(), 1);
        Assert.Equal(("Ella", true), oldDevice.Do(() => (SocialAccountData.UserName, SocialAccountData.UserPortrait.Code != "fox/sky")));
    }

    [Fact]
    public void Name_is_saved_although_the_unused_account_has_expired_meanwhile()
    {
        var clock = new ManualClock();
        using var otherHost = new CloudHost(new SqliteDatabase(), time: clock);
        newDevice.MoveTo(otherHost);
        newDevice.Do(() => { SocialPopUpManager.ShowPopUp(new StateProfile()); }, seconds: 1);
        for (var day = 0; day < 60; day++)
        {
            clock.Advance(TimeSpan.FromDays(1));
            otherHost.Work();
        }
        newDevice.Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.Text = "Anna");
        newDevice.Press("SAVE", seconds: 1);
        Assert.Equal(("Anna", 0), newDevice.Do(() => (SocialAccountData.UserName, StateManager.I.ShowingPopups.Count)));
    }

    [Fact]
    public void Profile_suggests_the_name_with_which_the_game_was_started()
    {
        var (name, isUnsaved) = newDevice.Do(() =>
        {
            Game.Current.Register(new StartOptions { Player = "Anna" });
            var profile = SocialPopUpManager.ShowPopUp(new StateProfile());
            return (profile.Find<InputField>()!.Text, profile.FindAll<Label>().Any(label => label.Text == "Press SAVE to use this name"));
        });
        Assert.Equal(("Anna", true), (name, isUnsaved));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Profile_closed_without_saving_tells_that_changes_are_lost(bool hasChanges)
    {
        newDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        var profile = newDevice.Do(() => SocialPopUpManager.ShowPopUp(new StateProfile()));
        // A name from another device is not a change made here.
        newDevice.Do(() => UserManager.I.UpdateCurrentUser(new() { ["displayName"] = "Ella" }));
        if (hasChanges) newDevice.Do(() => profile.Find<PortraitGrid>()!.FindAll<Control>().Last().Click());
        newDevice.Do(() => profile.Find<CloseButton>()!.Click());
        Assert.Equal((hasChanges, true), newDevice.Do(() => (Overlay.I.Find<Toast>() is not null, profile.IsClosing)));
    }

    [Fact]
    public void Start_with_another_server_of_an_earlier_version_is_not_mistaken_for_a_deleted_account()
    {
        using var folder = new TemporaryFolder();
        using CloudHost firstHost = CreateEarlierHost(folder.GetPath("first")), secondHost = CreateEarlierHost(folder.GetPath("second"));
        oldDevice.MoveTo(firstHost);
        oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        foreach (var host in new[] { firstHost, secondHost }) oldDevice.MoveTo(host);
        oldDevice.Do(() => { }, seconds: 5);
        Assert.Equal(("", 0), oldDevice.Do(() => (SocialAccountData.UserName, StateManager.I.ShowingPopups.Count)));
    }

    /// <summary>Creates the host of a server of an earlier version, which has no id.</summary>
    static CloudHost CreateEarlierHost(string databasePath)
    {
        var database = new SqliteDatabase(databasePath);
        using var store = new Store(database, TimeProvider.System);
        store.Begin();
        store.Write(new(Collections.HostState, "cloud"), []);
        store.Commit();
        return new(database);
    }

    /// <summary>The account has the same id on both servers.</summary>
    [Fact]
    public void Device_linked_on_two_servers_finds_its_account_on_each_after_a_start_with_a_third_one()
    {
        using var folder = new TemporaryFolder();
        using CloudHost earlierHost = CreateEarlierHost(folder.GetPath("earlier")), thirdHost = new(new SqliteDatabase());
        void Link()
        {
            StartCodeSignIn();
            newDevice.ConfirmPopups(oldDevice.CreateCode());
        }
        Link();
        foreach (var device in new[] { oldDevice, newDevice }) device.MoveTo(earlierHost);
        Link();
        foreach (var server in new[] { host, thirdHost, earlierHost }) newDevice.MoveTo(server);
        Assert.Equal(oldDevice.Account, newDevice.Account);
    }

    void SignInAndCheckLevel(TestDevice device, string person, int expectedLevel)
    {
        device.SignIn(person);
        device.VisitHome();
        Assert.Equal(expectedLevel, device.Level);
    }

    [Fact]
    public void Profile_shows_after_logging_out_of_the_provider_that_the_garden_is_only_on_this_device()
    {
        SignInAndCheckLevel(newDevice, "Grace", NewDeviceLevel);
        var profile = newDevice.Do(() => SocialPopUpManager.ShowPopUp(new StateProfile()));
        bool IsShown(string text) => newDevice.Do(() => profile.FindAll<Label>().Any(label => label.Text == text));
        Assert.True(IsShown("Your garden is safe"));
        newDevice.Do(() =>
            SocialPopUpManager.ShowPopUp(new StateAccount()).FindAll<Control>().Single(control => control.Name == "E-mail").Click(), 1);
        Assert.False(IsShown("Your garden is safe"));
        Assert.True(IsShown("Only on this device"));
    }

    [Fact]
    public void Known_player_gets_their_garden_and_an_unknown_one_keeps_the_current_garden()
    {
        var (oldDeviceAccount, newDeviceAccount) = (oldDevice.Account, newDevice.Account);
        SignInAndCheckLevel(oldDevice, "Ada", OldDeviceLevel);
        Assert.Equal(oldDeviceAccount, oldDevice.Account);
        SignInAndCheckLevel(newDevice, "Ada", OldDeviceLevel);
        Assert.Equal(oldDeviceAccount, newDevice.Account);
        SignInAndCheckLevel(newDevice, "Ben", OldDeviceLevel);
        Assert.DoesNotContain(newDevice.Account, new[] { oldDeviceAccount, newDeviceAccount });
        SignInAndCheckLevel(oldDevice, "Ada", OldDeviceLevel);
        Assert.Equal(oldDeviceAccount, oldDevice.Account);
    }

    [Fact]
    public void Interrupted_linking_of_an_identity_can_be_completed()
    {
        newDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Ada" }), seconds: 1);
        newDevice.Restart();
        var account = newDevice.Account;
        // The cloud links the identity, but the answer is lost.
        newDevice.Cloud.LosesAnswer = true;
        newDevice.Cloud.RequestsBeforeFailure = 2;
        SignInAndCheckLevel(newDevice, "Ada", NewDeviceLevel);
        Assert.False(newDevice.Do(() => SocialAccountData.HaveAnyProvider));
        newDevice.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Facebook)); }, seconds: 3);
        Assert.Equal((account, true, 0),
            (newDevice.Account, newDevice.Do(() => SocialAccountData.HaveAnyProvider), newDevice.Do(() => StateManager.I.ShowingPopups.Count)));
    }

    /// <summary>If the answer of the cloud was lost, the account is already deleted.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Deleting_an_account_deletes_its_garden_and_creates_a_new_account(bool isAlreadyDeleted)
    {
        oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna" }), seconds: 1);
        if (isAlreadyDeleted) oldDevice.Do(() => Game.Current.Get<ICloud>().Functions.Call(CloudFunction.DeleteAccount, [], _ => { }), seconds: 1);
        oldDevice.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        oldDevice.Do(() =>
        {
            var popUp = StateManager.I.ShowingPopups[^1];
            popUp.FindAll<InputField>().Single().BeginEdit();
            Game.Current.Focus!.HandleKeys(new FrameInput { TypedText = "Confirm" });
            popUp.FindAll<PushButton>().First().Click();
            popUp.FindAll<PushButton>().Last().Click();
        }, seconds: 6);
        Assert.Equal((1, ""), (oldDevice.Level, oldDevice.Do(() => SocialAccountData.UserName)));
        Assert.NotEmpty(oldDevice.Account);
    }

    [Fact]
    public void Name_from_before_the_link_does_not_return_when_the_account_is_deleted()
    {
        newDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Bob", ["country"] = "SE", ["portrait"] = "fox/sky" }), 1);
        StartCodeSignIn();
        newDevice.ConfirmPopups(code);
        newDevice.VisitHome();
        Assert.Equal(oldDevice.Account, newDevice.Account);
        newDevice.DeleteAccount();
        Assert.NotEmpty(newDevice.Account);
        Assert.Equal((1, "", Portrait.Default), newDevice.Do(() => (GameData.GetCurrentLevel(), SocialAccountData.UserName, LastProfile.Portrait)));
    }

    [Fact]
    public void Races_show_the_players_profile_without_a_connection()
    {
        newDevice.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Bob", ["country"] = "SE", ["portrait"] = "fox/sky" }), 1);
        newDevice.Restart();
        newDevice.Restart(isOffline: true);
        Assert.Equal((new("Bob", "SE"), Portrait.Find("fox/sky")), newDevice.Do(() => (SocialAdapter.I.GetCurrentUser(), SocialAdapter.I.Portrait)));
    }

    /// <summary>Whichever request fails, the player is signed in to the previous or to the other account, with the garden and the team of that
    /// account.</summary>
    /// <param name="losesAnswer">Whether the cloud executes the failing request, and only its answer is lost.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Interrupted_change_of_the_account_leaves_one_account_with_its_own_garden(bool isGameRestarted, bool losesAnswer)
    {
        var otherAccount = oldDevice.Account;
        var (failureCount, changeCount) = (0, 0);
        for (var requestsBeforeFailure = 0; requestsBeforeFailure == failureCount; requestsBeforeFailure++)
        {
            using var device = new TestDevice(host, NewDeviceLevel);
            FoundTeam(device);
            var ownAccount = device.Account;
            var hasFailed = false;
            (device.Cloud.OnFailure, device.Cloud.LosesAnswer) = (() => hasFailed = true, losesAnswer);
            device.Cloud.RequestsBeforeFailure = requestsBeforeFailure;
            device.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
            device.ConfirmPopups(oldDevice.CreateCode(), () => isGameRestarted && hasFailed);
            if (isGameRestarted) device.Restart();
            device.VisitHome();
            device.VisitHome();
            var hasChanged = device.Account == otherAccount;
            Assert.Equal((hasChanged ? otherAccount : ownAccount, hasChanged ? OldDeviceLevel : NewDeviceLevel, !hasChanged),
                (device.Account, device.Level, device.Do(() => SocialAccountData.HasGuild)));
            Assert.False(device.Do(() => RestorePanel.I.Visible || StateManager.I.IsInputBlocked));
            if (hasFailed) failureCount++;
            if (hasChanged) changeCount++;
        }
        Assert.True(failureCount >= 5 && changeCount >= 2, $"{failureCount} steps, {changeCount} changes");
    }

    /// <param name="visitsOtherCloud">Whether the game is started with another cloud before it finds out that the device is linked.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Linked_device_gets_the_chosen_garden_even_if_the_clouds_answer_is_lost(bool visitsOtherCloud)
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        StartCodeSignIn();
        newDevice.ConfirmPopups(code, () => newDevice.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        newDevice.Do(() => StateManager.I.ShowingPopups[^1].FindAll<Cell>().First().Click());
        (newDevice.Cloud.IsOffline, newDevice.Cloud.LosesAnswer) = (true, true);
        newDevice.Press($"Keep level {NewDeviceLevel + 1}", seconds: 3);
        Assert.Contains("The server does not answer.", GetPopUpText(newDevice));
        if (visitsOtherCloud)
        {
            newDevice.MoveTo(otherHost);
            newDevice.VisitHome();
        }
        newDevice.MoveTo(host);
        foreach (var device in new[] { newDevice, oldDevice })
        {
            device.VisitHome();
            device.VisitHome();
            Assert.Equal((oldDevice.Account, NewDeviceLevel), (device.Account, device.Level));
        }
    }

    /// <param name="trait">Who else is in the team: a "friend" or the owner of the "account". "e-mail" if the player can also sign in with an
    /// address.</param>
    [Theory]
    [InlineData(true, "", "The other garden will be gone on all devices|This device will leave Roses|Your team and its chat will be gone")]
    [InlineData(true, "friend", "The other garden will be gone on all devices|This device will leave Roses")]
    [InlineData(true, "account", "The other garden will be gone on all devices")]
    [InlineData(true, "e-mail", "The other garden will be gone on all devices|This device will leave Roses")]
    [InlineData(false, "", "This device will leave Roses|Your team and its chat will be gone")]
    [InlineData(false, "friend", "This device will leave Roses")]
    public void Player_is_told_which_team_a_device_leaves_when_it_is_linked(bool hasOtherGarden, string trait, string expected)
    {
        if (trait == "e-mail") SignInAndCheckLevel(newDevice, "Grace", NewDeviceLevel);
        if (!hasOtherGarden) oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = Marker.Delete }), 1);
        FoundTeam(newDevice);
        using var thirdDevice = new TestDevice(host, OldDeviceLevel);
        if (trait is "friend" or "account")
        {
            var member = trait == "friend" ? thirdDevice : oldDevice;
            member.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Bob", ["country"] = "SE" }), 1);
            var team = newDevice.Do(() => OwnTeam.I.Info!);
            member.Do(() => GuildManager.I.SendApplication(team.Id, _ => { }), 1);
        }
        newDevice.Do(() => { }, 2);
        StartCodeSignIn();
        newDevice.ConfirmPopups(code, () => newDevice.Do(() =>
            StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount or TeamConfirmation));
        var lines = GetPopUpText(newDevice).Split('\n');
        Assert.Equal(expected, string.Join('|', lines.Where(line => line.Contains("gone") || line.Contains("leave"))));
        Assert.Equal(expected.Contains("leave"), lines.Contains("To stay, show a code here instead"));
    }

    /// <summary>"LINK" may sound like becoming friends.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_who_enters_somebody_elses_account_is_told_so_first(bool hasOtherGarden)
    {
        foreach (var (device, name) in new[] { (oldDevice, "Anna"), (newDevice, "Bob") })
            device.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "SE" }), 1);
        if (!hasOtherGarden) oldDevice.Do(() => UserManager.I.UpdateProfile(new() { ["gameData"] = Marker.Delete }), 1);
        StartCodeSignIn();
        newDevice.ConfirmPopups(code, () => newDevice.Do(() =>
            StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount or TeamConfirmation));
        var text = GetPopUpText(newDevice);
        Assert.Contains("Your name will be Anna", text);
        if (hasOtherGarden)
        {
            Assert.Contains("Bob's garden\nOn this device", text);
            Assert.Contains("Anna's garden\nIn the account", text);
        }
        Assert.Equal(("Bob", NewDeviceLevel), newDevice.Do(() => (SocialAccountData.UserName, GameData.GetCurrentLevel())));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Ads_stay_removed_whichever_garden_is_kept(int chosenGarden)
    {
        (chosenGarden == 0 ? oldDevice : newDevice).Do(() => GameData.SetRemoveAds());
        oldDevice.VisitHome();
        StartCodeSignIn();
        newDevice.ConfirmPopups(code, () => newDevice.Do(() => StateManager.I.ShowingPopups.LastOrDefault() is SocialPopUpSwitchAccount));
        newDevice.Do(() => StateManager.I.ShowingPopups[^1].FindAll<Cell>().ElementAt(chosenGarden).Click());
        newDevice.ConfirmPopups();
        foreach (var device in new[] { newDevice, oldDevice })
        {
            device.VisitHome();
            Assert.True(device.Do(GameData.IsRemovedAds));
        }
    }

    /// <summary>The cloud counts requests of a device for all of its accounts.</summary>
    [Fact]
    public void Device_that_has_asked_for_coins_waits_also_after_it_was_linked()
    {
        FoundTeam(newDevice);
        newDevice.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        StartCodeSignIn();
        newDevice.ConfirmPopups(code);
        newDevice.VisitHome();
        Assert.Equal((oldDevice.Account, true),
            (newDevice.Account, newDevice.Do(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) > TimeSpan.FromHours(23))));
    }

    static void FoundTeam(TestDevice device)
    {
        device.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        device.Do(() => GuildManager.I.Create(new() { ["name"] = "Roses" }, _ => UserManager.I.LoadUser(_ => OwnTeam.I.Reload())), 1);
    }
}
