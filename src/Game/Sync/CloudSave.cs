using System.Diagnostics;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>Decides when the player's progress, here called the garden, is exchanged with the copy in their account: only if other devices can open
/// this account, and only when their changes do not interrupt the player. <see cref="DeviceGarden"/> then merges and stores the garden, and
/// <see cref="AccountCopy"/> sends it.</summary>
public sealed class CloudSave
{
    /// <summary>Field of the player's document: whether the player has asked for a code to open the account on another device.</summary>
    const string SharedField = "isShared";

    /// <summary>Maximum time in seconds for which automatic popups on the home screen wait for changes of other devices.</summary>
    const float MaxCatchUpTime = 3;

    /// <summary>Maximum time in seconds for which a gift waits until it is known whether another device has claimed it.</summary>
    const float MaxClaimDelay = 0.5f;

    readonly AccountCopy accountCopy = new();
    SyncState state;
    MergeTiming mergeTiming = MergeTiming.OnHomeVisit;

    /// <summary>Whether changes of other devices did not arrive in time on the last visit to the home screen.</summary>
    bool hasWaitedInVain;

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
    public static bool IsEnabled => UserManager.I.CurrentUser is { } user
        && (SocialAccountData.HaveAnyProvider || user.GetBool(SharedField) || SocialAccountData.IsOpenPassID);

    /// <summary>Whether the account may have changes of other devices that this garden does not include yet.</summary>
    public static bool IsOutdated => IsEnabled && I.accountCopy.MayHaveRemoteChanges;

    /// <summary>The level that the player has reached on another device, counted from 0; null if it is not higher than on this one. Also null if the
    /// last visit to the home screen has waited for it in vain: with a slow server, the next one would, too.</summary>
    public static int? HigherRemoteLevel => IsOutdated && !I.hasWaitedInVain && !UserManager.I.NeedsLoading
        && AccountCopy.Read(UserManager.I.CurrentUser!) is { IsIntact: true, Level: var level } && level > GameData.GetCurrentLevel() ? level : null;

    /// <summary>Whether the player could restore the garden with an identity provider if all devices were lost.</summary>
    public static bool IsRecoverable => IsEnabled && (SocialAccountData.HaveAnyProvider || SocialAccountData.IsOpenPassID);

    /// <summary>Reads the account again: another device may have been linked, or the server may have been restored from an older backup.</summary>
    /// <param name="onChecked">Called after the request, unless <paramref name="screen"/> has been closed.</param>
    public static void CheckForOtherDevices(Node screen, Action onChecked) => UserManager.I.LoadUser(_ =>
    {
        if (screen.IsAlive) onChecked();
    });

    /// <summary>Whether this device has exchanged its garden with an account before, or is about to. False if the settings prevent the
    /// sign-in.</summary>
    static bool HasSharedGarden =>
        FirebaseRemoteConfigMgr.SocialServices && (KnownCopies.HasAny || LegacyCopy.Exists || GardenChoice.IsPending);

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
        if (isShared == true && UserManager.I.CurrentUser is { } user) yield return Wait.For(Exchange(user));
        callback(isShared == true && !GardenChoice.IsPending && IsInAccount);
    }

    /// <summary>Whether the account has this garden, perhaps without the last changes.</summary>
    bool IsInAccount => accountCopy.SyncedVersion.Length > 0
        || (UserManager.I.CurrentUser is { } user && AccountCopy.Read(user) is { } copy && DeviceGarden.HasCommonCopy(copy));

    /// <summary>Returns a routine that waits for changes of other devices; null if there is nothing to wait for.</summary>
    public IEnumerator<Wait>? WaitForSync() => mergeTiming == MergeTiming.OnHomeVisit && HasSharedGarden ? WaitForRemoteChanges() : null;

    /// <summary>Reads the account again and exchanges changes with it. Restarts the game if this replaces values on this device.</summary>
    public IEnumerator<Wait> Sync()
    {
        hasWaitedInVain = false;
        if (LoginManager.IsLoggedIn && mergeTiming == MergeTiming.Later) mergeTiming = MergeTiming.OnHomeVisit;
        return ExchangeAll(SyncState.Outdated);
    }

    /// <summary>Exchanges changes with the account, which the sign-in has just read. The player may have waited on the home screen for the network, for
    /// example after the computer woke up.</summary>
    public IEnumerator<Wait> SyncAfterSignIn()
    {
        if (mergeTiming == MergeTiming.Later && StateManager.I.IsHomeIdle) mergeTiming = MergeTiming.OnHomeVisit;
        return SaveChanges();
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

    /// <summary>Whether changes can be exchanged now without disturbing the player. If there is nothing to merge, they are also sent while a level's
    /// summary is open: the computer may sleep in the next level, while the player continues on another device.</summary>
    bool CanExchange => mergeTiming >= MergeTiming.BeforeClaim || StateManager.I.IsHomeIdle
        || (!StateManager.I.IsBusy && (StateManager.I.CurrentStateName == "Home" || StateManager.I.ShowingPopups.OfType<StateClear>().Any())
            && !accountCopy.MayHaveRemoteChanges);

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
        // The next automatic sign-in might come too late if the game was started offline.
        if (!LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn) LoginManager.I.SignInAgain();
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        if (!LoginManager.IsLoggedIn) yield break;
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
                if (state == SyncState.Outdated || UserManager.I.NeedsLoading)
                {
                    state = SyncState.Changed;
                    var userRequest = new Request<Document>(UserManager.I.LoadUser);
                    yield return userRequest;
                }
                var canExchange = IsEnabled && !UserManager.I.NeedsLoading;
                // If there is nothing to merge, let the home screen or a waiting gift continue.
                if (LoginManager.IsLoggedIn && !(canExchange && accountCopy.MayHaveRemoteChanges)) PostponeMerging();
                if (!canExchange) yield break;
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
        hasWaitedInVain = mergeTiming == MergeTiming.OnHomeVisit;
        PostponeMerging();
    }

    /// <summary>Merges this device's garden with the account's, unless this would interrupt the player. Sends the result if the account
    /// differs.</summary>
    /// <param name="user">The player's document as last read.</param>
    IEnumerator<Wait> Exchange(Fields user)
    {
        var isExiting = mergeTiming == MergeTiming.BeforeExit;
        if (!isExiting) DeviceGarden.ReportOverspending();
        var merged = new DeviceGarden(user, accountCopy.MayHaveRemoteChanges);
        var canMerge = CanMerge;
        PostponeMerging();
        if (merged.ReplacesValues && !canMerge) yield break;
        if (pendingClaim is not null) merged.Claim(RunPendingClaim);
        var copy = merged.Store(isExiting);
        accountCopy.SyncedVersion = AccountCopy.GetVersion(user);
        if (copy is not null) yield return Wait.For(accountCopy.Send(copy, onConflict: ExchangeAgain));
    }

    void ExchangeAgain()
    {
        if (state == SyncState.Exchanging) state = SyncState.Changed;
    }
}
