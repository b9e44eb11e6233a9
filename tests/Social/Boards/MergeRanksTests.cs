using Trillium.Social;

namespace Trillium.Tests;

public sealed class MergeRanksTests
{
    /// <summary>Format of an entry: id, value and, after a colon, rank.</summary>
    [Theory]
    // The player is far below the top or has no rank, so there is nothing to merge.
    [InlineData("a9 b8 c7", "x3:20 y2:21", "a9 b8 c7", "x3:20 y2:21")]
    [InlineData("a9 b8 c7", "", "a9 b8 c7", "")]
    // The player is just below the top. Entries that are in both lists stay only in the top.
    [InlineData("a9 b8 c7", "b8:1 c7:2 x6:3 y5:4", "a9:0 b8:1 c7:2", "x6:3 y5:4")]
    // The player has risen after the top was read.
    [InlineData("a9 b8 c7", "b8:1 x8:2 c7:3 y5:4", "a9:0 b8:1 x8:2", "c7:3 y5:4")]
    // Equal values keep the ranks from the cloud. A single entry stays in the top.
    [InlineData("a5 b5 c5", "b5:1 c5:2 x5:3", "a5:0 b5:1 c5:2", "x5:3")]
    [InlineData("a9", "a9:0", "a9:0", "")]
    public void Top_and_nearby_ranks_are_merged_without_duplicates(string top, string around, string expectedTop, string expectedAround)
    {
        var (mergedTop, mergedAround) = RankMerger.MergeRanks(Parse(top), Parse(around));
        Assert.Equal((expectedTop, expectedAround), (Format(mergedTop), Format(mergedAround)));
    }

    static List<LeaderboardRank> Parse(string entries) => [.. from entry in entries.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        let parts = entry.Split(':')
        select new LeaderboardRank(entry[..1], "", int.Parse(parts[0][1..])) { CurrentRank = parts.Length > 1 ? int.Parse(parts[1]) : null }];

    static string Format(IEnumerable<LeaderboardRank> entries) =>
        string.Join(' ', entries.Select(entry => $"{entry.Uid}{entry.Value}{(entry.CurrentRank is { } rank ? $":{rank}" : "")}"));
}
