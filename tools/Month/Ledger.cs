namespace Trillium.Tools;

/// <summary>The amounts that a player should have, calculated from rewards and expenses.</summary>
sealed class Ledger(IReadOnlyList<TrackedAmount> trackedAmounts)
{
    static readonly string[] nonGiftSources =
        ["won", "video", "videos", "free coins", "postcards", "bought", "pass", "new month", "enabled again", "refunds"];

    readonly Dictionary<string, int> expectedAmounts = trackedAmounts.ToDictionary(tracked => tracked.Name, tracked => tracked.ReadStored());
    readonly List<Entry> entries = [];

    readonly record struct Entry(DateTime Time, string Name, int Change, string Source);

    public int EntryCount => entries.Count;

    /// <summary>Adds a change to the expected amount, and remembers its source.</summary>
    public void Record(DateTime time, string name, int change, string source)
    {
        if (change == 0) return;
        expectedAmounts[name] += change;
        entries.Add(new(time, name, change, source));
    }

    public int GetExpected(string name) => expectedAmounts[name];

    /// <summary>Accepts the game's own amount, for example after a wrong clock has brought back an earlier season.</summary>
    public void AcceptStored(string name) => expectedAmounts[name] = trackedAmounts.First(tracked => tracked.Name == name).ReadStored();

    /// <summary>Called after a crash. If the game has lost all changes since this time, removes their entries.</summary>
    public void RemoveLostEntries(DateTime since)
    {
        var recentEntries = entries.FindAll(entry => entry.Time >= since);
        // Check only amounts with recent entries, because a new season may have changed others.
        var affectedAmounts = trackedAmounts.Where(tracked => recentEntries.Exists(entry => entry.Name == tracked.Name)).ToList();
        if (affectedAmounts.TrueForAll(IsCorrect)) return;
        foreach (var entry in recentEntries) expectedAmounts[entry.Name] -= entry.Change;
        if (affectedAmounts.TrueForAll(IsCorrect)) entries.RemoveAll(recentEntries.Contains);
        else
            foreach (var entry in recentEntries) expectedAmounts[entry.Name] += entry.Change;
    }

    /// <summary>Returns a message for each amount that differs from the game, then accepts the game's amounts.</summary>
    public List<string> Audit()
    {
        var faults = FindErrors();
        foreach (var tracked in trackedAmounts) expectedAmounts[tracked.Name] = tracked.ReadStored();
        return faults;
    }

    /// <summary>Whether the player has received anything since this entry, apart from everyday rewards.</summary>
    public bool HasGift(int startIndex) => entries.Skip(startIndex).Any(entry => entry.Change > 0 && !nonGiftSources.Contains(entry.Source));

    /// <summary>Lists the sources of changes since this entry with their daily averages, the largest first.</summary>
    public string DescribeSources(IReadOnlyCollection<string> names, int startIndex = 0, int days = 1) => string.Join(", ", entries.Skip(startIndex)
        .Where(entry => names.Contains(entry.Name))
        .GroupBy(entry => entry.Source, (source, changes) => (Source: source, DailyAverage: changes.Sum(change => change.Change) / (float)days))
        .OrderByDescending(each => Math.Abs(each.DailyAverage)).Select(each => $"{each.Source} {each.DailyAverage:+0.#;-0.#;0}"));

    bool IsCorrect(TrackedAmount tracked) => tracked.ReadStored() == expectedAmounts[tracked.Name];

    List<string> FindErrors() =>
        [.. trackedAmounts.Where(tracked => !IsCorrect(tracked))
            .Select(tracked => $"{tracked.ReadStored()} {tracked.Name} instead of {expectedAmounts[tracked.Name]}")];
}
