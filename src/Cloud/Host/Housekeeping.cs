namespace Trillium.Cloud;

/// <summary>Deletes expired documents and closes seasons.</summary>
static class Housekeeping
{
    /// <summary>Maximum number of documents that <see cref="DeleteExpired"/> handles in one transaction, so that no player waits long.</summary>
    const int MaxDeletions = 50;

    static readonly TimeSpan seasonCheckInterval = TimeSpan.FromMinutes(1);

    /// <summary>Creates missing leaderboards.</summary>
    public static void CreateLeaderboards(Store store)
    {
        foreach (var (id, fields) in Leaderboards.All)
            if (!store.Read(new(Collections.Leaderboard, id)).Exists) store.Write(new(Collections.Leaderboard, id), fields);
    }

    /// <summary>Deletes a batch of expired data or, if there is none, closes seasons that have ended. True if there may be more to do.</summary>
    public static bool Run(Store store, CloudSettings settings)
    {
        var path = new DocumentPath(Collections.HostState, "housekeeping");
        // "|", unlike "||", always runs all of the first three, so that a long backlog of one does not delay the others.
        if (store.PurgeExpired(Collections.InternalPrefix, excludedCollection: Collections.Account) | store.PurgeDeleted() | DeleteExpired(store)
            || Seasons.DeleteOldEntries(store) || ChatCleanup.DeleteNextBatch(store)) return true;
        if (store.Read(path).Fields.GetTimestamp("at") is { } last && (store.UtcNow - last.Time).Duration() < seasonCheckInterval) return false;
        store.Write(path, new() { ["at"] = Timestamp.From(store.UtcNow) });
        foreach (var board in store.Find(new(Collections.Leaderboard)))
            if (board.Fields.GetFields("seasonal") is not null) Seasons.EnsureCurrent(store, board, settings.SeasonUtcOffset);
        return true;
    }

    /// <summary>Returns whether anything had expired.</summary>
    static bool DeleteExpired(Store store)
    {
        var expired = store.FindExpired(MaxDeletions);
        foreach (var document in expired)
        {
            if (document.Path.Collection is Collections.User or Collections.Account) DeleteIfUnused(store, document);
            else store.Delete(document.Path);
        }
        return expired.Count > 0;
    }

    /// <summary>Deletes the account to which the expired document belongs. If the account is in use, removes the time of expiry instead.</summary>
    /// <param name="expired">The account's own document or the player's profile.</param>
    static void DeleteIfUnused(Store store, Document expired)
    {
        var user = store.Read(new(Collections.User, expired.Id));
        if (expired.Path == user.Path ? UserRule.IsUsed(user.Fields) : user.Exists) store.Merge(expired.Path, new() { ["ttl"] = Marker.Delete });
        else Accounts.DeleteWithData(store, expired.Id);
    }
}
