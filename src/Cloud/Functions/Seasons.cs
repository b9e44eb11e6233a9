namespace Trillium.Cloud;

/// <summary>Seasons of leaderboards that restart each month or quarter. The results of closed seasons are kept for two years.</summary>
static class Seasons
{
    /// <summary>Maximum number of entries deleted in one transaction, so that no player waits long.</summary>
    const int BatchSize = 200;

    /// <summary>Maximum number of entries that are kept when a season closes.</summary>
    const int MaxSavedEntries = 1000;

    static readonly TimeSpan retention = TimeSpan.FromDays(2 * 365);

    /// <summary>Closes the leaderboard's season if it has ended, and starts the current one.</summary>
    public static void EnsureCurrent(Store store, Document board, TimeSpan utcOffset)
    {
        var path = GetPath(board);
        var season = store.Read(path).Fields;
        var isOver = season.GetTimestamp("end") is { } end && end.Time <= store.UtcNow;
        if (season.ContainsKey("end") && !isOver) return;
        if (isOver) SaveResults(store, board, season);
        var isQuarterly = board.Fields.GetFields("seasonal")?.GetString("lifeCycle") == "quarterly";
        var start = GetPeriodStart(store.UtcNow, utcOffset, isQuarterly);
        var newSeason = new Fields { ["start"] = Timestamp.From(start), ["end"] = Timestamp.From(start.AddMonths(isQuarterly ? 3 : 1)) };
        if (isOver) (newSeason["entries"], newSeason["former"]) = (Ids.Create(store.NextTimestamp), GetEntryGroupId(store, board));
        // Keep the entries of a season without an end: Housekeeping has removed a wrong one.
        store.Merge(path, newSeason);
    }

    /// <summary>Null if no season of the leaderboard has begun.</summary>
    public static Timestamp? GetStart(Store store, Document board) => store.Read(GetPath(board)).Fields.GetTimestamp("start");

    /// <summary>Returns the start of the month or quarter that contains the time.</summary>
    public static DateTimeOffset GetPeriodStart(DateTimeOffset time, TimeSpan utcOffset, bool isQuarter = false)
    {
        var localTime = time.ToOffset(utcOffset);
        return new(localTime.Year, isQuarter ? (localTime.Month - 1) / 3 * 3 + 1 : localTime.Month, 1, 0, 0, 0, utcOffset);
    }

    /// <summary>Returns the value of "leaderboardId" in the leaderboard's current entries. If the leaderboard has seasons, the value changes with
    /// each.</summary>
    public static string GetEntryGroupId(Store store, Document board) =>
        board.Fields.GetFields("seasonal") is null ? board.Id : store.Read(GetPath(board)).Fields.GetString("entries", board.Id);

    /// <summary>Deletes a batch of entries of an earlier season, but not its saved results. False if no earlier season is left to clean up.</summary>
    public static bool DeleteOldEntries(Store store)
    {
        if (store.Find(new(Collections.CurrentSeason)).Find(season => season.Fields.ContainsKey("former")) is not { } season) return false;
        var entries = store.FindAny(new Query(Collections.Rank).Where("leaderboardId", season.Fields.GetString("former")), BatchSize);
        foreach (var entry in entries) store.Delete(entry.Path);
        if (entries.Count < BatchSize) store.Merge(season.Path, new() { ["former"] = Marker.Delete });
        return true;
    }

    static DocumentPath GetPath(Document board) => new(Collections.CurrentSeason, board.Id);

    static void SaveResults(Store store, Document board, Fields season)
    {
        var topCount = (int)(board.Fields.GetFields("seasonal")?.GetLong("historyTopCount") ?? 0);
        var entries = store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSavedEntries });
        if (entries.Count == 0) return;
        var historyPath = new DocumentPath(Collections.LeaderboardHistory, Ids.Create(store.NextTimestamp));
        var expiry = Timestamp.From(store.UtcNow + retention);
        store.Write(historyPath, new()
        {
            ["leaderboardId"] = board.Id,
            ["type"] = board.Fields.GetString("type"),
            ["seasonal"] = board.Fields.GetFields("seasonal"),
            ["startTime"] = season["start"],
            ["endTime"] = season["end"],
            ["ttl"] = expiry,
        });
        foreach (var (rank, entry) in entries.Index())
        {
            var ownerId = entry.Fields.GetString("uid");
            // Below the top, keep only real players: they can look up their own rank later.
            if (rank >= topCount && Ids.IsNeighbour(ownerId)) continue;
            store.Write(new(Collections.GetTopItems(historyPath.Id), ownerId),
                entry.Fields.Merge(new() { ["leaderboardId"] = board.Id, ["currentRank"] = (long)rank, ["ttl"] = expiry }));
        }
    }
}
