using System.Diagnostics;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>Synchronizes the player's progress, here called the garden, with a copy in their account, if other devices can open this account. Changes
/// of other devices are only applied at moments when this does not interrupt the player. If both sides have changed, <see cref="GardenMerge"/>
/// combines them, based on the last common copy in <see cref="KnownCopies"/>.</summary>
public sealed class CloudSave
{
    /// <summary>Field of the player's document: whether the player has asked for a code to open the account on another device.</summary>
    const string SharedField = "isShared";

    /// <summary>Maximum time in seconds for which automatic popups on the home screen wait for changes of other devices.</summary>
    const float MaxCatchUpTime = 3;

    /// <summary>Maximum time in seconds for which a gift waits until it is known whether another device has claimed it.</summary>
    const float MaxClaimDelay = 0.5f;

    /// <summary>Random id of this device, under which a garden stores the counters of the device.</summary>
    static readonly Stored<string> deviceId = new("cloudDevice", "", StorageScope.Device);

    /// <summary>Whether the player has to be told that the same coins or boosters were spent on two devices. Stored, because the game restarts
    /// first.</summary>
    static readonly Stored<bool> hasOverspent = new("cloudSpentTwice", false, StorageScope.Device);

    readonly AccountCopy accountCopy = new();
    SyncState state;
    MergeTiming mergeTiming = MergeTiming.OnHomeVisit;

    /// <summary>Claims the gift that is waiting for a merge; null if there is none.</summary>
    Action? pendingClaim;

    /// <summary>What is left to exchange with the account.</summary>
    enum SyncState
    {
        /// <summary>No exchange is running or waiting.</summary>
        Idle,
        /// <summary>Only the changes that are being exchanged now.</summary>
        Exchanging,
        /// <summary>Further changes, whose exchange has not begun.</summary>
        Changed,
        /// <summary>Like <see cref="Changed"/>, but the account's document has to be read again first.</summary>
        Outdated,
    }

    /// <summary>When values from other devices may replace those on the screen.</summary>
    enum MergeTiming
    {
        /// <summary>On the next visit to the home screen. An earlier merge would interrupt the player.</summary>
        Later,
        /// <summary>As soon as nothing is open on the home screen.</summary>
        OnHomeVisit,
        /// <summary>Before a gift is claimed on the home screen, even while a popup is open.</summary>
        BeforeClaim,
        /// <summary>Before the game is closed, if the player is at the home screen.</summary>
        BeforeExit,
    }

    public static CloudSave I => Game.Current.Get(() => new CloudSave());

    /// <summary>Whether the progress is saved in the account. This is only the case if other devices can open the account.</summary>
    public static bool IsEnabled => FirebaseRemoteConfigMgr.SocialServices && UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.GetBool(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>Whether the account may have changes of other devices that this garden does not include yet.</summary>
    public static bool IsOutdated => IsEnabled && I.accountCopy.MayHaveRemoteChanges;

    /// <summary>Whether the garden could be restored if this device were lost. False while the account is not loaded.</summary>
    public static bool IsRecoverable => IsEnabled && (SocialAccountData.HaveAnyProvider || SocialAccountData.IsOpenPassID
        || ReadGarden(UserManager.I.CurrentUser!) is { IsOnSeveralDevices: true });

    /// <summary>If the garden is saved on this device and in the account only, reads the account again: another device may have been
    /// linked.</summary>
    /// <param name="onChecked">Called after the request, unless <paramref name="screen"/> has been closed.</param>
    public static void CheckForOtherDevices(Node screen, Action onChecked)
    {
        if (!IsEnabled || IsRecoverable) return;
        UserManager.I.LoadUser(_ =>
        {
            if (screen.IsAlive) onChecked();
        });
    }

    /// <summary>The current progress on this device.</summary>
    public static GardenSnapshot LocalGarden
    {
        get
        {
            foreach (var stock in Stocks) stock.EnsureStored();
            return new(Storage.I.AccountValues);
        }
    }

    static IEnumerable<Stock> Stocks => BoosterType.AllBoosters.Select(booster => booster.Stock).Prepend(Stock.Coins);

    /// <summary>Whether this device has exchanged its garden with an account before, or is about to.</summary>
    static bool HasSharedGarden => KnownCopies.HasAny || LegacyCopy.Exists || GardenChoice.IsPending;

    internal static bool IsHomeIdle => StateManager.I is { CurrentStateName: "Home", IsBusy: false, IsInputBlocked: false, ShowingPopups.Count: 0 };

    /// <summary>Reads the garden in a player's document. Returns null if there is none, or if it is still at the first level.</summary>
    public static GardenSnapshot? ReadGarden(Fields user) => AccountCopy.Read(user);

    /// <summary>Whether this garden and the one of an account were the same before, so that they can be merged.</summary>
    public static bool HasCommonCopy(GardenSnapshot remote)
    {
        var local = LocalGarden;
        // In earlier versions of the game, a garden that was begun after a deletion had the same device IDs. Its lower level gives it away.
        return remote.IsIntact && local.HasCommonDevices(remote) && !(KnownCopies.FindCommonBase(local, remote)?.Level > remote.Level);
    }

    /// <summary>Stores whether the account that is being entered gets this device's garden or keeps its own.</summary>
    public static void SetGardenChoice(string account, bool keepsLocal) => GardenChoice.Set(account, keepsLocal);

    /// <summary>Stores the initial values of a new garden. Must be called before anything changes.</summary>
    public static void Initialize()
    {
        if (new GardenSnapshot(Storage.I.AccountValues).IsNew)
        {
            KnownCopies.SetInitialValues(LocalGarden);
            // The counters of a new garden begin at 0: they must not be taken for those of the one before.
            deviceId.Delete();
        }
        else LegacyCopy.MigrateIfMatching(LocalGarden);
    }

    /// <summary>Tries to send the last changes before the game ends.</summary>
    /// <param name="timeout">Maximum time in seconds to wait for the cloud.</param>
    public static void SaveBeforeExit(Game game, double timeout)
    {
        var cloudSave = game.Get(() => new CloudSave());
        Routine? routine = null;
        game.Post(() => routine = game.Scope.Run(cloudSave.SaveBeforeExit(), "Cloud save"));
        var start = Stopwatch.GetTimestamp();
        for (game.Step(0); routine is { IsRunning: true } && Stopwatch.GetElapsedTime(start).TotalSeconds < timeout; game.Step(0)) Thread.Sleep(1);
        // Write to the disk once more, because other responses of the cloud may have changed stored values.
        game.Get<Storage>().Save();
    }

    /// <summary>Prepares the account for being opened on another device. The callback receives whether that device will find this garden
    /// there.</summary>
    public IEnumerator<Wait> Share(Action<bool> callback)
    {
        bool? isShared = null;
        UserManager.I.UpdateProfile(new() { [SharedField] = true }, success => isShared = success);
        yield return Wait.Until(() => isShared is not null);
        // Does not overwrite changes of other devices: the next visit of the home screen merges them.
        if (isShared == true) yield return Wait.For(Exchange(UserManager.I.CurrentUser!));
        callback(isShared == true && accountCopy.SyncedVersion.Length > 0 && !GardenChoice.IsPending);
    }

    /// <summary>Returns a routine that waits for changes of other devices; null if there is nothing to wait for.</summary>
    public IEnumerator<Wait>? WaitForSync() => mergeTiming == MergeTiming.OnHomeVisit && HasSharedGarden ? WaitForRemoteChanges() : null;

    /// <summary>Reads the account again and exchanges changes with it. Restarts the game if this replaces values on this device.</summary>
    public IEnumerator<Wait> Sync()
    {
        if (LoginManager.IsLoggedIn && mergeTiming == MergeTiming.Later) mergeTiming = MergeTiming.OnHomeVisit;
        return ExchangeAll(SyncState.Outdated);
    }

    /// <summary>Exchanges changes with the account as soon as this does not disturb the player. May restart the game, like
    /// <see cref="Sync"/>.</summary>
    public IEnumerator<Wait> SaveChanges() => ExchangeAll(SyncState.Changed);

    /// <summary>Claims a gift that each account gets only once. Tries to merge changes of other devices first, so that the gift is not paid
    /// again.</summary>
    /// <param name="claim">Marks the gift as claimed and pays it, if that was not done before.</param>
    public void Claim(Action claim)
    {
        if (IsEnabled) Game.Current.Scope.Run(MergeAndClaim(claim), "Claim");
        else claim();
    }

    /// <summary>Whether merged values can replace those on the screen now.</summary>
    bool CanMerge => mergeTiming >= MergeTiming.BeforeClaim ? StateManager.I.CurrentStateName == "Home"
        : HomePopupSequence.CanOpenPopUp() && (mergeTiming == MergeTiming.OnHomeVisit || GardenChoice.IsPending);

    /// <summary>Whether changes can be exchanged now without disturbing the player.</summary>
    bool CanExchange => mergeTiming >= MergeTiming.BeforeClaim || IsHomeIdle
        || (StateManager.I is { CurrentStateName: "Home", IsBusy: false } && !accountCopy.MayHaveRemoteChanges);

    IEnumerator<Wait> MergeAndClaim(Action claim)
    {
        // Input is blocked, so only one claim waits at a time.
        using var shield = StateManager.I.EnableShield();
        (pendingClaim, mergeTiming) = (claim, MergeTiming.BeforeClaim);
        var deadline = Game.Current.Clock.Real + MaxClaimDelay;
        // Connect now instead of waiting for the next automatic attempt: the server may have been restarted.
        Game.Current.Get<ICloud>().Connect(success =>
        {
            if (success) Game.Current.Scope.Run(ExchangeAll(SyncState.Outdated), "Cloud save");
            else PostponeMerging();
        });
        yield return Wait.Until(() => mergeTiming != MergeTiming.BeforeClaim || Game.Current.Clock.Real >= deadline);
        PostponeMerging();
        RunPendingClaim();
    }

    void RunPendingClaim()
    {
        var claim = pendingClaim;
        pendingClaim = null;
        claim?.Invoke();
    }

    IEnumerator<Wait> SaveBeforeExit()
    {
        // While another account is being entered, the player's choice decides what happens to this garden.
        if (GardenChoice.IsPending || !(IsEnabled || HasSharedGarden)) yield break;
        // Connect now instead of waiting for the next automatic attempt.
        bool? isConnected = null;
        Game.Current.Get<ICloud>().Connect(success => isConnected = success);
        yield return Wait.Until(() => isConnected is not null);
        if (isConnected == false) yield break;
        // If the game was started offline, signing in begins now.
        yield return Wait.Until(() => LoginManager.IsLoggedIn);
        mergeTiming = MergeTiming.BeforeExit;
        yield return Wait.For(SaveChanges());
        yield return Wait.Until(() => state == SyncState.Idle);
    }

    /// <summary>Exchanges changes with the account. While one such routine is running, further calls leave their changes to it.</summary>
    IEnumerator<Wait> ExchangeAll(SyncState neededState)
    {
        var isRunning = state != SyncState.Idle;
        if (state < neededState) state = neededState;
        if (isRunning) yield break;
        try
        {
            // Wait until the calling code is done: what it has paid and what it marks as claimed must be sent together.
            yield return Wait.Frame;
            while (state > SyncState.Exchanging && (mergeTiming == MergeTiming.BeforeExit || !Storage.I.IsClosed))
            {
                // The current user is missing if it could not be loaded before: try again.
                if (state == SyncState.Outdated || UserManager.I.CurrentUser is null)
                {
                    state = SyncState.Changed;
                    var userRequest = new Request<Document>(UserManager.I.LoadUser);
                    yield return userRequest;
                }
                // If there is nothing to merge, let the home screen or a waiting gift continue.
                if (LoginManager.IsLoggedIn && !(IsEnabled && accountCopy.MayHaveRemoteChanges)) PostponeMerging();
                if (!IsEnabled) yield break;
                yield return Wait.Until(() => CanExchange || state == SyncState.Outdated);
                // Settle a pending team fee first: a merge would treat the coins as spent.
                if (TeamFee.IsPending) yield return Wait.For(SocialGuildManager.I.SettleFee());
                if (state == SyncState.Outdated || UserManager.I.CurrentUser is not { } user) continue;
                state = SyncState.Exchanging;
                yield return Wait.For(Exchange(user));
            }
        }
        finally
        {
            state = SyncState.Idle;
        }
    }

    /// <summary>Lets further changes of other devices wait for the next visit of the home screen.</summary>
    void PostponeMerging()
    {
        if (mergeTiming != MergeTiming.BeforeExit) mergeTiming = MergeTiming.Later;
    }

    IEnumerator<Wait> WaitForRemoteChanges()
    {
        var deadline = Game.Current.Clock.Game + MaxCatchUpTime;
        yield return Wait.Until(() => mergeTiming != MergeTiming.OnHomeVisit || Game.Current.Clock.Game > deadline);
        PostponeMerging();
    }

    /// <summary>Merges this device's garden with the account's if possible now. Sends the result if the account differs.</summary>
    /// <param name="user">The player's document as last read.</param>
    IEnumerator<Wait> Exchange(Fields user)
    {
        if (MergeAndStore(user) is { } copy) yield return Wait.For(accountCopy.Send(copy, onConflict: ExchangeAgain));
    }

    void ExchangeAgain()
    {
        if (state == SyncState.Exchanging) state = SyncState.Changed;
    }

    /// <summary>Merges both gardens and applies the result to this device, unless this would interrupt the player. Returns the copy to send; null for
    /// none.</summary>
    GardenSnapshot? MergeAndStore(Fields user)
    {
        if (hasOverspent.Value && mergeTiming != MergeTiming.BeforeExit)
        {
            Toast.Show("The same coins or boosters\nwere spent on two devices.", stayTime: 4);
            hasOverspent.Delete();
        }
        if (!deviceId.Exists) deviceId.Value = $"{Guid.NewGuid():N}";
        var local = LocalGarden;
        if (KnownCopies.FindLastExchanged(local) is { } lastExchanged) local = CountChanges(local, lastExchanged);
        var (remote, version) = (AccountCopy.Read(user), AccountCopy.GetVersion(user));
        if (remote is { IsIntact: true }) LegacyCopy.MigrateIfMatching(remote, version);
        var (merged, isOverspent) = accountCopy.MayHaveRemoteChanges ? Merge(local, remote) : (local, false);
        var isOtherAccount = GardenChoice.IsDue;
        var (isChanged, canMerge) = (isOtherAccount || !merged.HasSameValues(local), CanMerge);
        PostponeMerging();
        if (isChanged && !canMerge) return null;
        if (pendingClaim is not null)
        {
            // Claim now and send the result with the merged garden, before another device claims the same gift.
            Storage.I.LoadAccount(merged.Values, isOtherAccount);
            RunPendingClaim();
            merged = CountChanges(LocalGarden, merged);
        }
        // An earlier merge before the exit may have closed the storage.
        var wasClosed = Storage.I.IsClosed;
        if (wasClosed) Storage.I.Reopen();
        if (remote is { IsIntact: true } && accountCopy.MayHaveRemoteChanges) KnownCopies.Add(remote);
        hasOverspent.Value |= isOverspent;
        LegacyCopy.Forget();
        // The player's choice between two gardens applies once. Applied again, it would undo later changes of other devices.
        if (isOtherAccount) GardenChoice.Delete();
        // A new device sends a copy in any case, which tells the others that it exists.
        var isInAccount = remote?.Hash == merged.Hash && merged.GetCopyCount(deviceId.Value) > 0;
        if (!isInAccount)
        {
            merged = merged.CreateNextCopy(deviceId.Value);
            KnownCopies.Add(merged);
        }
        accountCopy.SyncedVersion = version;
        if (isChanged) Apply(merged, isOtherAccount);
        else merged.StoreCounters();
        // Save before sending: after a power failure this device would otherwise mistake its own copy for another's.
        if (wasClosed) Storage.I.Close();
        else Storage.I.Save();
        return isInAccount ? null : merged;
    }

    /// <summary>Counts what this device has earned and spent since an earlier snapshot.</summary>
    static GardenSnapshot CountChanges(GardenSnapshot garden, GardenSnapshot earlier) =>
        garden.CountChanges(deviceId.Value, earlier, GetAmountKeys(garden));

    static IEnumerable<string> GetAmountKeys(GardenSnapshot garden) =>
        garden.Values.Keys.Where(key => Storage.I.GetScope(key) == StorageScope.Count);

    /// <summary>Returns the garden that this device continues with, and whether both devices together have spent more than there was.</summary>
    /// <param name="remote">Null if the account has no garden beyond the first level.</param>
    static (GardenSnapshot Garden, bool IsOverspent) Merge(GardenSnapshot local, GardenSnapshot? remote)
    {
        if (remote is null) return (local, false);
        if (GardenChoice.IsDue)
            return (GardenChoice.KeepsLocalGarden ? local.AsSuccessorOf(remote, deviceId.Value, GetAmountKeys(local)) : remote, false);
        if (!remote.IsIntact) return (local, false);
        var commonBase = KnownCopies.FindCommonBase(local, remote) ?? (remote.IsIncludedIn(local) ? remote : null);
        var merge = new GardenMerge(commonBase, Storage.I.GetScope);
        var merged = merge.Merge(local, remote);
        // Checks coins and boosters only: other counts, such as the progress of a chest, also decrease without being spent.
        return (merged, Stocks.Any(stock => merge.OverspentKeys.Contains(stock.Key)));
    }

    /// <summary>Replaces this device's garden. If the player is entering another account, also deletes the progress that is not
    /// synchronized.</summary>
    void Apply(GardenSnapshot garden, bool isOtherAccount)
    {
        LevelSnapshot.Delete();
        Storage.I.LoadAccount(garden.Values, isOtherAccount);
        if (isOtherAccount && GardenChoice.KeepsLocalGarden) PlayerBoard.OnGardenReplaced();
        if (mergeTiming == MergeTiming.BeforeExit) Storage.I.Close();
        // The restart closes the storage. A purchase that has waited for the merge could then not be saved.
        else if (Checkout.I.IsBuying) Checkout.I.Finished += (_, _) => GameRestart.Start();
        else GameRestart.Start();
    }
}
