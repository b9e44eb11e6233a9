namespace Trillium.Cloud;

/// <summary>Rankings that begin anew each month or quarter, and are remembered.</summary>
static class Seasons
{
    /// <summary>So many entries go in one commit, so that no player waits long.</summary>
    const int AtOnce = 200;

    /// <summary>So far down players find their own place again.</summary>
    const int MostPlaces = 1000;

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
        var isQuarter = board.Fields.Map("seasonal")?.Text("lifeCycle") == "quarterly";
        var start = FirstDay(store.Date, zone, isQuarter);
        var fresh = new Fields { ["start"] = Stamp.Of(start), ["end"] = Stamp.Of(start.AddMonths(isQuarter ? 3 : 1)) };
        if (isOver) (fresh["entries"], fresh["former"]) = (Ids.Next(store.NextStamp), EntriesOf(store, board));
        store.Write(path, fresh);
    }

    /// <summary>When the present season began; null for a ranking without any.</summary>
    public static Stamp? StartOf(Store store, Document board) => store.Read(PathOf(board)).Fields.Stamp("start");

    /// <summary>When the month or quarter began to which a moment belongs.</summary>
    public static DateTimeOffset FirstDay(DateTimeOffset moment, TimeSpan zone, bool isQuarter = false)
    {
        var there = moment.ToOffset(zone);
        return new(there.Year, isQuarter ? (there.Month - 1) / 3 * 3 + 1 : there.Month, 1, 0, 0, 0, zone);
    }

    /// <summary>What the entries of a ranking carry as its name: another one each season, so that those of a former one are gone from sight at
    /// once.</summary>
    public static string EntriesOf(Store store, Document board) =>
        board.Fields.Map("seasonal") is null ? board.Id : store.Read(PathOf(board)).Fields.Text("entries", board.Id);

    /// <summary>Deletes a portion of what a season has left behind. False when there was nothing.</summary>
    public static bool Sweep(Store store)
    {
        if (store.Find(new(Collections.Season)).Find(season => season.Fields.ContainsKey("former")) is not { } season) return false;
        var entries = store.FindSome(new Query(Collections.Rank).Where("leaderboardId", season.Fields.Text("former")), AtOnce);
        foreach (var entry in entries) store.Delete(entry.Path);
        if (entries.Count < AtOnce) store.Merge(season.Path, new() { ["former"] = Marker.Delete });
        return true;
    }

    static DocumentPath PathOf(Document board) => new(Collections.Season, board.Id);

    static void Close(Store store, Document board, Fields season)
    {
        var remembered = (int)(board.Fields.Map("seasonal")?.Whole("historyTopCount") ?? 0);
        var places = store.Find(Ranks.Sort(Ranks.Of(store, board), board) with { Limit = MostPlaces });
        if (places.Count == 0) return;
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
        foreach (var (place, entry) in places.Index())
        {
            var id = entry.Fields.Text("uid");
            // Nobody looks for a neighbour further down.
            if (place >= remembered && Ids.IsNeighbour(id)) continue;
            store.Write(new(Collections.TopItemsOf(history.Id), id),
                entry.Fields.Merge(new() { ["leaderboardId"] = board.Id, ["currentRank"] = (long)place, ["ttl"] = ttl }));
        }
    }
}
