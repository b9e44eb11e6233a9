namespace Trillium.Tools;

/// <summary>What a player is owed, written down from what the screens said. The game's own numbers must agree with it.</summary>
sealed class Ledger(IReadOnlyList<Tally> tallies)
{
    static readonly string[] everydaySources = ["won", "video", "videos", "free coins", "postcards", "bought", "pass"];

    readonly Dictionary<string, int> owed = tallies.ToDictionary(tally => tally.Name, tally => tally.Stored());
    readonly List<Entry> entries = [];

    readonly record struct Entry(DateTime Time, string What, int Change, string Source);

    public int Count => entries.Count;

    /// <summary>The screens promised so much, or took it.</summary>
    public void Note(DateTime time, string what, int change, string source)
    {
        if (change == 0) return;
        owed[what] += change;
        entries.Add(new(time, what, change, source));
    }

    public int Owed(string what) => owed[what];

    /// <summary>What comes back from another time counts as the game says.</summary>
    public void Believe(string what) => owed[what] = tallies.First(tally => tally.Name == what).Stored();

    /// <summary>The game died without a word: what was promised within this last moment may be lost, but only all of it together.</summary>
    public void ForgetLost(DateTime from)
    {
        var last = entries.FindAll(entry => entry.Time >= from);
        // A new season may have changed others meanwhile, as the player has still to see.
        var promised = tallies.Where(tally => last.Exists(entry => entry.What == tally.Name)).ToList();
        if (promised.TrueForAll(IsRight)) return;
        foreach (var entry in last) owed[entry.What] -= entry.Change;
        if (promised.TrueForAll(IsRight)) entries.RemoveAll(last.Contains);
        else
            foreach (var entry in last) owed[entry.What] += entry.Change;
    }

    /// <summary>A line for each number in which the game and the ledger differ; from then on the game's counts.</summary>
    public List<string> Audit()
    {
        var faults = Faults();
        foreach (var tally in tallies) owed[tally.Name] = tally.Stored();
        return faults;
    }

    /// <summary>Since an entry something came that is neither a level's own pay nor bought.</summary>
    public bool HasGift(int since) => entries.Skip(since).Any(entry => entry.Change > 0 && !everydaySources.Contains(entry.Source));

    /// <summary>What changed some numbers since an entry, from the largest source to the smallest; shared out over so many days.</summary>
    public string Sources(IReadOnlyCollection<string> numbers, int since = 0, int days = 1) => string.Join(", ", entries.Skip(since)
        .Where(entry => numbers.Contains(entry.What))
        .GroupBy(entry => entry.Source, (source, changes) => (Source: source, Sum: changes.Sum(change => change.Change) / (float)days))
        .OrderByDescending(each => Math.Abs(each.Sum)).Select(each => $"{each.Source} {each.Sum:+0.#;-0.#;0}"));

    bool IsRight(Tally tally) => tally.Stored() == owed[tally.Name];

    List<string> Faults() =>
        [.. tallies.Where(tally => !IsRight(tally)).Select(tally => $"{tally.Stored()} {tally.Name} instead of {owed[tally.Name]}")];
}
