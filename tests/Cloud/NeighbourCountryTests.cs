using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Neighbours who move to a country in which a player is alone.</summary>
public class NeighbourCountryTests : CloudTest
{
    const int Neighbours = 400;

    readonly ManualClock clock = new();

    protected override CloudSettings Settings => new() { Neighbours = Neighbours, Region = "SE" };
    protected override TimeProvider Time => clock;

    [Fact]
    public void Neighbours_follow_a_player_to_another_country_once_a_day()
    {
        // A player without levels is behind all neighbours.
        var last = Open().SignInAs("Last");
        last.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 0 });
        last.WaitUntil(() => last.Call("getRank", new() { ["leaderboardId"] = Leaderboards.Players }).GetLong("currentRank") == Neighbours);
        var eve = Open().SignInAs("Eve");
        int CountPlayersAfterMove(Device player, string country)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            // Neighbours arrive after the next check, which the cloud runs between two requests.
            clock.Advance(TimeSpan.FromSeconds(1));
            player.Read($"User/{player.Id}");
            return player.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = country })
                .GetList("topRanks").Count;
        }
        Assert.All(Enumerable.Range('A', 10), letter => Assert.Equal(0, CountPlayersAfterMove(eve, $"X{(char)letter}")));
        Assert.Equal([15, 0], new[] { "BM", "MT" }.Select(country => CountPlayersAfterMove(eve, country)));
        Assert.Equal([15, 15, 15], new[] { "IS", "LU", "FJ" }.Select(country => CountPlayersAfterMove(Open().SignInAs("Anna"), country)));
        clock.Advance(TimeSpan.FromHours(25));
        Assert.Equal(15, CountPlayersAfterMove(eve, "PY"));
    }
}
