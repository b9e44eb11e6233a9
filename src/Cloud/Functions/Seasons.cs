namespace Trillium.Cloud;

/// <summary>Rankings that begin anew each month or quarter, and are remembered.</summary>
static class Seasons
{
    /// <summary>So many entries go in one commit, so that no player waits long.</summary>
    const int AtOnce = 200;

    static readonly TimeSpan memory = TimeSpan.FromDays(2 * 365);

    /// <summary>Closes the season when it is over, and begins the one of today when there is none. A season in which nobody played never
    /// was.</summary>
    public static void Keep(Store store, Document board, TimeSpan zone)
    {
        var path = PathOf(board);
        var season = store.Read(path).Fields;
        var isOver = season.Stamp("end") is { } end && end.Date <= store.Date;
        if (season.ContainsKey("end") && !isOver) return;
        if (isOver) Close(store, board, season);
        var today = store.Date.ToOffset(zone);
        var isQuarter = board.Fields.Map("seasonal")?.Text("lifeCycle") == "quarterly";
        var start = new DateTimeOffset(today.Year, isQuarter ? (today.Month - 1) / 3 * 3 + 1 : today.Month, 1, 0, 0, 0, zone);
        store.Write(path, new()
        {
            ["start"] = Stamp.Of(start),
            ["end"] = Stamp.Of(start.AddMonths(isQuarter ? 3 : 1)),
            ["begun"] = Marker.Now,
            ["hasRest"] = isOver,
        });
        Sweep(store);
    }

    /// <summary>When the present season began; null for a ranking without any.</summary>
    public static Stamp? StartOf(Store store, Document board) => store.Read(PathOf(board)).Fields.Stamp("start");

    /// <summary>Whether an entry belongs to a season that is over, and only waits to be swept away.</summary>
    public static bool IsFormer(Store store, Document board, Document entry) =>
        store.Read(PathOf(board)).Fields.Stamp("begun") is { } begun && entry.Fields.Stamp("pushedAt") is { } pushed && pushed < begun;

    /// <summary>Deletes a portion of what seasons have left behind, the lowest first. False when there was nothing.</summary>
    public static bool Sweep(Store store)
    {
        if (store.Find(new(Collections.Season)).Find(season => season.Fields.Flag("hasRest")) is not { } season) return false;
        var former = new Query(Collections.Rank).Where("leaderboardId", season.Id).Where("pushedAt", Comparison.Less, season.Fields["begun"]);
        var entries = store.Find(former.OrderBy("value") with { Limit = AtOnce });
        foreach (var entry in entries) store.Delete(entry.Path);
        if (entries.Count < AtOnce) store.Merge(season.Path, new() { ["hasRest"] = false });
        return true;
    }

    static DocumentPath PathOf(Document board) => new(Collections.Season, board.Id);

    static void Close(Store store, Document board, Fields season)
    {
        var remembered = (int)(board.Fields.Map("seasonal")?.Whole("historyTopCount") ?? 0);
        var best = store.Find(Ranks.Sort(new Query(Collections.Rank).Where("leaderboardId", board.Id), board) with { Limit = remembered });
        if (best.Count == 0) return;
        var history = new DocumentPath(Collections.History, Ids.Next(store.NextStamp));
        var ttl = Stamp.Of(store.Date + memory);
        store.Write(history, new()
        {
            ["leaderboardId"] = board.Id,
            ["type"] = board.Fields.Text("type"),
            ["seasonal"] = board.Fields.Map("seasonal"),
            ["startTime"] = season["start"],
            ["endTime"] = season["end"],
            ["ttl"] = ttl,
        });
        foreach (var entry in best)
            store.Write(new(Collections.TopItemsOf(history.Id), entry.Fields.Text("uid")), entry.Fields.Merge(new() { ["ttl"] = ttl }));
    }
}
