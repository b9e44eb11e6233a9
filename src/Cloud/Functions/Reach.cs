namespace Trillium.Cloud;

/// <summary>What can have been reached on a ranking by now, whatever a device says. Play takes time: each entry notes until when its player has been
/// busy with all that it shows.</summary>
/// <param name="Step">The fastest need so long for one more, on an average day with its night.</param>
/// <param name="Reserve">So much of that time may have been saved up, since people play for hours on end, and on several devices.</param>
/// <param name="First">A first report counts for no more.</param>
/// <param name="Most">What not even years of play can bring.</param>
sealed record Reach(TimeSpan Step, TimeSpan Reserve, long First, long Most)
{
    public const string BusyUntil = "busyUntil";

    /// <summary>A first report tells all that there is: only an evening's play may follow at once.</summary>
    static readonly TimeSpan evening = TimeSpan.FromHours(4);

    // There are two thousand levels. Who has gone on beyond them soon stands where they belong.
    static readonly Reach levels = new(TimeSpan.FromMinutes(1), TimeSpan.FromDays(7), First: 2000, Most: 100_000);
    static readonly Reach stars = new(TimeSpan.FromSeconds(3), TimeSpan.FromDays(1), First: 1_000_000, Most: 5_000_000);

    public static Reach Of(string board) => board == Boards.Players ? levels : stars;

    /// <summary>The highest value that an entry can show now.</summary>
    /// <param name="since">When the season began for this player, if there is one.</param>
    public long Highest(Store store, Document entry, Stamp? since = null) =>
        entry.Exists ? entry.Fields.Whole("value") + Math.Max(0, (store.Date - BusyUntilOf(entry)).Ticks / Step.Ticks)
            : since is { } start ? Math.Min(First, (store.Date - start.Date + Reserve).Ticks / Step.Ticks)
            : First;

    /// <summary>Notes in a new entry what the gain has cost.</summary>
    public void Note(Store store, Document before, Fields entry)
    {
        var earliest = store.Date - Reserve;
        var until = before.Exists ? BusyUntilOf(before) + Step * Math.Max(0, entry.Whole("value") - before.Fields.Whole("value"))
            : store.Date - evening;
        entry[BusyUntil] = Stamp.Of(until > earliest ? until : earliest);
    }

    /// <summary>Entries from before this was noted tell when they changed last.</summary>
    DateTimeOffset BusyUntilOf(Document entry) =>
        entry.Fields.Stamp(BusyUntil)?.Date ?? (entry.Fields.Stamp("pushedAt") ?? default(Stamp)).Date - Reserve;
}
