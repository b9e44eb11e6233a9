using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Neighbours who come to where a player is alone.</summary>
public class CompanyTests : CloudTest
{
    const int Neighbours = 400;

    readonly HandClock clock = new();

    protected override CloudSettings Settings => new() { Neighbours = Neighbours, Region = "SE" };
    protected override TimeProvider Time => clock;

    [Fact]
    public void Whoever_travels_and_makes_up_countries_takes_nobody_company_away()
    {
        // Who has won nothing stands behind all who have moved in.
        var last = Open().Named("Last");
        last.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 0 });
        last.Until(() => last.Call("getRank", new() { ["leaderboardId"] = Boards.Players }).Whole("currentRank") == Neighbours);
        var eve = Open().Named("Eve");
        int Arrive(Device player, string country)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            // Neighbours arrive once the cloud has looked around, before it does the next but one thing.
            clock.Pass(TimeSpan.FromSeconds(1));
            player.Read($"User/{player.Id}");
            return player.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players, ["filterValue"] = country }).List("topRanks").Count;
        }
        Assert.All(Enumerable.Range('A', 10), letter => Assert.Equal(0, Arrive(eve, $"X{(char)letter}")));
        Assert.Equal([15, 0], new[] { "BM", "MT" }.Select(country => Arrive(eve, country)));
        Assert.Equal([15, 15, 15], new[] { "IS", "LU", "FJ" }.Select(country => Arrive(Open().Named("Anna"), country)));
        clock.Pass(TimeSpan.FromHours(25));
        Assert.Equal(15, Arrive(eve, "PY"));
    }
}
