using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Keeps a copy of the progress in the player's account, for their other devices. Only accounts that others than this device can open
/// have one. What was gained and spent is sent once home rests, and when the window closes. What was played elsewhere comes in when the player
/// comes home or goes, never in the midst of anything. Where both sides have something new, <see cref="KnownCopies"/> tells what they had in
/// common last, and <see cref="Joining"/> adds what either has changed since.</summary>
public sealed class CloudSave
{
    /// <summary>In the player's document: all values by their keys, and a name that changes with each copy.</summary>
    const string CopyField = "gameData", VersionField = "gameVersion";

    /// <summary>Says that other devices can open this account.</summary>
    const string SharedField = "isShared";

    /// <summary>For so long home keeps back what it would open by itself.</summary>
    const float LongestCatchUp = 3;

    /// <summary>By this name its copies are counted.</summary>
    static readonly Stored<string> device = new("cloudDevice", "", Fate.Device);

    /// <summary>The account that the player is about to enter, and whether they bring this garden along. It holds also when the window is
    /// closed on the way.</summary>
    static readonly Stored<string> entered = new("cloudEntered", "", Fate.Device);
    static readonly Stored<bool> bringsGarden = new("cloudBringsGarden", false, Fate.Device);

    /// <summary>It is told at the next visit of home, when the game was built anew.</summary>
    static readonly Stored<bool> hasSpentTwice = new("cloudSpentTwice", false, Fate.Device);

    /// <summary>What the account had last when this garden was built on it, in this run.</summary>
    string settled = "";

    /// <summary>Home has just been entered, and opens nothing before it is known what was played elsewhere.</summary>
    bool isAwaited = true;

    /// <summary>Something is to be settled, and it has to be asked first what the account has by now.</summary>
    bool isDue, isOutdated;
    bool isBusy, isLeaving;

    public static CloudSave I => Game.Current.Get(() => new CloudSave());

    /// <summary>Whether the account has a copy at all.</summary>
    public static bool IsKept => FirebaseRemoteConfigMgr.SocialServices && UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.GetBool(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>Whether the garden would be found again if this device were lost.</summary>
    public static bool IsSafe => IsKept && (SocialAccountData.HaveAnyProvider || SocialAccountData.IsOpenPassID
        || GardenOf(UserManager.I.CurrentUser!) is { IsOnSeveralDevices: true });

    /// <summary>Where a code was shown, another device may have typed it since.</summary>
    /// <param name="told">Not where the screen that asks has gone.</param>
    public static void LookForOthers(Node screen, Action told)
    {
        if (!IsKept || IsSafe) return;
        UserManager.I.LoadUser(_ =>
        {
            if (screen.IsAlive) told();
        });
    }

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
    public static Garden? GardenOf(Fields user) => Garden.Read(user.GetFields(CopyField), user.GetString(VersionField));

    /// <summary>The player has decided which garden the account that they enter now will have.</summary>
    public static void Choose(string account, bool bringsThis) => (entered.Value, bringsGarden.Value) = (account, bringsThis);

    /// <summary>They did not get there.</summary>
    public static void ForgetChoice() => entered.Delete();

    /// <summary>Notes what this garden begins with, before anything changes in this run.</summary>
    public static void Begin()
    {
        if (new Garden(Storage.I.AccountValues).IsNew) KnownCopies.Begin(Here);
        else EarlierCopy.TakeOver(Here);
    }

    /// <summary>Settles what is left before the game ends. Where the line is slow or cut, the next visit of home does it.</summary>
    /// <param name="patience">For so many seconds the cloud is waited for.</param>
    public static void SettleLast(Game game, double patience)
    {
        var save = game.Get(() => new CloudSave());
        game.Post(() =>
        {
            // Whoever is on the way to another account decides there what becomes of this garden.
            if (entered.Value.Length > 0) return;
            save.isLeaving = true;
            game.Scope.Run(save.Settle(), "Cloud save");
        });
        var begin = Stopwatch.GetTimestamp();
        for (game.Step(0); save.isBusy && Stopwatch.GetElapsedTime(begin).TotalSeconds < patience; game.Step(0)) Thread.Sleep(1);
        // Other answers may have come in meanwhile.
        game.Get<Storage>().Save();
    }

    /// <summary>From now on other devices can open the account. Answers whether they will find this garden there.</summary>
    public IEnumerator<Wait> Share(Action<bool> answer)
    {
        bool? isMarked = null;
        UserManager.I.UpdateProfile(new() { [SharedField] = true }, success => isMarked = success);
        yield return Wait.Until(() => isMarked is not null);
        // What another device has written meanwhile is not overwritten: home settles that.
        if (isMarked == true) yield return Wait.For(Exchange(UserManager.I.CurrentUser!));
        answer(isMarked == true && settled.Length > 0 && !HasNews);
    }

    /// <summary>Until it is known what was played on another device since the last visit. Null where there is none, or nothing.</summary>
    public IEnumerator<Wait>? CatchUp()
    {
        var hasOther = KnownCopies.Exist || EarlierCopy.Exists || entered.Value.Length > 0;
        return isAwaited && hasOther ? WaitUntilUpToDate() : null;
    }

    /// <summary>The player comes home: settles what differs between this device and the account. Where that changes what they see, the game is
    /// built anew.</summary>
    public IEnumerator<Wait> Sync()
    {
        isAwaited |= LoginManager.IsLoggedIn;
        isOutdated = true;
        return Settle();
    }

    /// <summary>Something was gained or spent: the account gets it once home rests, and what follows meanwhile right after it.</summary>
    public IEnumerator<Wait> Settle()
    {
        isDue = true;
        if (isBusy) yield break;
        isBusy = true;
        try
        {
            while (isDue && !Storage.I.IsClosed)
            {
                // Who plays is forgotten when a line is cut.
                if (isOutdated || UserManager.I.CurrentUser is null)
                {
                    isOutdated = false;
                    var loaded = new Reply<Document>(UserManager.I.LoadUser);
                    yield return loaded;
                }
                // Who is not signed in yet will be in a moment.
                isAwaited &= !LoginManager.IsLoggedIn || (IsKept && HasNews);
                if (!IsKept) yield break;
                yield return Wait.Until(() => IsAtRest || isOutdated || isLeaving);
                // Else they seem to be spent where the gardens are joined.
                if (TeamFee.IsOpen) yield return Wait.For(SocialGuildManager.I.SettleFee());
                if (isOutdated || UserManager.I.CurrentUser is not { } user) continue;
                isDue = false;
                yield return Wait.For(Exchange(user));
            }
        }
        finally
        {
            isBusy = false;
        }
    }

    /// <summary>The account may have something that this garden is not built on.</summary>
    bool HasNews => entered.Value.Length > 0 || UserManager.I.CurrentUser?.GetString(VersionField) != settled;

    /// <summary>Whether what the player sees may change now.</summary>
    bool MayChange => isLeaving ? StateManager.I.CurrentStateName == "Home"
        : HomePopupSequence.IsFree() && (isAwaited || entered.Value.Length > 0);

    IEnumerator<Wait> WaitUntilUpToDate()
    {
        var end = Game.Current.Clock.Game + LongestCatchUp;
        yield return Wait.Until(() => !isAwaited || Game.Current.Clock.Game > end);
        // From here on the player is busy.
        isAwaited = false;
    }

    /// <summary>Goes on with what this device and the account have together, and sends it where the account lacks any of it.</summary>
    /// <param name="user">The player's document as it was last read.</param>
    IEnumerator<Wait> Exchange(Fields user)
    {
        if (hasSpentTwice.Value && !isLeaving)
        {
            Hint.Show("You played on two devices\nand spent more than you had.");
            hasSpentTwice.Delete();
        }
        var (here, cloud, version) = (Here, GardenOf(user), user.GetString(VersionField));
        if (cloud is { IsWhole: true }) EarlierCopy.TakeOver(cloud, version);
        var (next, isOverspent) = HasNews ? Join(here, cloud) : (here, false);
        var isOther = entered.Value == SocialAccountData.UserID;
        var (isChanged, mayChange) = (isOther || !next.LooksLike(here), MayChange);
        isAwaited = false;
        if (isChanged && !mayChange) yield break;
        if (cloud is { IsWhole: true } && HasNews) KnownCopies.Add(cloud);
        hasSpentTwice.Value |= isOverspent;
        EarlierCopy.Forget();
        // The choice is made. Made once more, it would undo what others play meanwhile.
        ForgetChoice();
        if (!device.Exists) device.Value = $"{Guid.NewGuid():N}";
        // A device that has never sent a copy does so: the others see by it that they are not alone.
        var isSent = cloud?.Print == next.Print && next.CopiesOf(device.Value) > 0;
        if (!isSent)
        {
            next = next.NextCopyOf(device.Value);
            KnownCopies.Add(next);
        }
        settled = version;
        if (isChanged) Take(next, isOther);
        else next.KeepCopies();
        // Else, if the power fails now, this device takes its own copy for another's.
        Storage.I.Save();
        if (!isSent) yield return Wait.For(Send(next, version));
    }

    /// <summary>The garden that this device goes on with, and whether both have spent the same.</summary>
    /// <param name="cloud">Null while the account has no copy.</param>
    static (Garden Next, bool IsOverspent) Join(Garden here, Garden? cloud)
    {
        if (cloud is null) return (here, false);
        if (entered.Value == SocialAccountData.UserID) return (bringsGarden.Value ? here.After(cloud) : cloud, false);
        if (!cloud.IsWhole) return (here, false);
        var joining = new Joining(KnownCopies.CommonTo(here, cloud), Storage.I.FateOf);
        var joined = joining.Join(here, cloud);
        // Flowers and stars are taken by the chests that they fill: nobody has spent them.
        return (joined, Stocks.Any(stock => joining.SpentTwice.Contains(stock.Key)));
    }

    /// <summary>What this device alone knows stays, such as coins of which nobody can tell yet whether they are spent, unless the account is
    /// another one.</summary>
    void Take(Garden garden, bool isOther)
    {
        KeptLevel.Forget();
        Storage.I.TakeAccount(garden.Values, isOther);
        if (isLeaving) Storage.I.Close();
        else Renewal.Begin();
    }

    /// <summary>Puts a garden in the place of the one that the account has, unless another device was faster: then that one's is settled, too.
    /// Whether it arrived is seen in what the account has later: the answer may get lost.</summary>
    IEnumerator<Wait> Send(Garden garden, string former)
    {
        var (account, version) = (SocialAccountData.UserID, garden.Print);
        var written = new Reply<Document>(answer => Game.Current.Get<ICloud>().Documents.Transact($"{Collection.User}/{account}", user =>
        {
            if (user.Fields.GetString(VersionField) != former) return null;
            var copy = new Fields();
            foreach (var key in user.Fields.GetFields(CopyField)?.Keys ?? Enumerable.Empty<string>()) copy[key] = Marker.Delete;
            foreach (var (key, text) in garden.Values) copy[key] = text;
            return new() { [CopyField] = copy, [VersionField] = version };
        }, answer));
        yield return written;
        if (!written.Succeeded || SocialAccountData.UserID != account) yield break;
        var user = written.Value!.Fields;
        UserManager.I.UpdateCurrentUser(new() { [CopyField] = user.GetFields(CopyField), [VersionField] = user.GetString(VersionField) });
        if (user.GetString(VersionField) == version) settled = version;
        else isDue = true;
    }
}
