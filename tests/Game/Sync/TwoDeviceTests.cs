using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;

namespace Trillium.Tests;

/// <summary>One player uses a phone and a laptop.</summary>
public sealed class TwoDeviceTests : IDisposable
{
    /// <summary>What the player does on the phone at first, then offline on the laptop, and some hours later offline on the phone.</summary>
    /// <param name="Read">Returns what both devices must show in the end.</param>
    sealed record Case(Action Begin, Action OnLaptop, int Hours, Action OnPhone, Func<object> Read, object Expected);

    static readonly Dictionary<string, Case> cases = new()
    {
        ["yesterday's videos"] = new(() => { }, () => WatchVideos(10), 24, () => WatchVideos(1), () => VideoCoins.VideosLeft, 9),
        ["today's videos"] = new(() => WatchVideos(2), () => WatchVideos(6), 1, () => WatchVideos(1), () => VideoCoins.VideosLeft, 2),
        ["background"] = new(() => SelectPicture(0), () => SelectPicture(3), 5, () => SelectPicture(1), ReadPicture, 1),
        ["first background"] = new(() => SelectPicture(2), () => SelectPicture(1), 5, () => SelectPicture(0), ReadPicture, 0),
        ["progress to new tiles"] = new(() => WinLevels(3), () => WinLevels(1), 1, () => WinLevels(4),
            () => (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()), (1, 3)),
        ["level of a mini game"] = new(() => MiniGameManager.SetLevelOfMiniGame(0, 2), () => MiniGameManager.SetLevelOfMiniGame(0, 6), 1,
            () => { MiniGameManager.SetLevelOfMiniGame(0, 3); WinLevels(1); }, () => MiniGameManager.GetLevelOfMiniGame(0), 6),
        ["content of a chest"] = new(() => GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest), () => OpenChest(), 1, () => OpenChest().Pay(),
            () => ChestClaim.HasUnclaimedContent, false),
        ["chest of a feast"] = new(() => { }, () => WinFeastGames(1), 1,
            () => { WinFeastGames(3); SpecialWeekManager.MarkProgressAsSeen(SpecialWeekManager.I.MasterData!); },
            () => SpecialWeekManager.I.WeekWithUnseenChest is null, true),
        ["minutes of double ladybirds"] = new(() => GrantDoubleMinutes(30), WeeklyChallengeGameEvent.DoubleCollect.Start, 1, () => GrantDoubleMinutes(20),
            () => WeeklyChallengeGameEvent.DoubleCollect.Left.TotalMinutes, 20.0),
        // Levels won on both devices count once, and so do their points.
        ["wins in a row in a race"] = new(() => { Race.Join(isManual: true); WinInRace(1); }, () => WinInRace(3), 1, () => WinInRace(2),
            () => (Race.Progress.WinStreak, Race.Progress.Score), (4, 1 + 2 + 3 + 5)),
    };

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice phone, laptop;

    public TwoDeviceTests()
    {
        phone = new(host, 30);
        laptop = new(host, 3);
        laptop.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        laptop.ConfirmPopups(phone.CreateCode());
        laptop.VisitHome();
    }

    public static TheoryData<string, bool> CasesInBothOrders
    {
        get
        {
            var data = new TheoryData<string, bool>();
            foreach (var name in cases.Keys)
            {
                data.Add(name, false);
                data.Add(name, true);
            }
            return data;
        }
    }

    public void Dispose()
    {
        phone.Dispose();
        laptop.Dispose();
        host.Dispose();
    }

    static void WatchVideos(int count)
    {
        for (var i = 0; i < count; i++) new DailyAllowance("VideoCoinCount", "VideoCoin", () => Constant.MaxCoinVideosPerDay).Use();
    }

    static void SelectPicture(int index)
    {
        var picture = ThemeManager.I.Items[index];
        ThemeManager.I.AddPieces(picture, CollectionItemData.PieceCount);
        ThemeManager.I.Claim(picture);
        ThemeManager.I.Select(picture);
    }

    static object ReadPicture() => ThemeManager.I.Items.ToList().IndexOf(ThemeManager.I.Selected);

    static void WinLevels(int count)
    {
        for (var i = 0; i < count; i++)
        {
            NewPackController.OnWin();
            GameData.IncreaseLevel();
        }
    }

    static ChestClaim OpenChest() => new(Features.I.Get<LevelChest>());

    static void WinFeastGames(int count)
    {
        for (var i = 0; i < count; i++) SpecialWeekManager.I.OnClear(SpecialWeekManager.I.MasterData!);
    }

    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    static void WinInRace(int count)
    {
        for (var i = 0; i < count; i++) Race.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, Stars: 3));
    }

    static void GrantDoubleMinutes(int minutes) => WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(minutes, "test");

    void SetDate(DateTime date)
    {
        foreach (var device in new[] { phone, laptop }) device.Restart(() => device.Clock.UtcNow = date);
    }

    void Meet(params TestDevice[] devices)
    {
        for (var i = 0; i < 3; i++) foreach (var device in devices) device.VisitHome();
    }

    [Theory, MemberData(nameof(CasesInBothOrders))]
    public void Device_that_was_offline_changes_nothing_that_the_player_has_done_since(string name, bool isLaptopFirst)
    {
        var (begin, onLaptop, hours, onPhone, read, expected) = cases[name];
        SetDate(new(2025, 12, 20, 10, 0, 0));
        // Live events begin a second after their settings have arrived.
        phone.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        phone.Do(begin);
        Meet(phone, laptop);
        foreach (var device in new[] { phone, laptop }) device.Restart(isOffline: true);
        laptop.Do(onLaptop);
        foreach (var device in new[] { phone, laptop }) device.Clock.Advance(TimeSpan.FromHours(hours));
        phone.Do(onPhone);

        TestDevice[] devices = isLaptopFirst ? [laptop, phone] : [phone, laptop];
        foreach (var device in devices)
        {
            // The restarted game has not used the changed values yet.
            device.Restart();
            device.VisitHome();
        }
        Meet(devices);
        foreach (var device in devices)
        {
            device.Restart();
            Assert.Equal(expected, device.Do(read));
        }
    }

    /// <summary>In the afternoon before winter begins, for example, it has already begun in the laptop's time zone.</summary>
    [Theory]
    [InlineData(9, 0)]
    [InlineData(0, 20)]
    public void Devices_that_disagree_about_the_season_do_not_restart_each_other(int laptopZone, int laptopDaysAhead)
    {
        SetDate(new(2025, 12, 14, 10, 0, 0));
        phone.Do(() => SelectPicture(1));
        Meet(phone, laptop);
        foreach (var device in new[] { phone, laptop }) device.Clock.Advance(TimeSpan.FromHours(6));
        laptop.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("laptop", TimeSpan.FromHours(laptopZone), "laptop", "laptop");
        laptop.Clock.UtcNow += TimeSpan.FromDays(laptopDaysAhead);
        var versions = new HashSet<string>();
        for (var i = 0; i < 4; i++)
        {
            foreach (var device in new[] { laptop, phone })
            {
                device.Restart();
                device.VisitHome();
                versions.Add(device.Do(() => UserManager.I.CurrentUser!.GetString("gameVersion")));
            }
        }
        Assert.Single(versions);
        Assert.Equal((0, 1), (laptop.Do(ReadPicture), phone.Do(ReadPicture)));
    }

    const string ShortWeek = """
        "enable": true, "startDate": "2024-01-01", "loop": { "type": "day", "value": 7, "delay": 0 }, "objects": [1],
            "checkpoints": [ { "mission": 3, "reward": 7, "type": "C" } ]
        """;

    const string DisabledEvent = """ "enable": false """;

    /// <summary>One device gets a newer version of the game, which changes or disables the weekly challenge during the week.</summary>
    [Theory]
    [InlineData(ShortWeek, 1, false)]
    [InlineData(ShortWeek, 1, true)]
    [InlineData(DisabledEvent, null, false)]
    [InlineData(DisabledEvent, null, true)]
    public void Devices_with_different_settings_do_not_undo_each_others_changes(string newSettings, int? checkpointCount, bool isPhoneNewer)
    {
        var (newer, older) = isPhoneNewer ? (phone, laptop) : (laptop, phone);
        SetDate(new(2025, 12, 2, 10, 0, 0));
        foreach (var device in new[] { phone, laptop }) StartEvents(device);
        ChangeEvent(newer, "WeeklyChallenge", newSettings);
        var versions = new HashSet<string>();
        for (var i = 0; i < 4; i++)
        {
            foreach (var device in new[] { newer, older })
            {
                StartEvents(device);
                versions.Add(device.Do(() => UserManager.I.CurrentUser!.GetString("gameVersion")));
                Assert.Equal(checkpointCount, device.Do(() => Features.I.Get<WeeklyChallengeGameEvent>().Config?.Checkpoints.Length));
            }
        }
        Assert.Single(versions);
    }

    /// <summary>The new settings reach the laptop after the phone has ended the week.</summary>
    [Fact]
    public void Event_that_is_disabled_and_enabled_again_returns_on_the_other_device()
    {
        SetDate(new(2025, 12, 2, 10, 0, 0));
        foreach (var device in new[] { laptop, phone }) StartEvents(device);
        ChangeEvent(phone, "WeeklyChallenge", DisabledEvent);
        foreach (var device in new[] { phone, laptop }) StartEvents(device);
        Assert.Null(laptop.Do(() => Features.I.Get<WeeklyChallengeGameEvent>().Config));
        var restoreLaptop = ChangeEvent(laptop, "WeeklyChallenge", DisabledEvent);
        StartEvents(laptop);
        restoreLaptop();
        StartEvents(laptop);
        Assert.NotNull(laptop.Do(() => Features.I.Get<WeeklyChallengeGameEvent>().Config));
    }

    /// <summary>The laptop still has the former settings, and has offered the same race before.</summary>
    [Fact]
    public void Race_that_one_device_has_ended_is_not_offered_again_on_the_other()
    {
        SetDate(new(2025, 12, 2, 10, 0, 0));
        foreach (var device in new[] { laptop, phone }) StartEvents(device);
        phone.Do(() => Race.Join(isManual: true));
        ChangeEvent(phone, "StarRace", DisabledEvent);
        StartEvents(phone);
        phone.Do(() => Race.OnResultSeen());
        phone.VisitHome();
        StartEvents(laptop);
        Assert.Null(laptop.Do(() => Race.Config));
    }

    /// <summary>Otherwise the player could win the prize again and again.</summary>
    [Fact]
    public void Race_that_one_device_enables_again_and_another_ends_does_not_begin_once_more()
    {
        SetDate(new(2025, 12, 2, 10, 0, 0));
        StartEvents(phone);
        phone.Do(() => Race.Join(isManual: true));
        var restorePhone = ChangeEvent(phone, "StarRace", DisabledEvent);
        ChangeEvent(laptop, "StarRace", DisabledEvent);
        StartEvents(phone);
        phone.Do(() => Race.OnResultSeen());
        restorePhone();
        StartEvents(phone);
        phone.Do(() => Race.Join(isManual: true));
        Assert.Equal(RaceStatus.Active, phone.Do(() => Race.Status));
        phone.VisitHome();
        StartEvents(laptop);
        laptop.Do(() => Race.OnResultSeen());
        laptop.VisitHome();
        phone.VisitHome();
        phone.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        Assert.Null(phone.Do(() => Race.Config));
    }

    /// <summary>The player keeps the progress of the pass, and with it the former settings of the season.</summary>
    [Fact]
    public void Pass_that_one_device_enables_again_with_other_gifts_does_not_restart_both_forever()
    {
        SetDate(new(2025, 12, 2, 10, 0, 0));
        StartEvents(phone);
        phone.Do(() => Features.I.OnLevelEnd(new(30, LevelOutcome.Won, Stars: 3)));
        var restorePhone = ChangeEvent(phone, "MissionPass", DisabledEvent);
        ChangeEvent(laptop, "MissionPass", DisabledEvent);
        StartEvents(phone);
        restorePhone();
        ChangeEvent(phone, "MissionPass", """
            "enable": true, "startDate": "2024-01-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 20,
            "checkpoints": [ { "checkpoint": { "missions": ["L,0"], "free": ["C,5"], "vip": ["C,9"] } },
                { "checkpoint": { "missions": ["L,2"], "free": ["C,5"], "vip": ["C,9"] } } ]
            """);
        foreach (var isEnabled in new[] { true, false })
        {
            StartEvents(phone);
            Assert.Equal(isEnabled, phone.Do(() => Features.I.Get<MissionPassGameEvent>().Config is not null));
            StartEvents(laptop);
        }
    }

    static void StartEvents(TestDevice device)
    {
        device.Restart();
        device.VisitHome();
        device.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        device.VisitHome();
    }

    /// <summary>Changes the settings of an event on a device. The returned action restores them.</summary>
    static Action ChangeEvent(TestDevice device, string key, string newSettings)
    {
        var path = device.Do(() => Game.Current.Get<DataFolder>().GetPath("configuration.json"));
        var original = File.ReadAllText(path);
        File.WriteAllText(path, $$"""{ "{{key}}": { {{newSettings}} }, {{original.Trim()[1..]}}""");
        return () => File.WriteAllText(path, original);
    }

    [Fact]
    public void Events_that_the_player_knows_are_not_announced_on_the_other_device()
    {
        SetDate(new(2025, 12, 2, 10, 0, 0));
        phone.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        Assert.Equal((true, true), phone.Do(ReadAnnouncements));
        phone.Do(() =>
        {
            Race.Join(isManual: true);
            Features.I.Get<MissionPassGameEvent>().RecordOpening();
        });
        Meet(phone, laptop);
        laptop.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        Assert.Equal((false, false), laptop.Do(ReadAnnouncements));

        static (bool, bool) ReadAnnouncements() =>
            (Race.Announcement.IsReady(), Features.I.Get<MissionPassGameEvent>().Announcement.IsReady());
    }

    /// <summary>The phone ends its old race at the next start, before it learns that the player has seen the result on the laptop.</summary>
    [Fact]
    public void Race_finished_months_ago_does_not_return_from_a_device_that_was_not_used_since()
    {
        SetDate(new(2026, 1, 6, 10, 0, 0));
        foreach (var device in new[] { phone, laptop }) device.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        phone.Do(() => Race.Join(isManual: true));
        Meet(phone, laptop);
        laptop.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        for (var week = 0; week < 16; week++)
        {
            laptop.Clock.Advance(TimeSpan.FromDays(7));
            laptop.Do(() => { }, seconds: 1.5f);
            laptop.Do(() => Race.OnResultSeen(), seconds: 1.5f);
            laptop.Do(() => Race.Join(isManual: true));
        }
        laptop.VisitHome();
        phone.Restart(() => phone.Clock.UtcNow = laptop.Clock.UtcNow, isOffline: true);
        phone.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
        Assert.Equal(RaceStatus.Concluded, phone.Do(() => Race.Status));
        phone.Cloud.IsOffline = false;
        Meet(phone, laptop);
        foreach (var device in new[] { phone, laptop })
        {
            device.Do(FirebaseRemoteConfigMgr.Fetch, seconds: 1.5f);
            Assert.Equal(RaceStatus.Active, device.Do(() => Race.Status));
        }
    }

    [Fact]
    public void Streak_of_daily_rewards_interrupted_by_a_wrong_clock_continues_on_the_other_device()
    {
        var today = new DateTime(2025, 12, 20, 10, 0, 0, DateTimeKind.Utc);
        SetDate(today);
        phone.Clock.Advance(TimeSpan.FromDays(3));
        phone.Do(() =>
        {
            foreach (var day in new[] { -2, -1, 0, 3 }) ClaimStreak.TryClaim(Claim.Normal, today.AddDays(day));
        });
        Meet(phone, laptop);
        Assert.Equal(3, laptop.Do(() =>
        {
            ClaimStreak.CorrectFutureClaims(today.AddHours(1));
            return ClaimStreak.GetToday(today.AddHours(1)).Day;
        }));
    }

    /// <summary>The laptop's clock is wrong, and it learns the time only when it is online again.</summary>
    [Theory]
    [InlineData(-3)]
    [InlineData(3)]
    public void Booster_granted_while_the_clock_was_wrong_lasts_as_long_on_both_devices(int hoursAhead)
    {
        laptop.World.IsReachable = false;
        laptop.World.ClockError = TimeSpan.FromHours(hoursAhead);
        laptop.Restart(isOffline: true);
        laptop.Do(() => TimedBooster.Thunder.Extend(TimeSpan.FromHours(1), "test"));
        laptop.Cloud.IsOffline = false;
        laptop.VisitHome();
        phone.VisitHome();
        // Each level looks whether the booster is still running. The phone cannot correct the laptop's times.
        phone.Do(() => TimedBooster.Thunder.IsRunning);
        Meet(phone, laptop);
        laptop.World.IsReachable = true;
        laptop.Do(() => { }, seconds: 40);
        Assert.True(laptop.Do(() => TimedBooster.Thunder.IsRunning));
        Meet(laptop, phone);
        foreach (var device in new[] { phone, laptop }) Assert.InRange(device.Do(() => TimedBooster.Thunder.Left.TotalMinutes), 55, 60);
    }

    [Fact]
    public void Device_that_returns_from_a_friends_deleted_account_takes_no_coins_from_the_other_one()
    {
        using var friend = new TestDevice(host, 50);
        friend.Do(() => Stock.Coins.Set(0));
        phone.Do(() => { Game.Current.Scope.Run(SignInFlow.Run(SignInType.Device)); });
        phone.ConfirmPopups(friend.CreateCode());
        phone.VisitHome();
        laptop.Do(() => Stock.Coins.Set(6000));
        laptop.VisitHome();
        Assert.Equal((friend.Account, 0), (phone.Account, phone.Do(() => Stock.Coins.Count)));

        friend.DeleteAccount();
        phone.Restart();
        // Closes the notice about the deletion.
        phone.ConfirmPopups();
        Meet(phone, laptop);
        Assert.Equal((laptop.Account, 6000), (phone.Account, laptop.Do(() => Stock.Coins.Count)));
    }

    [Fact]
    public void Chat_read_on_one_device_is_not_unread_on_the_other()
    {
        using var friend = new TestDevice(host, 30);
        foreach (var (device, name) in new[] { (friend, "Mia"), (phone, "Anna") })
            device.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "CH" }), seconds: 1);
        friend.Do(() => SocialGuildManager.I.CreateGuild(
            new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }), seconds: 3);
        var teamId = friend.Do(() => SocialAccountData.GuildId);
        phone.Do(() => GuildManager.I.GetInfo(teamId, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        Meet(phone, laptop);
        friend.Do(() => TeamChat.I.Send("Hello"), seconds: 1);
        Assert.Equal((1, 1), (CountUnseen(phone), CountUnseen(laptop)));

        phone.Do(() => StateHome.I.Pages.Choose(TabType.Guild), seconds: 2);
        phone.Close();
        laptop.VisitHome();
        Assert.Equal(0, CountUnseen(laptop));
        friend.Do(() => TeamChat.I.Send("Are you there?"), seconds: 1);
        Assert.Equal(1, CountUnseen(laptop));

        static int CountUnseen(TestDevice device)
        {
            // Receives new messages first.
            device.Do(() => { }, seconds: 1);
            return device.Do(() => TeamChat.I.UnseenCount);
        }
    }

    [Fact]
    public void Copies_kept_for_merging_take_little_more_space_than_one()
    {
        var random = new Random(1);
        var content = string.Concat(Enumerable.Range(0, 2000).Select(_ => $"{random.Next():x8}"));
        phone.Do(() => new Stored<string>("test", "", StorageScope.Account).Value = content);
        for (var i = 0; i < 10; i++)
        {
            phone.Do(() => Stock.Coins.Change(1, "test"));
            phone.VisitHome();
        }
        Assert.InRange(phone.Do(() => Storage.I.GetText("cloudCopies")!.Length), 0, 2 * content.Length);
    }

    [Fact]
    public void Progress_that_the_cloud_refuses_is_logged_as_an_error()
    {
        List<string> errors = [];
        using var _ = Log.Capture(errors.Add, LogLevel.Error);
        (phone.Cloud.IsOffline, phone.Cloud.Error) = (true, "This is more than a document holds");
        phone.Do(() => Stock.Coins.Change(1, "test"), seconds: 1);
        Assert.Contains("more than a document holds", Assert.Single(errors));
    }
}
