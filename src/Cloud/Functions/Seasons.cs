namespace Trillium.Cloud;

/// <summary>Rankings that begin anew each month or quarter, and are remembered.</summary>
static class Seasons
{
    static readonly TimeSpan memory = TimeSpan.FromDays(2 * 365);

    /// <summary>Closes the season when it is over, and begins the one of today when there is none. A season in which nobody played never
    /// was.</summary>
    public static void Keep(Store store, Document board, TimeSpan zone)
    {
        var path = $"{Collections.Season}/{board.Id}";
        var season = store.Read(path).Fields;
        if (season.Stamp("end") is { } end)
        {
            if (end.Date > store.Date) return;
            Close(store, board, season);
        }
        var today = store.Date.ToOffset(zone);
        var isQuarter = board.Fields.Map("seasonal")?.Text("lifeCycle") == "quarterly";
        var start = new DateTimeOffset(today.Year, isQuarter ? (today.Month - 1) / 3 * 3 + 1 : today.Month, 1, 0, 0, 0, zone);
        store.Write(path, new() { ["start"] = Stamp.Of(start), ["end"] = Stamp.Of(start.AddMonths(isQuarter ? 3 : 1)) });
    }

    static void Close(Store store, Document board, Fields season)
    {
        var entries = store.Find(Ranks.Sort(new Query(Collections.Rank).Where("leaderboardId", board.Id), board));
        if (entries.Count == 0) return;
        var history = $"{Collections.History}/{Ids.Next(store.NextStamp)}";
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
        foreach (var entry in entries.Take((int)(board.Fields.Map("seasonal")?.Whole("historyTopCount") ?? 0)))
            store.Write($"{history}/{Collections.TopItems}/{entry.Fields.Text("uid")}", entry.Fields.Merge(new() { ["ttl"] = ttl }));
        foreach (var entry in entries) store.Delete(entry.Path);
    }
}
