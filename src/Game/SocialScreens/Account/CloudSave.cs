using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Keeps a copy of the progress in the player's account, for their other devices. Only accounts that others than this device can open
/// have one. What differs is settled while home is at rest, never in the midst of a level.</summary>
public sealed class CloudSave
{
    /// <summary>In the player's document: all values by their keys, and a name that changes with each copy.</summary>
    const string CopyField = "gameData", VersionField = "gameVersion";

    /// <summary>Says that other devices can open this account.</summary>
    const string SharedField = "isShared";

    /// <summary>For so long home keeps back what it would open by itself.</summary>
    const float LongestCatchUp = 3;

    /// <summary>For so long a closed window waits for the cloud.</summary>
    static readonly TimeSpan longestFarewell = TimeSpan.FromSeconds(0.5);

    /// <summary>By this name its copies are counted.</summary>
    static readonly Stored<string> device = new("cloudDevice", "", Fate.Device);

    /// <summary>The account that the player is about to enter, and whether they bring this garden along. It holds also when the window is
    /// closed on the way.</summary>
    static readonly Stored<string> entered = new("cloudEntered", "", Fate.Device);
    static readonly Stored<bool> bringsGarden = new("cloudBringsGarden", false, Fate.Device);

    /// <summary>What the version before had in common with the cloud. It knew no more of it than this.</summary>
    static readonly Stored<CommonCopy> former = new("cloudCopy", new("", ""), Fate.Device, AccountJson.Default);

    /// <summary>It is told at the next visit of home, when the game was built anew.</summary>
    static readonly Stored<bool> hasSpentTwice = new("cloudSpentTwice", false, Fate.Device);

    bool isBusy, isUpToDate;

    public static CloudSave I => Game.Current.Get(() => new CloudSave());

    /// <summary>Whether the account has a copy at all.</summary>
    public static bool IsKept => FirebaseRemoteConfigMgr.SocialServices && UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.Flag(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>Whether the garden would be found again if this device were lost.</summary>
    public static bool IsSafe => IsKept && (SocialAccountData.HaveAnyProvider || SocialAccountData.IsOpenPassID
        || GardenOf(UserManager.I.CurrentUser!) is { IsOnSeveralDevices: true });

    /// <summary>This device's garden.</summary>
    public static Garden Here
    {
        get
        {
            foreach (var stock in Stocks) stock.Keep();
            return new(Storage.I.AccountValues);
        }
    }

    static IEnumerable<Stock> Stocks => BoosterType.AllBoosters.Select(booster => booster.Stock).Prepend(Stock.Coins);

    internal static bool IsAtRest => StateManager.I is { CurrentStateName: "Home", IsBusy: false, IsShielded: false, ShowingPopups.Count: 0 };

    /// <summary>The garden that lies in a player's document; null when there is none.</summary>
    public static Garden? GardenOf(Fields user) => Garden.Read(user.Map(CopyField), user.Text(VersionField));

    /// <summary>The player has decided which garden the account that they enter now will have.</summary>
    public static void Choose(string account, bool bringsThis) => (entered.Value, bringsGarden.Value) = (account, bringsThis);

    /// <summary>They did not get there.</summary>
    public static void ForgetChoice() => entered.Delete();

    /// <summary>Notes what this garden begins with, before anything changes in this run.</summary>
    public static void Begin()
    {
        if (new Garden(Storage.I.AccountValues).IsNew) KnownCopies.Begin(Here);
        // Nothing was played since the version before has settled it.
        else if (former.Exists && former.Value.Print == Here.Print) KnownCopies.Add(Here);
    }

    /// <summary>Sends what the account lacks before the game ends. Where the line is slow or cut, or another device was faster, the next visit of
    /// home settles it.</summary>
    public static void SendLast(Game game)
    {
        Routine? sending = null;
        game.Post(() => sending = game.Scope.Run(SendRest(), "Cloud save"));
        var begin = Stopwatch.GetTimestamp();
        for (game.Step(0); sending is { IsRunning: true } && Stopwatch.GetElapsedTime(begin) < longestFarewell; game.Step(0)) Thread.Sleep(1);
        // Other answers may have come in meanwhile.
        game.Get<Storage>().Save();
    }

    /// <summary>From now on other devices can open the account. Answers whether they will find this garden there.</summary>
    public IEnumerator<Wait> Share(Action<bool> answer)
    {
        bool? isMarked = null;
        UserManager.I.UpdateProfile(new() { [SharedField] = true }, success => isMarked = success);
        yield return Wait.Until(() => isMarked is not null);
        var isSaved = false;
        // What another device has written meanwhile is not overwritten: home settles that.
        if (isMarked == true && (GardenOf(UserManager.I.CurrentUser!) is not { } cloud || KnownCopies.Contain(cloud)))
            yield return Wait.For(Push(UserManager.I.CurrentUser!.Text(VersionField), arrived: () => isSaved = true));
        answer(isSaved);
    }

    /// <summary>Until it is known, for the first time in this run, what was played on another device. Null where there is no other.</summary>
    public IEnumerator<Wait>? CatchUp()
    {
        var hasOther = KnownCopies.Exist || former.Exists || entered.Value.Length > 0;
        return isUpToDate || !hasOther ? null : WaitUntilUpToDate();
    }

    /// <summary>Settles what differs between this device and the account, once home is at rest. Where that changes the progress of this
    /// device, the game is built anew.</summary>
    public IEnumerator<Wait> Sync()
    {
        // Who plays is forgotten when a line is cut.
        if (UserManager.I.CurrentUser is null) yield return new Reply<Document>(UserManager.I.LoadUser);
        // Where there is no copy, home has nothing to wait for.
        isUpToDate |= UserManager.I.CurrentUser is not null && !IsKept;
        if (isBusy || !IsKept) yield break;
        isBusy = true;
        try
        {
            do
            {
                yield return Wait.Until(() => IsAtRest);
                var loaded = new Reply<Document>(UserManager.I.LoadUser);
                yield return loaded;
                if (!loaded.Succeeded) yield break;
            }
            while (!IsAtRest);
            if (UserManager.I.CurrentUser is not { } user) yield break;
            if (hasSpentTwice.Value) Hint.Show("You played on two devices\nand spent more than you had.");
            hasSpentTwice.Delete();
            using var shield = StateManager.I.EnableShield();
            var (here, cloud) = (Here, GardenOf(user));
            if (cloud is { IsWhole: true } && former.Value.Version == user.Text(VersionField)) KnownCopies.Add(cloud);
            var settled = Settle(here, cloud);
            if (cloud is { IsWhole: true }) KnownCopies.Add(cloud);
            former.Delete();
            // The choice is made. Made once more, it would undo what others play meanwhile.
            ForgetChoice();
            // Where this device takes something over, what others lack is sent when home is at rest the next time.
            if (settled.Print != here.Print) GameData.TakeAccount(settled.Values);
            else if (cloud?.Print != here.Print) yield return Wait.For(Push(user.Text(VersionField)));
        }
        finally
        {
            (isBusy, isUpToDate) = (false, true);
        }
    }

    IEnumerator<Wait> WaitUntilUpToDate()
    {
        var end = Game.Current.Clock.Game + LongestCatchUp;
        yield return Wait.Until(() => isUpToDate || Game.Current.Clock.Game > end);
    }

    /// <summary>The garden that this device goes on with.</summary>
    /// <param name="cloud">Null while the account has no copy.</param>
    static Garden Settle(Garden here, Garden? cloud)
    {
        if (cloud is null) return here;
        if (entered.Value == SocialAccountData.UserID) return bringsGarden.Value ? here.After(cloud) : cloud;
        if (!cloud.IsWhole) return here;
        var joining = new Joining(KnownCopies.CommonTo(here, cloud), Storage.I.IsCount);
        var joined = joining.Join(here, cloud);
        // Flowers and stars are taken by the chests that they fill: nobody has spent them.
        hasSpentTwice.Value |= Stocks.Any(stock => joining.SpentTwice.Contains(stock.Key));
        return joined;
    }

    /// <summary>Only where this garden is built on the one that the cloud has.</summary>
    static IEnumerator<Wait> SendRest()
    {
        if (!IsKept || Storage.I.IsClosed || entered.Value.Length > 0) yield break;
        var user = UserManager.I.CurrentUser!;
        if (GardenOf(user) is { } cloud && (cloud.Print == Here.Print || !KnownCopies.Contain(cloud))) yield break;
        yield return Wait.For(Push(user.Text(VersionField)));
    }

    /// <summary>Writes a copy of this garden, unless another device was faster. Whether it arrived is seen in what the cloud has later: the answer
    /// may get lost.</summary>
    static IEnumerator<Wait> Push(string former, Action? arrived = null)
    {
        if (!device.Exists) device.Value = $"{Guid.NewGuid():N}";
        new Stored<int>(Garden.KeyOfCopies(device.Value), 0, Fate.Account).Value++;
        var garden = Here;
        var (account, version) = (SocialAccountData.UserID, garden.Print);
        KnownCopies.Add(garden);
        // Else, if the power fails now, this device takes its own copy for another's.
        Storage.I.Save();
        var written = new Reply<Document>(answer => Game.Current.Get<ICloud>().Documents.Transact($"{Collection.User}/{account}", user =>
        {
            if (user.Fields.Text(VersionField) != former) return null;
            var copy = new Fields();
            foreach (var key in user.Fields.Map(CopyField)?.Keys ?? Enumerable.Empty<string>()) copy[key] = Marker.Delete;
            foreach (var (key, text) in garden.Values) copy[key] = text;
            return new() { [CopyField] = copy, [VersionField] = version };
        }, answer));
        yield return written;
        if (!written.Succeeded || written.Value!.Fields.Text(VersionField) != version) yield break;
        UserManager.I.UpdateCurrentUser(new() { [CopyField] = written.Value.Fields.Map(CopyField), [VersionField] = version });
        arrived?.Invoke();
    }
}
