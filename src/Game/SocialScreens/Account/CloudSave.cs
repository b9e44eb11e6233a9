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

    /// <summary>What this device and the cloud had in common last.</summary>
    static readonly Stored<CommonCopy> common = new("cloudCopy", CommonCopy.None, Fate.Device, AccountJson.Default);

    /// <summary>The account that the player is about to enter, and whether they bring this garden along. It holds also when the window is
    /// closed on the way.</summary>
    static readonly Stored<string> entered = new("cloudEntered", "", Fate.Device);
    static readonly Stored<bool> bringsGarden = new("cloudBringsGarden", false, Fate.Device);

    bool isBusy, isUpToDate;

    public static CloudSave I => Game.Current.Get(() => new CloudSave());

    /// <summary>Whether the account has a copy at all.</summary>
    public static bool IsKept => FirebaseRemoteConfigMgr.SocialServices && UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.Flag(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>This device's garden.</summary>
    public static Garden Here
    {
        get
        {
            Stock.Coins.Keep();
            foreach (var booster in BoosterType.AllBoosters) booster.Stock.Keep();
            return new(Storage.I.AccountValues);
        }
    }

    static bool IsAtRest => StateManager.I is { CurrentStateName: "Home", IsBusy: false, IsShielded: false, ShowingPopups.Count: 0 };

    /// <summary>The garden that lies in a player's document; null when there is none.</summary>
    public static Garden? GardenOf(Fields user) => Garden.Read(user.Map(CopyField), user.Text(VersionField));

    /// <summary>The player has decided which garden the account that they enter now will have.</summary>
    public static void Choose(string account, bool bringsThis) => (entered.Value, bringsGarden.Value) = (account, bringsThis);

    /// <summary>They did not get there.</summary>
    public static void ForgetChoice() => entered.Delete();

    /// <summary>From now on other devices can open the account. Answers whether they will find this garden there.</summary>
    public IEnumerator<Wait> Share(Action<bool> answer)
    {
        bool? isMarked = null;
        UserManager.I.UpdateProfile(new() { [SharedField] = true }, success => isMarked = success);
        yield return Wait.Until(() => isMarked is not null);
        var version = isMarked == true ? UserManager.I.CurrentUser!.Text(VersionField) : "";
        // What another device has written meanwhile is not overwritten: home settles that.
        if (isMarked == true && (version.Length == 0 || version == common.Value.Version)) yield return Wait.For(Push(Here, version));
        answer(common.Value.Account == SocialAccountData.UserID);
    }

    /// <summary>Until it is known, for the first time in this run, what was played on another device. Null where there is no other.</summary>
    public IEnumerator<Wait>? CatchUp()
    {
        var hasOther = common.Value.Account.Length > 0 || entered.Value.Length > 0;
        return isUpToDate || !hasOther ? null : WaitUntilUpToDate();
    }

    /// <summary>Settles what differs between this device and the account, once home is at rest. Where that changes the progress of this
    /// device, the game is built anew.</summary>
    public IEnumerator<Wait> Sync()
    {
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
            using var shield = StateManager.I.EnableShield();
            var account = SocialAccountData.UserID;
            var version = user.Text(VersionField);
            var settled = Settlement.Of(Here, GardenOf(user), version,
                common.Value.Account == account ? common.Value : CommonCopy.None, entered.Value == account ? bringsGarden.Value : null);
            if (settled.IsForCloud)
            {
                yield return Wait.For(Push(settled.Garden, version));
                if (common.Value.Print != settled.Garden.Print) yield break;
            }
            else common.Value = new(account, version, settled.Garden.Print, settled.Garden.Level);
            ForgetChoice();
            if (settled.News.Length > 0) Hint.Show(settled.News);
            if (settled.IsForDevice) GameData.TakeAccount(settled.Garden.Values);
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

    /// <summary>Writes a copy, unless another device was faster.</summary>
    static IEnumerator<Wait> Push(Garden garden, string former)
    {
        var (account, version) = (SocialAccountData.UserID, garden.NextVersion());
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
        common.Value = new(account, version, garden.Print, garden.Level);
    }
}
