namespace Trillium.Social;

/// <summary>Prepares lists of ranks for display, on the game's own screens as well as on the test screen.</summary>
public static class RankMerger
{
    /// <summary>Ensures that no entry is in both lists. Corrects the ranks, because the lists may have been read at different times.</summary>
    public static (IReadOnlyList<LeaderboardRank> Top, IReadOnlyList<LeaderboardRank> Around) MergeRanks(
        IReadOnlyList<LeaderboardRank> top, IReadOnlyList<LeaderboardRank> around)
    {
        var topIds = top.Select(entry => entry.Uid).ToHashSet();
        if (!around.Any(entry => entry.CurrentRank < top.Count || topIds.Contains(entry.Uid))) return (top, around);

        var aroundIds = around.Select(entry => entry.Uid).ToHashSet();
        var otherTopEntries = top.Select((entry, index) => entry with { CurrentRank = index }).Where(entry => !aroundIds.Contains(entry.Uid));
        var all = around.Concat(otherTopEntries).OrderByDescending(entry => entry.Value).ThenBy(entry => entry.CurrentRank);
        List<LeaderboardRank> newTop = [], newAround = [];
        var rank = -1;
        foreach (var entry in all)
        {
            if (newTop.Count < top.Count && (entry.CurrentRank ?? -1) < top.Count) newTop.Add(entry with { CurrentRank = ++rank });
            else if (aroundIds.Contains(entry.Uid)) newAround.Add(entry with { CurrentRank = rank = Math.Max(entry.CurrentRank ?? 0, rank + 1) });
        }
        return (newTop, newAround);
    }
}
