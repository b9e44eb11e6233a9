using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.SpecialWeek;
using Trillium.Sync;

namespace Trillium.Tools;

/// <summary>Simulates a player who uses one account on two or three devices. In the end, each must have everything that was earned or bought on
/// any.</summary>
sealed class MultiDeviceSimulation : IDisposable
{
    const int Steps = 60, TeamPrice = 1000;

    static readonly GiftRule teamGiftRule = TeamGift.Coins.Rule;

    /// <summary>Names of the account's owner, and of another player who signs in on one of the devices.</summary>
    const string Owner = "Ada", Guest = "Ben";

    /// <summary>Amounts that the player earns and spends.</summary>
    static readonly (string Name, Func<int> Read)[] amounts =
    [
        ("coins", () => Stock.Coins.Count),
        ("hints", () => BoosterType.Hint.Stock.Count),
        ("flowers", () => GameData.LevelChestWins),
        ("stars", () => GameData.StarChestStars),
        ("coins in the piggy bank", PiggyBankController.GetPiggybankProgress),
    ];

    readonly Random random;
    readonly EventSettings eventSettings = new();
    readonly ManualClock clock = new();
    /// <summary>Contains the data of the servers and the keys of the people.</summary>
    readonly TemporaryFolder folder = new();
    /// <summary>The server of the account, and another one, where the devices have other accounts.</summary>
    SimulatedServer server;
    readonly SimulatedServer otherServer;
    /// <summary>Servers with the data that <see cref="server"/> had earlier.</summary>
    readonly List<SimulatedServer> backups = [];
    readonly SimulatedDevice[] devices;
    /// <summary>The amounts that all devices should have after synchronizing.</summary>
    readonly int[] expectedAmounts;
    /// <summary>What the player has not yet spent of the amounts that all devices had when they last met.</summary>
    readonly int[] commonAmounts = new int[amounts.Length];
    readonly List<string> actions = [];

    /// <summary>Gifts that were available on any device, and gifts that the cloud knows to be claimed.</summary>
    readonly HashSet<string> availableGifts = [], claimedGifts = [];
    readonly Func<SimulatedDevice> createFriend;
    /// <summary>The device that the player uses at the moment.</summary>
    SimulatedDevice device;
    /// <summary>For each amount, whether it may exceed the expected one, because two devices may have spent the same part of it.</summary>
    readonly bool[] mayBeTooHigh = new bool[amounts.Length];
    /// <summary>Whether the player often spends all coins, so that two devices may spend the same ones.</summary>
    readonly bool spendsMuch;
    /// <summary>Highest level won on any device.</summary>
    int maxLevel;
    DateTime nextGiftRequest;

    public MultiDeviceSimulation(int seed)
    {
        random = new(seed);
        spendsMuch = seed % 5 == 0;
        clock.UtcNow = new DateTime(2026, 12, 17, 9, 0, 0).AddDays(random.Next(12));
        server = new(folder.GetPath("server"), clock);
        otherServer = new(folder.GetPath("other server"), clock);
        var (world, identityProvider) = (new World(clock), new TestIdentityProvider(folder.Path));
        SimulatedDevice CreateDevice(int level)
        {
            var created = new SimulatedDevice(random, world, server.Host, eventSettings, identityProvider, level)
            {
                OwnClock = CreateClock(),
            };
            created.Do(() => { created.Game.Scope.Run(CloudSave.I.Share(_ => { })); }, seconds: 2);
            return created;
        }
        createFriend = () => CreateDevice(level: 30);
        devices = [CreateDevice(level: 30), .. Enumerable.Range(0, random.Next(1, 3)).Select(_ => CreateDevice(level: 1))];
        device = devices[0];
        foreach (var each in devices)
        {
            BackUp();
            each.SignIn(Owner);
            each.NoticeOpened += text => CheckNotice(each, text);
        }
        server.Account = device.Account;
        // Until a device has seen a copy from another one, the game cannot recognize that their gardens are the same.
        foreach (var each in devices) each.VisitHome();
        expectedAmounts = GetAmounts(device);
        expectedAmounts.CopyTo(commonAmounts, 0);
        maxLevel = devices[1].Do(GameData.GetCurrentLevel);
    }

    /// <summary>Returns a clock that sometimes disagrees with those of the other devices about the date, and so about the season.</summary>
    ShiftedClock CreateClock() => random.Next(4) switch
    {
        0 => new(clock, default, TimeZoneInfo.CreateCustomTimeZone("far", TimeSpan.FromHours(random.Next(-11, 13)), "far", "far")),
        1 => new(clock, TimeSpan.FromDays(random.Next(-40, 40)), TimeZoneInfo.Utc),
        _ => new(clock, default, TimeZoneInfo.Utc),
    };

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();
    static WeeklyChallengeGameEvent WeeklyChallenge => Features.I.Get<WeeklyChallengeGameEvent>();
    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    /// <summary>The date, time and device index with which most entries of the action list begin.</summary>
    string ActionPrefix => $"{clock.UtcNow:MM-dd HH:mm} {Array.IndexOf(devices, device)}";

    public List<string> Errors { get; } = [];

    /// <summary>All actions so far, to find the cause of an error.</summary>
    public IReadOnlyList<string> Actions => actions;

    public void Run()
    {
        for (var step = 0; step < Steps; step++)
        {
            if (random.Next(4) == 0) device = devices[random.Next(devices.Length)];
            if (mayBeTooHigh.Contains(true) && random.Next(6) == 0) SynchronizeAll(" when all had met");
            switch (random.Next(20))
            {
                case < 4: Act("wins", WinLevels); break;
                case 4: Act("spends", Spend); break;
                case 5: Act("buys", Buy); break;
                case 6: Act("looks at the pass", () => Pass.RecordOpening()); break;
                case 7: Act("claims", ClaimPassGift); break;
                case 8: Act("opens boxes", OpenBoxes); break;
                case 9: Act("races", GoRacing); break;
                case 10: Act("plays the feast", PlayFeast); break;
                case 11: Act("claims the daily reward", ClaimDailyReward); break;
                case 12: Act("opens chests", OpenChests); break;
                case 13: LetTimePass(); break;
                case 14 when random.Next(4) == 0: DeleteProgress(); break;
                case 15: ChangeDevice(); break;
                case 16 when random.Next(4) == 0: CreateTeams(); break;
                case 17: ChangeCloud(); break;
                case 18 when random.Next(4) == 0: BackUp(); break;
                case 19 when random.Next(6) == 0: RestoreBackup(); break;
                default: ComeHome(); break;
            }
        }
        SynchronizeAll("");
        foreach (var each in devices)
        {
            device = each;
            for (var i = 0; i < 2; i++) Act("claims everything available", ClaimAvailableGifts);
            SynchronizeAll(" after all was taken");
        }
        CheckRest();
        foreach (var gift in availableGifts.Except(claimedGifts)) Errors.Add($"{gift} was never paid");
    }

    public void Dispose()
    {
        foreach (var each in devices) each.Dispose();
        foreach (var each in backups.Append(server).Append(otherServer)) each.Dispose();
        folder.Dispose();
    }

    void Act(string description, Action action)
    {
        actions.Add($"{ActionPrefix} {description}");
        // Read the amounts and act within one frame, because the progress may be synchronized between frames.
        device.Do(() =>
        {
            var previousAmounts = Array.ConvertAll(amounts, amount => amount.Read());
            action();
            for (var i = 0; i < amounts.Length; i++)
            {
                var change = amounts[i].Read() - previousAmounts[i];
                expectedAmounts[i] += change;
                commonAmounts[i] += Math.Min(change, 0);
                mayBeTooHigh[i] |= commonAmounts[i] < 0 || (change < 0 && change == -previousAmounts[i]);
            }
            foreach (var gift in FindAvailableGifts()) availableGifts.Add(gift);
        });
        maxLevel = Math.Max(maxLevel, device.Do(GameData.GetCurrentLevel));
    }

    static int[] GetAmounts(SimulatedDevice source) => source.Do(() => Array.ConvertAll(amounts, amount => amount.Read()));

    IEnumerable<string> FindAvailableGifts() =>
        FindPendingGifts().Concat(Pass.Progress.OpenCount == 0 ? [] : FindGifts(Pass.State.UnclaimedRewards.Select(reward => reward.Quantity)));

    string[] FindPendingGifts() => [.. FindGifts(PendingRewards.Packs.SelectMany(pack => pack.Rewards).Select(reward => reward.Amount))];

    IEnumerable<string> FindGifts(IEnumerable<int> coins) => coins.Select(eventSettings.FindGift).OfType<string>();

    void LetTimePass()
    {
        var hours = random.Next(1, random.Next(8) == 0 ? 800 : 40);
        actions.Add($"{hours} hours pass");
        clock.Advance(TimeSpan.FromHours(hours));
        foreach (var each in devices.Where(each => each.IsOpen)) each.Do(() => { }, seconds: 1.1f);
    }

    /// <summary>Opens the home screen. The connection or the power can fail meanwhile.</summary>
    void ComeHome()
    {
        actions.Add($"{ActionPrefix} opens the home screen");
        if (random.Next(5) == 0) device.Close();
        switch (random.Next(5))
        {
            case < 2:
                FailAfterRequests(random.Next(3));
                device.VisitHome();
                (device.Cloud.RequestsBeforeFailure, device.Cloud.IsOffline) = (-1, false);
                break;
            case 2:
                device.Do(() => { }, seconds: 0.3f);
                device.VisitHome(random.NextSingle());
                actions.Add("    and the power fails");
                device.Crash();
                break;
            default:
                Synchronize(device);
                return;
        }
        UpdateTolerance(device);
    }

    /// <summary>Closes the game and continues on another device, which must have the latest changes unless requests fail while the game
    /// closes.</summary>
    void ChangeDevice()
    {
        var next = devices.Where(each => each != device).MinBy(_ => random.Next())!;
        // The next device can only receive what the remaining ones have sent.
        foreach (var each in devices.Where(each => each != device && each != next).Append(device)) Synchronize(each);
        device.Cloud.IsConnectionLost = random.Next(3) == 0;
        if (device.Cloud.IsConnectionLost) actions.Add($"{ActionPrefix} loses the connection");
        switch (random.Next(5))
        {
            case 0: Act("claims the daily reward before closing", ClaimDailyReward); break;
            case 1: Act("opens chests before closing", OpenChests); break;
            case 2: Act("claims before closing", ClaimPassGift); break;
            case 3: Act("opens boxes before closing", OpenBoxes); break;
            default: Act("spends before closing", Spend); break;
        }
        if (random.Next(2) == 0) device.Do(() => { }, seconds: 3);
        var canSave = random.Next(3) > 0;
        if (!canSave) FailAfterRequests(random.Next(3));
        device.Close();
        if (canSave) claimedGifts.UnionWith(device.KnownClaims);
        device = next;
        device.MoveTo(server.Host);
        actions.Add($"{ActionPrefix} continues");
        // Let this device finish a synchronization that it began earlier.
        device.Do(() => { }, seconds: 2);
        device.VisitHome();
        device.KnownClaims.UnionWith(claimedGifts);
        UpdateTolerance(device);
        if (canSave) CompareAmounts(" on the next device");
    }

    void BackUp()
    {
        actions.Add($"backup {backups.Count} is made");
        backups.Add(server.RestoreTo(folder.GetPath($"backup {backups.Count}")));
    }

    /// <summary>Starts the game with another cloud than that of the account. The next synchronization returns to the account.</summary>
    void ChangeCloud()
    {
        if (random.Next(3) == 0) MeetOtherServer();
        else
        {
            var index = random.Next(-1, backups.Count);
            actions.Add($"{ActionPrefix} starts with {(index < 0 ? "no server" : $"backup {index}")}");
            device.MoveTo(index < 0 ? null : backups[index].Host);
            device.VisitHome(seconds: 4);
        }
        // The mail in a backup can contain a gift that was paid since then.
        ClaimMail(device);
    }

    /// <summary>Starts the game with another server, where the player uses other accounts.</summary>
    void MeetOtherServer()
    {
        var person = random.Next(2) == 0 ? Owner : Guest;
        actions.Add($"{ActionPrefix} starts with another server, and signs in as {person}");
        device.MoveTo(otherServer.Host);
        if (device.SignIn(person)) actions.Add("    and chooses between two gardens");
        device.VisitHome(seconds: 4);
    }

    /// <summary>Replaces the server's data with a backup for good. If it was made before the devices were linked, links them again.</summary>
    void RestoreBackup()
    {
        var index = random.Next(backups.Count);
        actions.Add($"{ActionPrefix} learns that backup {index} has replaced the data of the server");
        (server, backups[index]) = (backups[index], server);
        // Each device tells the server about its claims when it synchronizes.
        claimedGifts.Clear();
        if (server.Account.Length > 0) return;
        foreach (var each in devices)
        {
            each.MoveTo(server.Host);
            each.VisitHome(seconds: 4);
            if (each.SignIn(Owner)) Errors.Add("the player had to choose between two gardens again");
        }
        server.Account = device.Account;
    }

    /// <summary>Creates a team on all devices at once. The account must get only one team, and pay for one.</summary>
    void CreateTeams()
    {
        // In half of the cases, have enough coins for one team, but not for two.
        if (random.Next(2) == 0)
            Act("saves up for a team", () => Stock.Coins.Change(TeamPrice + random.Next(TeamPrice) - Stock.Coins.Count, "set"));
        SynchronizeAll(" before a team was founded");
        if (server.Team != "") device.Do(SocialGuildManager.I.LeaveGuild, seconds: 3);
        server.Team = "";
        if (expectedAmounts[0] < TeamPrice) return;
        if (random.Next(2) == 0) (device.Cloud.IsOffline, device.Cloud.LosesAnswer) = (true, random.Next(2) == 0);
        actions.Add($"{ActionPrefix} founds a team{(!device.Cloud.IsOffline ? ""
            : device.Cloud.LosesAnswer ? " and loses the answer" : " while offline")}, and so do the others");
        foreach (var each in devices)
        {
            each.Do(() => SocialGuildManager.I.CreateGuild(
                new() { ["name"] = $"Roses {Array.IndexOf(devices, each)}", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }));
        }
        foreach (var each in devices) each.Do(() => { }, seconds: 3);
        foreach (var each in devices) each.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        // The other server must not settle the fee, which only the account's server can.
        if (random.Next(2) == 0) MeetOtherServer();
        device.Cloud.IsOffline = false;
        expectedAmounts[0] -= TeamPrice;
        server.Team = null;
        SynchronizeAll(" after a team was founded");
        ClaimTeamGift();
    }

    /// <summary>Claims the same gift on all devices, on one of them while offline. The gift must be paid once.</summary>
    void ClaimTeamGift()
    {
        if (clock.UtcNow < nextGiftRequest) return;
        nextGiftRequest = clock.UtcNow + teamGiftRule.Cooldown + TimeSpan.FromHours(1);
        using var friend = createFriend();
        friend.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        var teamId = device.Do(() => SocialAccountData.GuildId);
        friend.Do(() => GuildManager.I.GetInfo(teamId, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        device.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), seconds: 1);
        friend.Do(() => { }, seconds: 1);
        friend.Do(() => TeamChat.I.Lines.Where(line => line.Kind == ChatKind.GiftRequest).ToList().ForEach(TeamChat.I.Help), seconds: 1);
        foreach (var each in devices) each.Do(() => { }, seconds: 1);
        if (device.Do(() => SocialMailManager.I.Gifts.Count) != 1)
        {
            Errors.Add("the team's gift has not arrived");
            return;
        }
        BackUp();
        (device.Cloud.IsOffline, device.Cloud.LosesAnswer) = (true, random.Next(2) == 0);
        actions.Add(
            $"{ActionPrefix} claims a team gift while offline{(device.Cloud.LosesAnswer ? ", losing only the answer" : "")}, and so do the others");
        foreach (var each in devices.OrderBy(each => each != device)) ClaimMail(each);
        if (random.Next(2) == 0) MeetOtherServer();
        device.Cloud.IsOffline = false;
        device.Close();
        expectedAmounts[0] += teamGiftRule.Amount;
        SynchronizeAll(" after a gift of the team");
    }

    static void ClaimMail(SimulatedDevice target) => target.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);

    /// <summary>Deletes all progress on one device, directly or by deleting a second account that was used there.</summary>
    void DeleteProgress()
    {
        Synchronize(device);
        if (random.Next(2) == 0)
        {
            actions.Add($"{ActionPrefix} deletes all progress");
            device.Do(GameData.DeleteDeviceData, seconds: 3);
        }
        else
        {
            actions.Add($"{ActionPrefix} gets a second account, which is deleted");
            device.SignIn(Guest);
            var secondAccount = device.Account;
            device.Do(Spend);
            device.DeleteAccount();
            if (secondAccount == server.Account || device.Account == secondAccount) Errors.Add("there was no second account, or it is still there");
            if (device.Account != server.Account) device.SignIn(Owner);
            if (device.Account != server.Account) Errors.Add("the owner's account was not opened again");
        }
        if (random.Next(2) == 0) Act("wins", WinLevels);
        Synchronize(device);
    }

    /// <summary>Closes a notice, and reports it if it is not true: the player deletes only accounts that no other device uses.</summary>
    void CheckNotice(SimulatedDevice source, string text)
    {
        source.Game.Post(SocialPopUpManager.HideAllPopUp);
        actions.Add($"{ActionPrefix}    reads \"{text}\"");
        var hasTeam = source.Host == server.Host && server.Team != "";
        var hadTeam = source.Host == server.Host || backups.Exists(backup => backup.Host == source.Host);
        if (text.StartsWith("Your account was deleted") || (text.StartsWith("You are no longer in") && (hasTeam || !hadTeam)))
            Errors.Add($"\"{text}\" is not true");
    }

    /// <summary>Synchronizes a device with the cloud. After that, device and cloud know the same claimed gifts.</summary>
    void Synchronize(SimulatedDevice target)
    {
        target.MoveTo(server.Host);
        if (!target.Synchronize()) Errors.Add("the progress does not reach the cloud");
        if (target.Account != server.Account) Errors.Add("the device has lost its account");
        var team = target.Do(() => SocialAccountData.GuildId);
        if (team != (server.Team ??= team))
            Errors.Add($"the player is {(team.Length == 0 ? "not in the team any more" : "in a wrong team")}");
        target.KnownClaims.UnionWith(claimedGifts);
        claimedGifts.UnionWith(target.KnownClaims);
        UpdateTolerance(target);
    }

    /// <summary>Synchronizes all devices several times, and reports differences between them and wrong amounts.</summary>
    void SynchronizeAll(string errorSuffix)
    {
        for (var i = 0; i < 4; i++) foreach (var each in devices.OrderBy(_ => random.Next())) Synchronize(each);
        CompareDevices(errorSuffix);
        GetAmounts(device).CopyTo(expectedAmounts, 0);
        expectedAmounts.CopyTo(commonAmounts, 0);
        Array.Clear(mayBeTooHigh);
    }

    /// <summary>Restarts all devices twice without playing. Reports values that they still replace the second time.</summary>
    void CheckRest()
    {
        Dictionary<string, string> previous = [];
        for (var round = 0; round < 2; round++)
        {
            foreach (var each in devices)
            {
                each.Close();
                Synchronize(each);
                var values = each.Do(() => DeviceGarden.Snapshot.Values);
                foreach (var key in values.Keys.Union(previous.Keys))
                    if (round == 1 && values.GetValueOrDefault(key) != previous.GetValueOrDefault(key))
                        Errors.Add($"a start changes {key} from {previous.GetValueOrDefault(key)} to {values.GetValueOrDefault(key)}");
                previous = values;
            }
        }
    }

    void UpdateTolerance(SimulatedDevice target)
    {
        var actual = GetAmounts(target);
        // An amount cannot become negative. If it is 0, a merge may have ignored part of what two devices have spent.
        for (var i = 0; i < amounts.Length; i++) mayBeTooHigh[i] |= actual[i] == 0;
    }

    void RecordClaim(string gift)
    {
        availableGifts.Add(gift);
        actions.Add($"    takes {gift}");
        if (!device.KnownClaims.Add(gift) && !IsFromRestartedRace(gift)) Errors.Add($"{gift} was paid again");
    }

    /// <summary>In a time zone further west, a race that has ended elsewhere can be run once more during its last hours.</summary>
    static bool IsFromRestartedRace(string gift) =>
        gift.StartsWith("race", StringComparison.Ordinal) && Storage.I.GetText("tournamentV2.seasons")?.Contains("\"Restarts\":1") == true;

    void FailAfterRequests(int requestCount)
    {
        var cloud = device.Cloud;
        (cloud.RequestsBeforeFailure, cloud.LosesAnswer) = (requestCount, random.Next(2) == 0);
        cloud.OnFailure = () => cloud.IsOffline = true;
        actions.Add($"    and the connection fails after {requestCount} requests{(cloud.LosesAnswer ? ", when the next one is executed" : "")}");
    }

    void CompareDevices(string errorSuffix)
    {
        var gardens = Array.ConvertAll(devices, each => each.Do(() => DeviceGarden.Snapshot.Values));
        foreach (var key in gardens.SelectMany(garden => garden.Keys).Distinct())
        {
            var texts = gardens.Select(garden => garden.GetValueOrDefault(key) ?? "nothing").Distinct().ToArray();
            if (texts.Length > 1) Errors.Add($"the devices differ in {key}{errorSuffix}: {string.Join(" and ", texts)}");
        }
        CompareAmounts(errorSuffix);
    }

    void CompareAmounts(string suffix)
    {
        var actual = GetAmounts(device);
        for (var i = 0; i < amounts.Length; i++)
            if (actual[i] < expectedAmounts[i] || (actual[i] > expectedAmounts[i] && !mayBeTooHigh[i]))
                Errors.Add($"{actual[i]} {amounts[i].Name} instead of {expectedAmounts[i]}{suffix}");
        if (device.Do(GameData.GetCurrentLevel) is var reached && reached != maxLevel) Errors.Add($"level {reached} instead of {maxLevel}{suffix}");
    }

    void WinLevels()
    {
        for (var i = random.Next(1, 4); i > 0; i--)
        {
            var newLevel = GameData.LevelNumber;
            Features.I.OnLevelStart(newLevel);
            if (WeeklyChallenge.Config is not null)
                for (var match = random.Next(4); match > 0; match--) ((ITileGuests)WeeklyChallenge).OnGuestFound();
            GameData.SetLevel(newLevel);
            Features.I.OnLevelEnd(new(newLevel, LevelOutcome.Won, random.Next(1, 4)));
        }
    }

    void Spend()
    {
        Stock.Coins.Change(-Math.Min(Stock.Coins.Count, random.Next(spendsMuch ? 200_000 : 300)), "spent");
        if (BoosterType.Hint.Stock.Count > 0) BoosterType.Hint.Stock.Change(-1, "used");
    }

    void Buy()
    {
        switch (random.Next(3))
        {
            case 0:
                Stock.Coins.Change(500, "shop");
                break;
            case 1 when PiggyBankController.GetPiggybankProgress() > 0:
                Stock.Coins.Change(PiggyBankController.GetPiggybankProgress(), "piggy bank");
                PiggyBankController.OnBought();
                break;
            case 2:
                Pass.ActivatePass();
                break;
        }
    }

    void ClaimPassGift()
    {
        Pass.RecordOpening();
        if (Pass.State.ClaimableGifts.FirstOrDefault(new PassGift(-1, false)) is { CheckPoint: >= 0 } gift)
            foreach (var name in FindGifts(Pass.Claim(gift).Select(reward => reward.Quantity))) RecordClaim(name);
        Pass.ClaimBank();
    }

    void OpenBoxes()
    {
        while (PendingRewards.Packs.Count > 0)
        {
            var openedGifts = FindPendingGifts().ToList();
            PendingRewards.Claim(PendingRewards.NextBoxContents);
            foreach (var gift in FindPendingGifts()) openedGifts.Remove(gift);
            openedGifts.ForEach(RecordClaim);
        }
    }

    static void GoRacing()
    {
        Race.Join(isManual: true);
        Race.OnResultSeen();
    }

    void PlayFeast()
    {
        if (SpecialWeekManager.I.MasterData is not { } week || SpecialWeekManager.GetGamesLeftToday(week) == 0) return;
        var (day, game) = SpecialWeekManager.GetUserData(week).CurrentLevel;
        SpecialWeekManager.I.OnClear(week);
        if (game == SpecialWeekMasterData.GamesPerLevel - 1) RecordClaim($"the chest of day {day} from {week.StartDateString}");
    }

    void ClaimDailyReward()
    {
        var now = clock.UtcNow;
        foreach (var claim in new[] { DailyReward.Claim.Normal, DailyReward.Claim.Extra })
            if (random.Next(2) == 0 && ClaimStreak.TryClaim(claim, now) is not null) RecordClaim($"the gift of {Day.GetStart(now):MM-dd HH:mm} {claim}");
    }

    static void OpenChests()
    {
        foreach (var chest in new HomeChest[] { Features.I.Get<LevelChest>(), Features.I.Get<StarChest>() })
            if (chest.IsFull) new ChestClaim(chest).Pay();
    }

    void ClaimAvailableGifts()
    {
        while (Pass.State.ClaimableGifts.Any()) ClaimPassGift();
        Race.OnResultSeen();
        OpenBoxes();
    }
}
