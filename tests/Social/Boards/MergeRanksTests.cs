using Trillium.Social;

namespace Trillium.Tests;

public sealed class MergeRanksTests
{
    /// <summary>Entries are written as name, value and, after a colon, place.</summary>
    [Theory]
    // The player is far below the best: nothing to join.
    [InlineData("a9 b8 c7", "x3:20 y2:21", "a9 b8 c7", "x3:20 y2:21")]
    [InlineData("a9 b8 c7", "", "a9 b8 c7", "")]
    // Just below: who is in both stands among the best alone.
    [InlineData("a9 b8 c7", "b8:1 c7:2 x6:3 y5:4", "a9:0 b8:1 c7:2", "x6:3 y5:4")]
    // The player rose after the list of the best was read.
    [InlineData("a9 b8 c7", "b8:1 x8:2 c7:3 y5:4", "a9:0 b8:1 x8:2", "c7:3 y5:4")]
    // Equal values keep the places that the cloud gave them.
    [InlineData("a5 b5 c5", "b5:1 c5:2 x5:3", "a5:0 b5:1 c5:2", "x5:3")]
    [InlineData("a9", "a9:0", "a9:0", "")]
    public void The_best_and_those_around_the_player_become_one_list(string top, string around, string newTop, string newAround)
    {
        var (first, second) = DemoExtension.MergeRanks(Read(top), Read(around));
        Assert.Equal((newTop, newAround), (Write(first), Write(second)));
    }

    static List<LeaderboardRank> Read(string entries) => [.. from entry in entries.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        let parts = entry.Split(':')
        select new LeaderboardRank(entry[..1], "", int.Parse(parts[0][1..])) { CurrentRank = parts.Length > 1 ? int.Parse(parts[1]) : null }];

    static string Write(IEnumerable<LeaderboardRank> entries) =>
        string.Join(' ', entries.Select(entry => $"{entry.Uid}{entry.Value}{(entry.CurrentRank is { } rank ? $":{rank}" : "")}"));
}
