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

/// <summary>A random life of somebody who plays one garden on two devices, over the end of a month, of seasons and of a year. What either device
/// has earned, spent and bought is written down: in the end both must have it, and no gift was paid to who could know that it was taken.</summary>
sealed class TwoDevices : IDisposable
{
    const int Steps = 60, PriceOfTeam = 1000;

    static readonly GiftRule gift = TeamGift.Coins.Rule;

    /// <summary>Whose garden it is, and who comes to play on one of the devices.</summary>
    const string Owner = "Ada", Guest = "Ben";

    /// <summary>What is earned and spent.</summary>
    static readonly (string Name, Func<int> Stored)[] counts =
    [
        ("coins", () => Stock.Coins.Count),
        ("hints", () => BoosterType.Hint.Stock.Count),
        ("flowers", () => GameData.LevelChestFlowers),
        ("stars", () => GameData.StarChestStars),
        ("coins in the piggy bank", PiggyBankController.GetPiggybankProgress),
    ];

    readonly Random random;
    readonly Almanac almanac = new();
    readonly HandClock clock = new();
    readonly CloudHost cloud;
    readonly TemporaryFolder people = new();
    readonly PlayedDevice[] devices;
    readonly int[] owed;
    readonly List<string> diary = [];

    /// <summary>Gifts that some device has had open, and those that whoever opens the account can know to be taken.</summary>
    readonly HashSet<string> earned = [], told = [];
    readonly string account;
    readonly Func<PlayedDevice> meetFriend;
    PlayedDevice device;
    /// <summary>Where both devices have spent the same, it is forgiven until they have met.</summary>
    readonly bool[] isForgiven = new bool[counts.Length];
    readonly bool isSpender;
    int level;
    DateTime nextAsk;

    public TwoDevices(int seed)
    {
        random = new(seed);
        isSpender = seed % 5 == 0;
        clock.Date = new DateTime(2026, 12, 17, 9, 0, 0).AddDays(random.Next(12));
        cloud = new(new SqliteDatabase(), time: clock);
        var (world, key, known) = (new World(clock), new DeviceKey(), new LocalPeople(people.Path));
        device = new(random, world, clock, cloud, key, almanac, known, account: null);
        device.SignIn(Owner);
        meetFriend = () => new(random, world, clock, cloud, new(), almanac, known, account: null);
        devices = [device, new(random, world, clock, cloud, key, almanac, known, device.Account)];
        account = device.Account;
        owed = Count(device);
        level = devices[1].Do(GameData.GetCurrentLevel);
    }

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();
    static WeeklyChallengeGameEvent Week => Features.I.Get<WeeklyChallengeGameEvent>();
    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    string Now => $"{clock.Date:MM-dd HH:mm} {Array.IndexOf(devices, device)}";

    public List<string> Wrong { get; } = [];

    /// <summary>What was done, for whoever looks for a fault.</summary>
    public IReadOnlyList<string> Diary => diary;

    public void Live()
    {
        for (var step = 0; step < Steps; step++)
        {
            if (random.Next(4) == 0) device = devices[random.Next(2)];
            if (isForgiven.Contains(true) && random.Next(6) == 0) Meet(" when both had met");
            switch (random.Next(18))
            {
                case < 4: Act("wins", Win); break;
                case 4: Act("spends", Spend); break;
                case 5: Act("buys", Buy); break;
                case 6: Act("looks at the pass", () => Pass.Look()); break;
                case 7: Act("claims", Claim); break;
                case 8: Act("opens boxes", OpenBoxes); break;
                case 9: Act("races", GoRacing); break;
                case 10: Act("plays the feast", PlayFeast); break;
                case 11: Act("comes for the day", ClaimDay); break;
                case 12: Act("opens chests", OpenChests); break;
                case 13: LetTimePass(); break;
                case 14 when random.Next(4) == 0: BeginAnew(); break;
                case 15: ChangeDevice(); break;
                case 16 when random.Next(4) == 0: FoundTeams(); break;
                default: ComeHome(); break;
            }
        }
        Meet("");
        foreach (var each in devices)
        {
            device = each;
            for (var i = 0; i < 2; i++) Act("takes all that is open", TakeAll);
            Meet(" after all was taken");
        }
        foreach (var gift in earned.Except(told)) Wrong.Add($"{gift} was never paid");
    }

    public void Dispose()
    {
        foreach (var each in devices) each.Dispose();
        cloud.Dispose();
        people.Dispose();
    }

    void Act(string what, Action action)
    {
        diary.Add($"{Now} {what}");
        // Progress may be settled in any frame between.
        device.Do(() =>
        {
            var before = Array.ConvertAll(counts, count => count.Stored());
            action();
            for (var i = 0; i < counts.Length; i++)
            {
                var change = counts[i].Stored() - before[i];
                owed[i] += change;
                isForgiven[i] |= owed[i] < 0 || (change < 0 && change == -before[i]);
            }
            foreach (var gift in Open()) earned.Add(gift);
        });
        level = Math.Max(level, device.Do(GameData.GetCurrentLevel));
    }

    static int[] Count(PlayedDevice each) => each.Do(() => Array.ConvertAll(counts, count => count.Stored()));

    IEnumerable<string> Open() => InBoxes().Concat(Pass.Progress.OpenCount == 0 ? [] : NamesOf(Pass.Standing.Owed.Select(reward => reward.Quantity)));

    string[] InBoxes() => [.. NamesOf(PendingRewards.Packs.SelectMany(pack => pack.Rewards).Select(reward => reward.Amount))];

    IEnumerable<string> NamesOf(IEnumerable<int> coins) => coins.Select(almanac.GiftOf).OfType<string>();

    void LetTimePass()
    {
        var hours = random.Next(1, random.Next(8) == 0 ? 800 : 40);
        diary.Add($"{hours} hours pass");
        clock.Pass(TimeSpan.FromHours(hours));
        foreach (var each in devices.Where(each => each.IsOpen)) each.Do(() => { }, seconds: 1.1f);
    }

    void ComeHome()
    {
        diary.Add($"{Now} comes home");
        if (random.Next(5) == 0) device.Close();
        switch (random.Next(5))
        {
            case < 2:
                (device.Cloud.Left, device.Cloud.LosesAnswer) = (random.Next(3), random.Next(2) == 0);
                diary.Add($"    and the line fails after {device.Cloud.Left}{(device.Cloud.LosesAnswer ? ", when all is done" : "")}");
                device.VisitHome();
                device.Cloud.Left = -1;
                break;
            case 2:
                device.Do(() => { }, seconds: 0.3f);
                device.VisitHome(random.NextSingle());
                diary.Add("    and the power fails");
                device.Die();
                break;
            default:
                Settle(device);
                return;
        }
        NoteForgiven(device);
    }

    /// <summary>Does something at home, closes the window, at once or after a rest, and goes on at the other device: all of it is there.</summary>
    void ChangeDevice()
    {
        Settle(device);
        switch (random.Next(5))
        {
            case 0: Act("comes for the day before going", ClaimDay); break;
            case 1: Act("opens chests before going", OpenChests); break;
            case 2: Act("claims before going", Claim); break;
            case 3: Act("opens boxes before going", OpenBoxes); break;
            default: Act("spends before going", Spend); break;
        }
        if (random.Next(2) == 0) device.Do(() => { }, seconds: 3);
        device.Close();
        told.UnionWith(device.Known);
        device = devices[1 - Array.IndexOf(devices, device)];
        diary.Add($"{Now} goes on");
        // What it had begun to settle comes to its end first.
        device.Do(() => { }, seconds: 2);
        device.VisitHome();
        device.Known.UnionWith(told);
        NoteForgiven(device);
        CompareCounts(" on the other device");
    }

    /// <summary>Founds a team on both devices at once, perhaps while the line of one is cut: the account gets one, and pays for one.</summary>
    void FoundTeams()
    {
        // Often there are not enough coins for two.
        if (random.Next(2) == 0)
            Act("saves up for a team", () => Stock.Coins.Change(PriceOfTeam + random.Next(PriceOfTeam) - Stock.Coins.Count, "set"));
        Meet(" before a team was founded");
        if (owed[0] < PriceOfTeam) return;
        if (random.Next(2) == 0) (device.Cloud.Left, device.Cloud.LosesAnswer) = (0, random.Next(2) == 0);
        diary.Add($"{Now} founds a team{(device.Cloud.Left < 0 ? "" : device.Cloud.LosesAnswer ? " and never hears of it" : " in a cut")}, and so does the other");
        foreach (var each in devices)
        {
            each.Do(() => SocialGuildManager.I.CreateGuild(
                new() { ["name"] = $"Roses {Array.IndexOf(devices, each)}", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }));
        }
        foreach (var each in devices) each.Do(() => { }, seconds: 3);
        foreach (var each in devices) each.Do(SocialPopUpManager.HideAllPopUp, seconds: 1);
        device.Cloud.Left = -1;
        owed[0] -= PriceOfTeam;
        Meet(" after a team was founded");
        TakeGift();
        device.Do(SocialGuildManager.I.LeaveGuild, seconds: 3);
        foreach (var each in devices) Settle(each);
    }

    /// <summary>Claims what a friend in the team has sent while the line is cut, and then on the other device, too: it is paid once.</summary>
    void TakeGift()
    {
        if (clock.Date < nextAsk) return;
        nextAsk = clock.Date + gift.Cooldown + TimeSpan.FromHours(1);
        using var friend = meetFriend();
        friend.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Mia", ["country"] = "CH" }), seconds: 1);
        var team = device.Do(() => SocialAccountData.GuildId);
        friend.Do(() => GuildManager.I.GetInfo(team, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), seconds: 3);
        device.Do(() => TeamChat.I.Ask(TeamGift.Coins), seconds: 1);
        friend.Do(() => { }, seconds: 1);
        friend.Do(() => TeamChat.I.Lines.Where(line => line.Kind == ChatKind.Ask).ToList().ForEach(TeamChat.I.Help), seconds: 1);
        foreach (var each in devices) each.Do(() => { }, seconds: 1);
        if (device.Do(() => SocialMailManager.I.Gifts.Count) != 1)
        {
            Wrong.Add("the team's gift has not come");
            return;
        }
        (device.Cloud.Left, device.Cloud.LosesAnswer) = (0, random.Next(2) == 0);
        diary.Add($"{Now} claims a gift of the team in a cut{(device.Cloud.LosesAnswer ? ", when all is done" : "")}, and so does the other device");
        foreach (var each in devices.OrderBy(each => each != device))
            each.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), seconds: 3);
        device.Cloud.Left = -1;
        device.Close();
        owed[0] += gift.Amount;
        Meet(" after a gift of the team");
    }

    /// <summary>Loses all progress on one device, alone or with the account of somebody who was to go on with this garden there.</summary>
    void BeginAnew()
    {
        Settle(device);
        if (random.Next(2) == 0)
        {
            diary.Add($"{Now} is wiped");
            device.Do(GameData.DeleteDeviceData, seconds: 3);
        }
        else
        {
            diary.Add($"{Now} gets a second account, which is deleted");
            device.SignIn(Guest);
            var second = device.Account;
            device.Do(Spend);
            device.DeleteAccount();
            if (second == account || device.Account == second) Wrong.Add("there was no second account, or it is still there");
            if (device.Account != account) device.SignIn(Owner);
            if (device.Account != account) Wrong.Add("the owner is not back");
        }
        if (random.Next(2) == 0) Act("wins", Win);
        Settle(device);
    }

    /// <summary>Whoever comes home over a good line knows what the cloud knows, and tells it what they know.</summary>
    void Settle(PlayedDevice each)
    {
        if (!each.Settle()) Wrong.Add("the garden never gets to the cloud");
        each.Known.UnionWith(told);
        told.UnionWith(each.Known);
        NoteForgiven(each);
    }

    /// <summary>Both come home until they have the same garden. What was forgiven is settled by then: from here on each coin is looked for
    /// again.</summary>
    void Meet(string when)
    {
        for (var i = 0; i < 4; i++) foreach (var each in devices) Settle(each);
        Compare(when);
        Count(device).CopyTo(owed, 0);
        Array.Clear(isForgiven);
    }

    void NoteForgiven(PlayedDevice each)
    {
        var have = Count(each);
        for (var i = 0; i < counts.Length; i++) isForgiven[i] |= have[i] == 0 && owed[i] != 0;
    }

    void Take(string gift)
    {
        earned.Add(gift);
        diary.Add($"    takes {gift}");
        if (!device.Known.Add(gift)) Wrong.Add($"{gift} was paid again");
    }

    void Compare(string when)
    {
        var gardens = Array.ConvertAll(devices, each => each.Do(() => CloudSave.Here.Values));
        foreach (var key in gardens[0].Keys.Union(gardens[1].Keys))
            if (gardens[0].GetValueOrDefault(key) is var one && gardens[1].GetValueOrDefault(key) is var other && one != other)
                Wrong.Add($"the devices differ in {key}{when}: {one} and {other}");
        CompareCounts(when);
    }

    void CompareCounts(string when)
    {
        var have = Count(device);
        for (var i = 0; i < counts.Length; i++)
            if (have[i] < owed[i] || (have[i] > owed[i] && !isForgiven[i])) Wrong.Add($"{have[i]} {counts[i].Name} instead of {owed[i]}{when}");
        if (device.Do(GameData.GetCurrentLevel) is var reached && reached != level) Wrong.Add($"level {reached} instead of {level}{when}");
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
        Pass.Look();
        if (Pass.Standing.ReadyGifts.FirstOrDefault(new PassGift(-1, false)) is { CheckPoint: >= 0 } gift)
            foreach (var name in NamesOf(Pass.Claim(gift).Select(reward => reward.Quantity))) Take(name);
        Pass.ClaimBank();
    }

    void OpenBoxes()
    {
        while (PendingRewards.Packs.Count > 0)
        {
            var left = InBoxes().ToList();
            PendingRewards.Claim(PendingRewards.First);
            foreach (var gift in InBoxes()) left.Remove(gift);
            left.ForEach(Take);
        }
    }

    static void GoRacing()
    {
        Race.Join(isByHand: true);
        Race.Finish();
    }

    void PlayFeast()
    {
        if (SpecialWeekManager.I.MasterData is not { } week || SpecialWeekManager.GamesOfToday(week) == 0) return;
        var (day, game) = SpecialWeekManager.GetUserData(week).CurrentLevel;
        SpecialWeekManager.I.OnClear(week);
        if (game == SpecialWeekMasterData.GamesPerLevel - 1) Take($"the chest of day {day} from {week.StartDateString}");
    }

    void ClaimDay()
    {
        var now = clock.Date;
        foreach (var claim in new[] { DailyReward.Claim.Normal, DailyReward.Claim.Extra })
            if (random.Next(2) == 0 && ClaimCycle.TryClaim(claim, now) is not null) Take($"the gift of {now:MM-dd} {claim}");
    }

    static void OpenChests()
    {
        foreach (var chest in new HomeChest[] { Features.I.Get<LevelChest>(), Features.I.Get<StarChest>() })
            if (chest.IsFull) new ChestClaim(chest).Pay();
    }

    void TakeAll()
    {
        while (Pass.Standing.ReadyGifts.Any()) Claim();
        Race.Finish();
        OpenBoxes();
    }
}
