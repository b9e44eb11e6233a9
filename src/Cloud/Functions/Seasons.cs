namespace Trillium.Cloud;

/// <summary>Seasons of leaderboards that restart each month or quarter. The results of closed seasons are kept for two years.</summary>
static class Seasons
{
    /// <summary>Maximum number of entries deleted in one transaction, so that no player waits long.</summary>
    const int BatchSize = 200;

    /// <summary>Maximum number of entries that are kept when a season closes.</summary>
    const int MaxSavedEntries = 1000;

    static readonly TimeSpan retention = TimeSpan.FromDays(2 * 365);

    /// <summary>How far the clocks of two servers with one database may differ when a season begins.</summary>
    static readonly TimeSpan tolerance = TimeSpan.FromHours(1);

    /// <summary>Closes the leaderboard's season if it has ended, and starts the current one. Continues a season that was closed too early because the
    /// clock was ahead.</summary>
    public static void EnsureCurrent(Store store, Document board, CloudSettings settings)
    {
        var path = GetPath(board);
        var season = store.Read(path).Fields;
        var isOver = season.GetTimestamp("end") is { } end && end.Time <= store.UtcNow;
        var hasBegunEarly = season.GetTimestamp("start")?.Time > store.UtcNow + tolerance && !ConfirmedTime.IsClockBehind(store);
        if (season.ContainsKey("end") && !isOver && !hasBegunEarly) return;
        var isQuarterly = board.Fields.GetFields("seasonal")?.GetString("lifeCycle") == "quarterly";
        var start = settings.GetSeasonStart(store.UtcNow, isQuarterly);
        var newSeason = new Fields { ["start"] = Timestamp.From(start), ["end"] = Timestamp.From(start.AddMonths(isQuarterly ? 3 : 1)) };
        if (isOver)
        {
            SaveResults(store, board, season);
            (newSeason["entries"], newSeason["former"]) = (Ids.Create(store.NextTimestamp), GetEntryGroupId(store, board));
        }
        else if (season.GetString("former") is { Length: > 0 } former && TryReopen(store, board, former))
            (newSeason["entries"], newSeason["former"]) = (former, Marker.Delete);
        store.Merge(path, newSeason);
    }

    /// <summary>Continues the former season: moves the current entries into it, with both results added up. False if it is over.</summary>
    /// <param name="former">The value of "leaderboardId" in the entries of the former season.</param>
    static bool TryReopen(Store store, Document board, string former)
    {
        if (store.Find(new Query(Collections.LeaderboardHistory).Where("leaderboardId", board.Id).Where("endTime", Comparison.Greater, store.Now))
            is not [var results]) return false;
        var savedEntries = store.Find(new(Collections.GetTopItems(results.Id))).ToDictionary(entry => entry.Id);
        // Each of these entries has replaced the earlier one of the same player.
        foreach (var entry in store.Find(Ranks.QueryEntries(store, board)))
        {
            var savedValue = savedEntries.GetValueOrDefault(entry.Fields.GetString("uid"))?.Fields.GetLong("value") ?? 0;
            store.Merge(entry.Path, new() { ["leaderboardId"] = former, ["value"] = savedValue + entry.Fields.GetLong("value") });
        }
        foreach (var savedEntry in savedEntries.Values) store.Delete(savedEntry.Path);
        store.Delete(results.Path);
        return true;
    }

    /// <summary>Null if no season of the leaderboard has begun.</summary>
    public static Timestamp? GetStart(Store store, Document board) => store.Read(GetPath(board)).Fields.GetTimestamp("start");

    /// <summary>Returns the value of "leaderboardId" in the leaderboard's current entries. If the leaderboard has seasons, the value changes with
    /// each.</summary>
    public static string GetEntryGroupId(Store store, Document board) =>
        board.Fields.GetFields("seasonal") is null ? board.Id : store.Read(GetPath(board)).Fields.GetString("entries", board.Id);

    /// <summary>Deletes a batch of entries of an earlier season, but not its saved results. False if no earlier season is left to clean up.</summary>
    /// <param name="date">Seasons that ended before this time are cleaned up.</param>
    public static bool DeleteOldEntries(Store store, Timestamp date)
    {
        if (store.Find(new Query(Collections.CurrentSeason).Where("start", Comparison.LessOrEqual, date))
            .Find(season => season.Fields.ContainsKey("former")) is not { } season) return false;
        var deletedCount = store.DeleteAll(new Query(Collections.Rank).Where("leaderboardId", season.Fields.GetString("former")), BatchSize);
        if (deletedCount < BatchSize) store.Merge(season.Path, new() { ["former"] = Marker.Delete });
        return true;
    }

    static DocumentPath GetPath(Document board) => new(Collections.CurrentSeason, board.Id);

    static void SaveResults(Store store, Document board, Fields season)
    {
        var topCount = (int)(board.Fields.GetFields("seasonal")?.GetLong("historyTopCount") ?? 0);
        var entries = store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSavedEntries });
        if (entries.Count == 0) return;
        var historyPath = new DocumentPath(Collections.LeaderboardHistory, Ids.Create(store.NextTimestamp));
        var expiry = store.GetExpiry(retention);
        store.Write(historyPath, new()
        {
            ["leaderboardId"] = board.Id,
            ["type"] = board.Fields.GetString("type"),
            ["seasonal"] = board.Fields.GetFields("seasonal"),
            ["startTime"] = season["start"],
            ["endTime"] = season["end"],
            ["ttl"] = expiry,
        });
        foreach (var (rank, entry) in RankNames.AddGuildIds(store, entries).Index())
        {
            var ownerId = entry.GetString("uid");
            // Below the top, keep only real players: they can look up their own rank later.
            if (rank >= topCount && Ids.IsNeighbour(ownerId)) continue;
            store.Write(new(Collections.GetTopItems(historyPath.Id), ownerId),
                entry.Merge(new() { ["leaderboardId"] = board.Id, ["currentRank"] = (long)rank, ["ttl"] = expiry }));
        }
    }
}
