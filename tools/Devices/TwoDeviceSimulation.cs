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

namespace Trillium.Tools;

/// <summary>Simulates a player who uses one account on two devices, past the end of a month, of seasons and of a year. Records what was earned, spent
/// and bought on either device. In the end, both must have it, and no device may have paid a gift that it could know to be claimed.</summary>
sealed class TwoDeviceSimulation : IDisposable
{
    const int Steps = 60, PriceOfTeam = 1000;

    static readonly GiftRule gift = TeamGift.Coins.Rule;

    /// <summary>The owner of the account, and a guest who signs in on one of the devices.</summary>
    const string Owner = "Ada", Guest = "Ben";

    /// <summary>Amounts that are earned and spent.</summary>
    static readonly (string Name, Func<int> Stored)[] amounts =
    [
        ("coins", () => Stock.Coins.Count),
        ("hints", () => BoosterType.Hint.Stock.Count),
        ("flowers", () => GameData.LevelChestFlowers),
        ("stars", () => GameData.StarChestStars),
        ("coins in the piggy bank", PiggyBankController.GetPiggybankProgress),
    ];

    readonly Random random;
    readonly EventSettings eventSettings = new();
    readonly ManualClock clock = new();
    readonly CloudHost cloud;
    readonly TemporaryFolder people = new();
    readonly SimulatedDevice[] devices;
    readonly int[] expected;
    readonly List<string> actions = [];

    /// <summary>Gifts that were available on any device, and gifts that the cloud knows to be claimed.</summary>
    readonly HashSet<string> available = [], claimed = [];
    readonly string account;
    readonly Func<SimulatedDevice> createFriend;
    SimulatedDevice device;
    /// <summary>Amounts that may be too high until the devices have synchronized, because both have spent the same.</summary>
    readonly bool[] mayBeTooHigh = new bool[amounts.Length];
    readonly bool isSpender;
    int level;
    DateTime nextGiftRequest;

    public TwoDeviceSimulation(int seed)
    {
        random = new(seed);
        isSpender = seed % 5 == 0;
        clock.Date = new DateTime(2026, 12, 17, 9, 0, 0).AddDays(random.Next(12));
        cloud = new(new SqliteDatabase(), time: clock);
        var (world, key, known) = (new World(clock), new DeviceKey(), new TestIdentityProvider(people.Path));
        device = new(random, world, clock, cloud, key, eventSettings, known, account: null);
        device.SignIn(Owner);
        createFriend = () => new(random, world, clock, cloud, new(), eventSettings, known, account: null);
        devices = [device, new(random, world, clock, cloud, key, eventSettings, known, device.Account)];
        account = device.Account;
        expected = GetAmounts(device);
        level = devices[1].Do(GameData.GetCurrentLevel);
    }

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();
    static WeeklyChallengeGameEvent Week => Features.I.Get<WeeklyChallengeGameEvent>();
    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    string Now => $"{clock.Date:MM-dd HH:mm} {Array.IndexOf(devices, device)}";

    public List<string> Errors { get; } = [];

    /// <summary>All actions so far, to find the cause of an error.</summary>
    public IReadOnlyList<string> Actions => actions;

    public void Run()
    {
        for (var step = 0; step < Steps; step++)
        {
            if (random.Next(4) == 0) device = devices[random.Next(2)];
            if (mayBeTooHigh.Contains(true) && random.Next(6) == 0) SynchronizeBoth(" when both had met");
            switch (random.Next(18))
            {
                case < 4: Act("wins", Win); break;
                case 4: Act("spends", Spend); break;
                case 5: Act("buys", Buy); break;
                case 6: Act("looks at the pass", () => Pass.MarkSeen()); break;
                case 7: Act("claims", Claim); break;
                case 8: Act("opens boxes", OpenBoxes); break;
                case 9: Act("races", GoRacing); break;
                case 10: Act("plays the feast", PlayFeast); break;
                case 11: Act("claims the daily reward", ClaimDay); break;
                case 12: Act("opens chests", OpenChests); break;
                case 13: LetTimePass(); break;
                case 14 when random.Next(4) == 0: DeleteProgress(); break;
                case 15: ChangeDevice(); break;
                case 16 when random.Next(4) == 0: CreateTeams(); break;
                default: ComeHome(); break;
            }
        }
        SynchronizeBoth("");
        foreach (var each in devices)
        {
            device = each;
            for (var i = 0; i < 2; i++) Act("claims everything available", TakeAll);
            SynchronizeBoth(" after all was taken");
        }
        foreach (var gift in available.Except(claimed)) Errors.Add($"{gift} was never paid");
    }

    public void Dispose()
    {
        foreach (var each in devices) each.Dispose();
        cloud.Dispose();
        people.Dispose();
    }

    void Act(string description, Action action)
    {
        actions.Add($"{Now} {description}");
        // Compare within one frame, because the progress may be synchronized between frames.
        device.Do(() =>
        {
            var before = Array.ConvertAll(amounts, count => count.Stored());
            action();
            for (var i = 0; i < amounts.Length; i++)
            {
                var change = amounts[i].Stored() - before[i];
                expected[i] += change;
                mayBeTooHigh[i] |= expected[i] < 0 || (change < 0 && change == -before[i]);
            }
            foreach (var gift in FindAvailableGifts()) available.Add(gift);
        });
        level = Math.Max(level, device.Do(GameData.GetCurrentLevel));
    }

    static int[] GetAmounts(SimulatedDevice each) => each.Do(() => Array.ConvertAll(amounts, count => count.Stored()));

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

    void ComeHome()
    {
        actions.Add($"{Now} opens the home screen");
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

    /// <summary>Does something at home, closes the game at once or after a pause, and continues on the other device. That must have everything, even
    /// if the connection was lost before the game closed, but not if it fails meanwhile.</summary>
    void ChangeDevice()
    {
        Synchronize(device);
        device.Cloud.IsConnectionLost = random.Next(3) == 0;
        if (device.Cloud.IsConnectionLost) actions.Add($"{Now} loses the connection");
        switch (random.Next(5))
        {
            case 0: Act("claims the daily reward before closing", ClaimDay); break;
            case 1: Act("opens chests before closing", OpenChests); break;
            case 2: Act("claims before closing", Claim); break;
            case 3: Act("opens boxes before closing", OpenBoxes); break;
            default: Act("spends before closing", Spend); break;
        }
        if (random.Next(2) == 0) device.Do(() => { }, seconds: 3);
        var isSaved = random.Next(3) > 0;
        if (!isSaved) FailAfterRequests(random.Next(3));
        device.Close();
        if (isSaved) claimed.UnionWith(device.KnownClaims);
        device = devices[1 - Array.IndexOf(devices, device)];
        actions.Add($"{Now} continues");
        // Let it finish a synchronization that it had begun before.
        device.Do(() => { }, seconds: 2);
        device.VisitHome();
        device.KnownClaims.UnionWith(claimed);
        UpdateTolerance(device);
        if (isSaved) CompareAmounts(" on the other device");
    }

    /// <summary>Creates a team on both devices at once, perhaps while one has no connection. The account must get only one team, and pay for
    /// one.</summary>
    void CreateTeams()
    {
        // Often there are not enough coins for two.
        if (random.Next(2) == 0)
            Act("saves up for a team", () => Stock.Coins.Change(PriceOfTeam + random.Next(PriceOfTeam) - Stock.Coins.Count, "set"));
        SynchronizeBoth(" before a team was founded");
        if (expected[0] < PriceOfTeam) return;
        if (random.Next(2) == 0) (device.Cloud.IsOffline, device.Cloud.LosesAnswer) = (true, random.Next(2) == 0);
        actions.Add($"{Now} founds a team{(!device.Cloud.IsOffline ? ""
            : device.Cloud.LosesAnswer ? " and loses the answer" : " while offline")}, and so does the other");
        foreach (var each in devices)
        {
            each.Do(() => SocialGuildManager.I.CreateGuild(
                new() { ["name"] = $"Roses {Array.IndexOf(devices, each)}", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }));
        }
        foreach (var each in devices) each.Do(() => { }, seconds: 3);
        foreach (var each in devices) each.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        device.Cloud.IsOffline = false;
        expected[0] -= PriceOfTeam;
        SynchronizeBoth(" after a team was founded");
        ClaimTeamGift();
        device.Do(SocialGuildManager.I.LeaveGuild, seconds: 3);
        foreach (var each in devices) Synchronize(each);
    }

    /// <summary>Claims a gift from a team member while the connection is lost, and then on the other device, too. It must be paid once.</summary>
    void ClaimTeamGift()
    {
        if (clock.Date < nextGiftRequest) return;
        nextGiftRequest = clock.Date + gift.Cooldown + TimeSpan.FromHours(1);
        using var friend = createFriend();
        friend.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        var team = device.Do(() => SocialAccountData.GuildId);
        friend.Do(() => GuildManager.I.GetInfo(team, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        device.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), seconds: 1);
        friend.Do(() => { }, seconds: 1);
        friend.Do(() => TeamChat.I.Lines.Where(line => line.Kind == ChatKind.GiftRequest).ToList().ForEach(TeamChat.I.Help), seconds: 1);
        foreach (var each in devices) each.Do(() => { }, seconds: 1);
        if (device.Do(() => SocialMailManager.I.Gifts.Count) != 1)
        {
            Errors.Add("the team's gift has not arrived");
            return;
        }
        (device.Cloud.IsOffline, device.Cloud.LosesAnswer) = (true, random.Next(2) == 0);
        actions.Add(
            $"{Now} claims a team gift while offline{(device.Cloud.LosesAnswer ? ", losing only the answer" : "")}, and so does the other");
        foreach (var each in devices.OrderBy(each => each != device))
            each.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);
        device.Cloud.IsOffline = false;
        device.Close();
        expected[0] += gift.Amount;
        SynchronizeBoth(" after a gift of the team");
    }

    /// <summary>Deletes all progress on one device, directly or by deleting a second account that was used there.</summary>
    void DeleteProgress()
    {
        Synchronize(device);
        if (random.Next(2) == 0)
        {
            actions.Add($"{Now} deletes all progress");
            device.Do(GameData.DeleteDeviceData, seconds: 3);
        }
        else
        {
            actions.Add($"{Now} gets a second account, which is deleted");
            device.SignIn(Guest);
            var second = device.Account;
            device.Do(Spend);
            device.DeleteAccount();
            if (second == account || device.Account == second) Errors.Add("there was no second account, or it is still there");
            if (device.Account != account) device.SignIn(Owner);
            if (device.Account != account) Errors.Add("the owner's account was not opened again");
        }
        if (random.Next(2) == 0) Act("wins", Win);
        Synchronize(device);
    }

    /// <summary>Synchronizes a device. After that, the device and the cloud know the same claims.</summary>
    void Synchronize(SimulatedDevice each)
    {
        if (!each.Synchronize()) Errors.Add("the progress does not reach the cloud");
        each.KnownClaims.UnionWith(claimed);
        claimed.UnionWith(each.KnownClaims);
        UpdateTolerance(each);
    }

    /// <summary>Synchronizes both devices until they agree. From then on, the amounts must be exact again.</summary>
    void SynchronizeBoth(string when)
    {
        for (var i = 0; i < 4; i++) foreach (var each in devices) Synchronize(each);
        Compare(when);
        GetAmounts(device).CopyTo(expected, 0);
        Array.Clear(mayBeTooHigh);
    }

    void UpdateTolerance(SimulatedDevice each)
    {
        var actual = GetAmounts(each);
        // At 0, a merge may have ignored what both devices have spent together beyond that.
        for (var i = 0; i < amounts.Length; i++) mayBeTooHigh[i] |= actual[i] == 0;
    }

    void RecordClaim(string gift)
    {
        available.Add(gift);
        actions.Add($"    takes {gift}");
        if (!device.KnownClaims.Add(gift)) Errors.Add($"{gift} was paid again");
    }

    void FailAfterRequests(int count)
    {
        var client = device.Cloud;
        (client.RequestsBeforeFailure, client.LosesAnswer) = (count, random.Next(2) == 0);
        client.OnFailure = () => client.IsOffline = true;
        actions.Add($"    and the connection fails after {count} requests{(client.LosesAnswer ? ", when the next one is executed" : "")}");
    }

    void Compare(string when)
    {
        var gardens = Array.ConvertAll(devices, each => each.Do(() => CloudSave.LocalGarden.Values));
        foreach (var key in gardens[0].Keys.Union(gardens[1].Keys))
            if (gardens[0].GetValueOrDefault(key) is var one && gardens[1].GetValueOrDefault(key) is var other && one != other)
                Errors.Add($"the devices differ in {key}{when}: {one} and {other}");
        CompareAmounts(when);
    }

    void CompareAmounts(string when)
    {
        var actual = GetAmounts(device);
        for (var i = 0; i < amounts.Length; i++)
            if (actual[i] < expected[i] || (actual[i] > expected[i] && !mayBeTooHigh[i]))
                Errors.Add($"{actual[i]} {amounts[i].Name} instead of {expected[i]}{when}");
        if (device.Do(GameData.GetCurrentLevel) is var reached && reached != level) Errors.Add($"level {reached} instead of {level}{when}");
    }

    void Win()
    {
        for (var i = random.Next(1, 4); i > 0; i--)
        {
            var reached = GameData.GetCurrentLevel() + 1;
            Features.I.OnLevelStart(reached);
            if (Week.Config is not null) for (var found = random.Next(4); found > 0; found--) ((ITileGuests)Week).OnMatch();
            GameData.SetLevel(reached);
            Features.I.OnLevelEnd(new(reached, LevelOutcome.Won, random.Next(1, 4)));
        }
    }

    void Spend()
    {
        Stock.Coins.Change(-Math.Min(Stock.Coins.Count, random.Next(isSpender ? 200_000 : 300)), "spent");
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

    void Claim()
    {
        Pass.MarkSeen();
        if (Pass.State.ClaimableGifts.FirstOrDefault(new PassGift(-1, false)) is { CheckPoint: >= 0 } gift)
            foreach (var name in FindGifts(Pass.Claim(gift).Select(reward => reward.Quantity))) RecordClaim(name);
        Pass.ClaimBank();
    }

    void OpenBoxes()
    {
        while (PendingRewards.Packs.Count > 0)
        {
            var left = FindPendingGifts().ToList();
            PendingRewards.Claim(PendingRewards.NextBox);
            foreach (var gift in FindPendingGifts()) left.Remove(gift);
            left.ForEach(RecordClaim);
        }
    }

    static void GoRacing()
    {
        Race.Join(isByHand: true);
        Race.Finish();
    }

    void PlayFeast()
    {
        if (SpecialWeekManager.I.MasterData is not { } week || SpecialWeekManager.GetGamesLeftToday(week) == 0) return;
        var (day, game) = SpecialWeekManager.GetUserData(week).CurrentLevel;
        SpecialWeekManager.I.OnClear(week);
        if (game == SpecialWeekMasterData.GamesPerLevel - 1) RecordClaim($"the chest of day {day} from {week.StartDateString}");
    }

    void ClaimDay()
    {
        var now = clock.Date;
        foreach (var claim in new[] { DailyReward.Claim.Normal, DailyReward.Claim.Extra })
            if (random.Next(2) == 0 && ClaimCycle.TryClaim(claim, now) is not null) RecordClaim($"the gift of {now:MM-dd} {claim}");
    }

    static void OpenChests()
    {
        foreach (var chest in new HomeChest[] { Features.I.Get<LevelChest>(), Features.I.Get<StarChest>() })
            if (chest.IsFull) new ChestClaim(chest).Pay();
    }

    void TakeAll()
    {
        while (Pass.State.ClaimableGifts.Any()) Claim();
        Race.Finish();
        OpenBoxes();
    }
}
