namespace Trillium.Social;

public static class DemoExtension
{
    /// <summary>Joins the best of a ranking with those around the player, where the two lists meet: nobody stands in both, and the places go on
    /// from the one to the other. The two may have been read at different moments.</summary>
    public static (IReadOnlyList<LeaderboardRank> Top, IReadOnlyList<LeaderboardRank> Around) MergeRanks(
        IReadOnlyList<LeaderboardRank> top, IReadOnlyList<LeaderboardRank> around)
    {
        var names = top.Select(entry => entry.Uid).ToHashSet();
        if (!around.Any(entry => entry.CurrentRank < top.Count || names.Contains(entry.Uid))) return (top, around);

        var near = around.Select(entry => entry.Uid).ToHashSet();
        var ranked = top.Select((entry, place) => entry with { CurrentRank = place }).Where(entry => !near.Contains(entry.Uid));
        var all = around.Concat(ranked).OrderByDescending(entry => entry.Value).ThenBy(entry => entry.CurrentRank);
        List<LeaderboardRank> newTop = [], newAround = [];
        var last = -1;
        foreach (var entry in all)
        {
            if (newTop.Count < top.Count && (entry.CurrentRank ?? -1) < top.Count) newTop.Add(entry with { CurrentRank = ++last });
            else if (near.Contains(entry.Uid)) newAround.Add(entry with { CurrentRank = last = Math.Max(entry.CurrentRank ?? 0, last + 1) });
        }
        return (newTop, newAround);
    }
}
