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

/// <summary>Synchronizes the player's progress with a copy in their account, if other devices can open it. Sends changes when the home screen is idle
/// and when the window closes. Loads changes of other devices only when the player enters the home screen or closes the game, never in the middle of
/// anything. If both sides have changed, <see cref="GardenMerge"/> combines them, based on the last common copy in
/// <see cref="KnownCopies"/>.</summary>
public sealed class CloudSave
{
    /// <summary>Fields of the player's document: all values by key, and their hash, which serves as the version of the copy.</summary>
    const string CopyField = "gameData", VersionField = "gameVersion";

    /// <summary>Field of the player's document: whether other devices can open the account.</summary>
    const string SharedField = "isShared";

    /// <summary>Maximum time in seconds for which the home screen waits before it opens anything automatically.</summary>
    const float MaxCatchUpTime = 3;

    /// <summary>Random id under which the copies of this device are counted.</summary>
    static readonly Stored<string> deviceId = new("cloudDevice", "", StorageScope.Device);

    /// <summary>The account that is being entered, and whether it takes over this device's garden. Stored, because the game may be closed before that
    /// has happened.</summary>
    static readonly Stored<string> enteredAccount = new("cloudEntered", "", StorageScope.Device);
    static readonly Stored<bool> keepsGarden = new("cloudBringsGarden", false, StorageScope.Device);

    /// <summary>Stored, because the game restarts before it can tell the player.</summary>
    static readonly Stored<bool> hasOverspent = new("cloudSpentTwice", false, StorageScope.Device);

    /// <summary>The account's version that this garden includes, in this run of the game.</summary>
    string syncedVersion = "";

    /// <summary>True from entering the home screen until it is known what was played on other devices.</summary>
    bool isCatchingUp = true;

    /// <summary>Whether there may be changes to exchange, and whether the account's document has to be read again first.</summary>
    bool hasChanges, isOutdated;
    bool isSyncing, isClosing;

    public static CloudSave I => Game.Current.Get(() => new CloudSave());

    /// <summary>Whether the account has a copy of the progress.</summary>
    public static bool IsEnabled => FirebaseRemoteConfigMgr.SocialServices && UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.GetBool(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>Whether the garden could be restored if this device were lost.</summary>
    public static bool IsRecoverable => IsEnabled && (SocialAccountData.HaveAnyProvider || SocialAccountData.IsOpenPassID
        || ReadGarden(UserManager.I.CurrentUser!) is { IsOnSeveralDevices: true });

    /// <summary>Reads the account again, because another device may have used a code since.</summary>
    /// <param name="onChecked">Not called if <paramref name="screen"/> has been closed.</param>
    public static void CheckForOtherDevices(Node screen, Action onChecked)
    {
        if (!IsEnabled || IsRecoverable) return;
        UserManager.I.LoadUser(_ =>
        {
            if (screen.IsAlive) onChecked();
        });
    }

    public static GardenSnapshot LocalGarden
    {
        get
        {
            foreach (var stock in Stocks) stock.EnsureStored();
            return new(Storage.I.AccountValues);
        }
    }

    static IEnumerable<Stock> Stocks => BoosterType.AllBoosters.Select(booster => booster.Stock).Prepend(Stock.Coins);

    internal static bool IsHomeIdle => StateManager.I is { CurrentStateName: "Home", IsBusy: false, IsInputBlocked: false, ShowingPopups.Count: 0 };

    /// <summary>Reads the garden in a player's document. Returns null if there is none.</summary>
    public static GardenSnapshot? ReadGarden(Fields user) => GardenSnapshot.Read(user.GetFields(CopyField), user.GetString(VersionField));

    /// <summary>Stores which garden the account that is being entered will have.</summary>
    public static void SetChoice(string account, bool keepsThis) => (enteredAccount.Value, keepsGarden.Value) = (account, keepsThis);

    /// <summary>Called when the account has not been entered.</summary>
    public static void ForgetChoice() => enteredAccount.Delete();

    /// <summary>Stores the initial values of a new garden. Must be called before anything changes.</summary>
    public static void Initialize()
    {
        if (new GardenSnapshot(Storage.I.AccountValues).IsNew) KnownCopies.SetInitialValues(LocalGarden);
        else LegacyCopy.AddIfMatching(LocalGarden);
    }

    /// <summary>Sends the last changes before the game ends. If the connection is slow or lost, the next visit of the home screen does it.</summary>
    /// <param name="timeout">Maximum time in seconds to wait for the cloud.</param>
    public static void SaveBeforeExit(Game game, double timeout)
    {
        var save = game.Get(() => new CloudSave());
        game.Post(() =>
        {
            // While another account is being entered, the player's choice decides what happens to this garden.
            if (enteredAccount.Value.Length > 0) return;
            save.isClosing = true;
            game.Scope.Run(save.SaveChanges(), "Cloud save");
        });
        var start = Stopwatch.GetTimestamp();
        for (game.Step(0); save.isSyncing && Stopwatch.GetElapsedTime(start).TotalSeconds < timeout; game.Step(0)) Thread.Sleep(1);
        // Other responses may have changed stored values meanwhile.
        game.Get<Storage>().Save();
    }

    /// <summary>Allows other devices to open the account. The callback receives whether they will find this garden there.</summary>
    public IEnumerator<Wait> Share(Action<bool> callback)
    {
        bool? isShared = null;
        UserManager.I.UpdateProfile(new() { [SharedField] = true }, success => isShared = success);
        yield return Wait.Until(() => isShared is not null);
        // Does not overwrite changes of other devices: the next visit of the home screen merges them.
        if (isShared == true) yield return Wait.For(Exchange(UserManager.I.CurrentUser!));
        callback(isShared == true && syncedVersion.Length > 0 && !HasRemoteChanges);
    }

    /// <summary>Waits until it is known what was played on other devices. Returns null if there are none or it is known already.</summary>
    public IEnumerator<Wait>? CatchUp()
    {
        var hasOtherDevice = KnownCopies.Any || LegacyCopy.Exists || enteredAccount.Value.Length > 0;
        return isCatchingUp && hasOtherDevice ? WaitForRemoteChanges() : null;
    }

    /// <summary>Called when the player enters the home screen. Exchanges changes with the account, and restarts the game if visible values have
    /// changed.</summary>
    public IEnumerator<Wait> Sync()
    {
        isCatchingUp |= LoginManager.IsLoggedIn;
        isOutdated = true;
        return SaveChanges();
    }

    /// <summary>Saves changes to the account as soon as the home screen is idle, including those made meanwhile.</summary>
    public IEnumerator<Wait> SaveChanges()
    {
        hasChanges = true;
        if (isSyncing) yield break;
        isSyncing = true;
        try
        {
            while (hasChanges && !Storage.I.IsClosed)
            {
                // A lost connection clears the current user.
                if (isOutdated || UserManager.I.CurrentUser is null)
                {
                    isOutdated = false;
                    var loaded = new Reply<Document>(UserManager.I.LoadUser);
                    yield return loaded;
                }
                // Keep waiting for a player who is not signed in yet, as that only takes a moment.
                isCatchingUp &= !LoginManager.IsLoggedIn || (IsEnabled && HasRemoteChanges);
                if (!IsEnabled) yield break;
                yield return Wait.Until(() => IsHomeIdle || isOutdated || isClosing);
                // Settle a pending team fee first: a merge would treat the coins as spent.
                if (TeamFee.IsPending) yield return Wait.For(SocialGuildManager.I.SettleFee());
                if (isOutdated || UserManager.I.CurrentUser is not { } user) continue;
                hasChanges = false;
                yield return Wait.For(Exchange(user));
            }
        }
        finally
        {
            isSyncing = false;
        }
    }

    /// <summary>Whether the account may have changes that this garden does not include.</summary>
    bool HasRemoteChanges => enteredAccount.Value.Length > 0 || UserManager.I.CurrentUser?.GetString(VersionField) != syncedVersion;

    /// <summary>Whether visible values can change now.</summary>
    bool CanApplyChanges => isClosing ? StateManager.I.CurrentStateName == "Home"
        : HomePopupSequence.CanOpenPopUp() && (isCatchingUp || enteredAccount.Value.Length > 0);

    IEnumerator<Wait> WaitForRemoteChanges()
    {
        var end = Game.Current.Clock.Game + MaxCatchUpTime;
        yield return Wait.Until(() => !isCatchingUp || Game.Current.Clock.Game > end);
        // Later changes would interrupt the player.
        isCatchingUp = false;
    }

    /// <summary>Merges this device's garden with the account's, applies the result here, and sends it if the account differs.</summary>
    /// <param name="user">The player's document as last read.</param>
    IEnumerator<Wait> Exchange(Fields user)
    {
        if (hasOverspent.Value && !isClosing)
        {
            Toast.Show("You played on two devices\nand spent more than you had.");
            hasOverspent.Delete();
        }
        var (local, remote, version) = (LocalGarden, ReadGarden(user), user.GetString(VersionField));
        if (remote is { IsIntact: true }) LegacyCopy.AddIfMatching(remote, version);
        var (merged, isOverspent) = HasRemoteChanges ? Merge(local, remote) : (local, false);
        var isOtherAccount = enteredAccount.Value == SocialAccountData.UserID;
        var (isChanged, canApply) = (isOtherAccount || !merged.HasSameValues(local), CanApplyChanges);
        isCatchingUp = false;
        if (isChanged && !canApply) yield break;
        if (remote is { IsIntact: true } && HasRemoteChanges) KnownCopies.Add(remote);
        hasOverspent.Value |= isOverspent;
        LegacyCopy.Forget();
        // The choice applies once. Applied again, it would undo later changes of other devices.
        ForgetChoice();
        if (!deviceId.Exists) deviceId.Value = $"{Guid.NewGuid():N}";
        // A new device sends a copy in any case, which tells the others that it exists.
        var isSent = remote?.Hash == merged.Hash && merged.GetCopyCount(deviceId.Value) > 0;
        if (!isSent)
        {
            merged = merged.CreateNextCopy(deviceId.Value);
            KnownCopies.Add(merged);
        }
        syncedVersion = version;
        if (isChanged) Apply(merged, isOtherAccount);
        else merged.StoreCopyCounts();
        // Save first: after a power failure this device would otherwise mistake its own copy for another's.
        Storage.I.Save();
        if (!isSent) yield return Wait.For(Send(merged, version));
    }

    /// <summary>Returns the garden that this device continues with, and whether both devices together have spent more than there was.</summary>
    /// <param name="remote">Null if the account has no copy yet.</param>
    static (GardenSnapshot Next, bool IsOverspent) Merge(GardenSnapshot local, GardenSnapshot? remote)
    {
        if (remote is null) return (local, false);
        if (enteredAccount.Value == SocialAccountData.UserID) return (keepsGarden.Value ? local.AsSuccessorOf(remote) : remote, false);
        if (!remote.IsIntact) return (local, false);
        var merge = new GardenMerge(KnownCopies.FindCommonBase(local, remote), Storage.I.GetScope);
        var merged = merge.Merge(local, remote);
        // Checks coins and boosters only: flowers and stars also decrease when a chest is opened.
        return (merged, Stocks.Any(stock => merge.OverspentKeys.Contains(stock.Key)));
    }

    /// <summary>Applies a garden to this device. Values that only this device has, such as a pending team fee, stay unless the account is another
    /// one.</summary>
    void Apply(GardenSnapshot garden, bool isOtherAccount)
    {
        LevelSnapshot.Delete();
        Storage.I.LoadAccount(garden.Values, isOtherAccount);
        if (isClosing) Storage.I.Close();
        else GameRestart.Start();
    }

    /// <summary>Replaces the account's garden, unless another device was faster: then exchanges changes again. The document shows whether the new
    /// garden has arrived, because the response may be lost.</summary>
    IEnumerator<Wait> Send(GardenSnapshot garden, string previousVersion)
    {
        var (account, version) = (SocialAccountData.UserID, garden.Hash);
        var written = new Reply<Document>(answer => Game.Current.Get<ICloud>().Documents.Transact($"{Collection.User}/{account}", user =>
        {
            if (user.Fields.GetString(VersionField) != previousVersion) return null;
            var copy = new Fields();
            foreach (var key in user.Fields.GetFields(CopyField)?.Keys ?? Enumerable.Empty<string>()) copy[key] = Marker.Delete;
            foreach (var (key, text) in garden.Values) copy[key] = text;
            return new() { [CopyField] = copy, [VersionField] = version };
        }, answer));
        yield return written;
        if (!written.Succeeded || SocialAccountData.UserID != account) yield break;
        var user = written.Value!.Fields;
        UserManager.I.UpdateCurrentUser(new() { [CopyField] = user.GetFields(CopyField), [VersionField] = user.GetString(VersionField) });
        if (user.GetString(VersionField) == version) syncedVersion = version;
        else hasChanges = true;
    }
}
