namespace Trillium.Social;

public static class DemoExtension
{
    /// <summary>Merges the top of a leaderboard with the entries around the player. Where they overlap, removes duplicates and makes the ranks
    /// consecutive: the two lists may have been read at different times.</summary>
    public static (IReadOnlyList<LeaderboardRank> Top, IReadOnlyList<LeaderboardRank> Around) MergeRanks(
        IReadOnlyList<LeaderboardRank> top, IReadOnlyList<LeaderboardRank> around)
    {
        var topIds = top.Select(entry => entry.Uid).ToHashSet();
        if (!around.Any(entry => entry.CurrentRank < top.Count || topIds.Contains(entry.Uid))) return (top, around);

        var aroundIds = around.Select(entry => entry.Uid).ToHashSet();
        var ranked = top.Select((entry, place) => entry with { CurrentRank = place }).Where(entry => !aroundIds.Contains(entry.Uid));
        var all = around.Concat(ranked).OrderByDescending(entry => entry.Value).ThenBy(entry => entry.CurrentRank);
        List<LeaderboardRank> newTop = [], newAround = [];
        var last = -1;
        foreach (var entry in all)
        {
            if (newTop.Count < top.Count && (entry.CurrentRank ?? -1) < top.Count) newTop.Add(entry with { CurrentRank = ++last });
            else if (aroundIds.Contains(entry.Uid)) newAround.Add(entry with { CurrentRank = last = Math.Max(entry.CurrentRank ?? 0, last + 1) });
        }
        return (newTop, newAround);
    }
}
