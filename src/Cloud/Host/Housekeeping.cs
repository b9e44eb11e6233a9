namespace Trillium.Cloud;

/// <summary>Deletes expired documents and closes seasons.</summary>
static class Housekeeping
{
    /// <summary>Maximum number of documents that <see cref="DeleteExpired"/> handles in one transaction, so that no player waits long.</summary>
    const int MaxDeletions = 50;

    /// <summary>Longer than neighbours, the simulated players, ever plan ahead.</summary>
    static readonly TimeSpan maxActionDelay = TimeSpan.FromDays(1);

    static readonly DocumentPath idPath = new(Collections.HostState, "cloud");

    /// <summary>Creates the cloud's id if it has none. By this id, games recognize the cloud at another address or after a restore.</summary>
    public static void CreateId(Store store)
    {
        if (!store.Read(idPath).Exists) store.Write(idPath, new() { ["id"] = $"{Guid.NewGuid():N}" });
    }

    public static string GetId(Store store) => store.Read(idPath).Fields.GetString("id");

    /// <summary>Creates missing leaderboards.</summary>
    public static void CreateLeaderboards(Store store)
    {
        foreach (var (id, fields) in Leaderboards.All)
            if (!store.Read(new(Collections.Leaderboard, id)).Exists) store.Write(new(Collections.Leaderboard, id), fields);
    }

    /// <summary>Deletes a batch of expired data or, if there is none, closes seasons that have ended. True if there may be more to do.</summary>
    public static bool Run(Store store, CloudSettings settings)
    {
        // If the clock is ahead, delete nothing that players would miss.
        var confirmedTime = ConfirmedTime.Get(store);
        // A long backlog of one must not delay the others.
        var hasMore = store.PurgeExpired(Collections.InternalPrefix, excludedCollection: Collections.Account);
        hasMore |= store.PurgeDeleted();
        hasMore |= DeleteExpired(store, confirmedTime);
        if (hasMore || Seasons.DeleteOldEntries(store, confirmedTime) || MessageCleanup.DeleteNextBatch(store)) return true;
        if (!ConfirmedTime.Update(store)) return false;
        if (!ConfirmedTime.IsClockBehind(store)) WakeNeighbours(store);
        foreach (var board in store.Find(new(Collections.Leaderboard)))
            if (board.Fields.GetFields("seasonal") is not null) Seasons.EnsureCurrent(store, board, settings);
        return true;
    }

    /// <summary>Lets neighbours act again who would stand still for as long as the clock was ahead when they last acted.</summary>
    static void WakeNeighbours(Store store)
    {
        foreach (var (collection, field) in new[] { (Collections.Neighbour, "livedAt"), (Collections.ScheduledAction, "at") })
            foreach (var document in store.Find(
                new Query(collection).Where(field, Comparison.Greater, Timestamp.From(store.UtcNow + maxActionDelay)) with { Limit = MaxDeletions }))
                store.Merge(document.Path, new() { [field] = store.Now });
    }

    /// <summary>Returns whether anything had expired.</summary>
    static bool DeleteExpired(Store store, Timestamp date)
    {
        var expired = store.FindExpired(date, MaxDeletions);
        foreach (var document in expired)
        {
            if (document.Path.Collection is not (Collections.User or Collections.Account)) store.Delete(document.Path);
            // Leave the rest to the next transaction: the account may have had hundreds of messages.
            else if (DeleteIfUnused(store, document)) break;
        }
        return expired.Count > 0;
    }

    /// <summary>Deletes the account to which the expired document belongs. If the account is in use, removes the time of expiry instead and returns
    /// false.</summary>
    /// <param name="expired">The account's own document or the player's profile.</param>
    static bool DeleteIfUnused(Store store, Document expired)
    {
        var user = store.Read(new(Collections.User, expired.Id));
        var isUsed = expired.Path == user.Path ? UserRule.IsUsed(user.Fields) : user.Exists;
        if (isUsed) store.Merge(expired.Path, new() { ["ttl"] = Marker.Delete });
        else Accounts.DeleteWithData(store, expired.Id);
        return !isUsed;
    }
}
