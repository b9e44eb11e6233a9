using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>This device's garden, merged with the copy in the account.</summary>
sealed class DeviceGarden
{
    /// <summary>Random id of the player's folder, which is the same in copies of the folder. Earlier versions used it as the device's id.</summary>
    static readonly Stored<string> folderId = new("cloudDevice", "", StorageScope.Device);

    /// <summary>Id under which a garden stores the counters of this device: the folder's id and a random part. Each computer that uses the folder or
    /// a copy of it has its own: with the same counters, each would overwrite what the other has earned.</summary>
    static readonly Stored<string> deviceId = new($"cloudDevice {Computer.Id}", "", StorageScope.Device);

    /// <summary>Whether the player has to be told that the same coins or boosters were spent on two devices. Stored, because the game restarts
    /// first.</summary>
    static readonly Stored<bool> hasOverspent = new("cloudSpentTwice", false, StorageScope.Device);

    /// <summary>The account's copy; null if it is missing or still at the first level.</summary>
    readonly GardenSnapshot? remote;
    readonly bool hasRemoteChanges, isOtherAccount, isOverspent;
    GardenSnapshot merged;

    /// <summary>Merges both gardens. The result is not used before <see cref="Claim"/> or <see cref="Store"/>.</summary>
    /// <param name="user">The player's document as last read.</param>
    /// <param name="hasRemoteChanges">Whether the account's copy may have changes that this device lacks.</param>
    public DeviceGarden(Fields user, bool hasRemoteChanges)
    {
        if (!folderId.Exists) folderId.Value = $"{Guid.NewGuid():N}";
        if (!deviceId.Value.StartsWith(folderId.Value, StringComparison.Ordinal))
            deviceId.Value = $"{folderId.Value}-{Random.Shared.Next():x}";
        var local = Snapshot;
        if (KnownCopies.FindLastExchanged(local) is { } lastExchanged) local = CountChanges(local, lastExchanged);
        remote = AccountCopy.Read(user);
        if (remote is { IsIntact: true }) LegacyCopy.MigrateIfMatching(remote, AccountCopy.GetVersion(user));
        (this.hasRemoteChanges, isOtherAccount) = (hasRemoteChanges, GardenChoice.IsDue);
        (merged, isOverspent) = hasRemoteChanges ? Merge(local, remote) : (local, false);
        ReplacesValues = isOtherAccount || !merged.HasSameValues(local);
    }

    /// <summary>The current progress on this device.</summary>
    public static GardenSnapshot Snapshot
    {
        get
        {
            foreach (var stock in Stocks) stock.EnsureStored();
            return new(Storage.I.AccountValues);
        }
    }

    static IEnumerable<Stock> Stocks => Rewards.I.Kinds.Select(kind => kind.Stock).OfType<Stock>();

    /// <summary>Whether the result differs from the values on this device, so that the game has to restart.</summary>
    public bool ReplacesValues { get; }

    /// <summary>Whether this device's garden and the one of an account were the same before, so that they can be merged.</summary>
    public static bool HasCommonCopy(GardenSnapshot remote)
    {
        var local = Snapshot;
        // In earlier versions of the game, a garden that was begun after a deletion had the same device IDs. Its lower level gives it away.
        return remote.IsIntact && local.HasCommonDevices(remote) && !(KnownCopies.FindCommonBase(local, remote)?.Level > remote.Level);
    }

    /// <summary>Stores the initial values of a new garden. Must be called before anything changes.</summary>
    public static void Initialize()
    {
        if (new GardenSnapshot(Storage.I.AccountValues).IsNew)
        {
            KnownCopies.SetInitialValues(Snapshot);
            // The counters of a new garden begin at 0. With new ids, they are not taken for those of the one before.
            folderId.Delete();
        }
        else LegacyCopy.MigrateIfMatching(Snapshot);
    }

    /// <summary>Tells the player once if the same coins or boosters were spent on two devices.</summary>
    public static void ReportOverspending()
    {
        if (!hasOverspent.Value) return;
        Toast.Show("The same coins or boosters\nwere spent on two devices");
        hasOverspent.Delete();
    }

    /// <summary>Claims a gift that has waited for the merge. Call this before <see cref="Store"/>: the copy for the account then includes it, before
    /// another device claims the same gift.</summary>
    public void Claim(Action claim)
    {
        Storage.I.LoadAccount(merged.Values, isOtherAccount);
        claim();
        merged = CountChanges(Snapshot, merged);
    }

    /// <summary>Stores the merged garden on this device, and restarts the game if necessary. Returns the copy to send to the account; null for
    /// none.</summary>
    /// <param name="isExiting">Whether the game is being closed, and must not restart.</param>
    public GardenSnapshot? Store(bool isExiting)
    {
        // An earlier merge before the exit may have closed the storage.
        var wasClosed = Storage.I.IsClosed;
        if (wasClosed) Storage.I.Reopen();
        // This device may return to its former account: the copies from there have nothing in common with this garden.
        if (isOtherAccount && !GardenChoice.KeepsLocalGarden) KnownCopies.Clear();
        if (hasRemoteChanges && remote is { IsIntact: true }) KnownCopies.Add(remote);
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
        if (ReplacesValues) ReplaceValues(isExiting);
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
        garden.Values.Keys.Where(key => Storage.I.GetRule(key)?.Scope == StorageScope.Count);

    /// <summary>Returns the garden that this device continues with, and whether both devices together have spent more than there was.</summary>
    /// <param name="remote">Null if the account has no garden beyond the first level.</param>
    static (GardenSnapshot Garden, bool IsOverspent) Merge(GardenSnapshot local, GardenSnapshot? remote)
    {
        if (remote is null) return (local, false);
        if (GardenChoice.IsDue)
            return (GardenChoice.KeepsLocalGarden ? local.AsSuccessorOf(remote, deviceId.Value, GetAmountKeys(local)).WithAdRemovalOf(remote)
                : remote.WithAdRemovalOf(local), false);
        if (!remote.IsIntact) return (local, false);
        var commonBase = KnownCopies.FindCommonBase(local, remote) ?? (remote.IsIncludedIn(local) ? remote : null);
        // If a device was restored from a backup together with the server, its new copies have the same numbers as lost ones.
        if (commonBase?.CanPrecede(remote) == false) commonBase = null;
        // Levels only increase: the player has replaced the common garden by the less advanced one of a new device, and continued it on another
        // meanwhile. Without a new device, one was restored from a backup.
        var (lower, higher) = local.Level < remote.Level ? (local, remote) : (remote, local);
        if (lower.Level < commonBase?.Level && lower.HasNewDevice(since: commonBase))
            return (lower.AsSuccessorOf(higher, deviceId.Value, GetAmountKeys(lower)).WithAdRemovalOf(higher), false);
        var merge = new GardenMerge(commonBase, Storage.I.GetRule, key => Stocks.FirstOrDefault(stock => stock.Key == key)?.InitialCount ?? 0);
        var merged = merge.Merge(local, remote);
        // Checks coins and boosters only: other counts, such as the progress of a chest, also decrease without being spent.
        return (merged, Stocks.Any(stock => merge.OverspentKeys.Contains(stock.Key)));
    }

    /// <summary>Replaces the values on this device. If the player is entering another account, also deletes the progress that is not
    /// synchronized.</summary>
    void ReplaceValues(bool isExiting)
    {
        // An unfinished level continues after the restart, unless the player enters another garden or has reached another level elsewhere.
        var unfinishedLevel = isOtherAccount && !GardenChoice.KeepsLocalGarden ? "" : GameData.GetGameData();
        var isReplaced = isOtherAccount ? GardenChoice.KeepsLocalGarden : merged.Level < Snapshot.Level;
        Storage.I.LoadAccount(merged.Values, isOtherAccount);
        GameData.SaveGame(unfinishedLevel);
        if (LevelSnapshot.Load() is null) LevelSnapshot.Delete();
        if (isReplaced) PlayerBoard.OnGardenReplaced();
        if (isExiting) Storage.I.Close();
        // The restart closes the storage. A purchase that has waited for the merge could then not be saved.
        else if (Checkout.I.IsBuying) Checkout.I.Finished += (_, _) => GameRestart.Start();
        else GameRestart.Start();
    }
}
