using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Neighbours who move to a country in which a player is alone.</summary>
public class NeighbourCountryTests : CloudTest
{
    const int Neighbours = 400;

    readonly ManualClock clock = new();

    protected override CloudSettings Settings => new() { NeighbourCount = Neighbours, Region = "SE", AccountsPerHour = 1000 };
    protected override TimeProvider Time => clock;

    void WaitForNeighbours()
    {
        // A player without levels is behind all neighbours.
        var last = Open().SignInAs("Last");
        last.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 0 });
        last.WaitUntil(() => last.Call("getRank", new() { ["leaderboardId"] = Leaderboards.Players }).GetLong("currentRank") == Neighbours);
    }

    [Fact]
    public void Neighbours_follow_a_player_to_another_country_once_a_day()
    {
        WaitForNeighbours();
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

    [Fact]
    public void Players_from_many_countries_share_the_neighbours()
    {
        int CountPlayers(Device player, string country) => player.Call("getTopRanks",
            new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = country }).GetList("topRanks").Count;
        void Play(Device player, string country, long level)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = level });
            // Neighbours arrive after the next check, which the cloud runs between two requests.
            clock.Advance(TimeSpan.FromSeconds(1));
            player.Read($"User/{player.Id}");
        }
        WaitForNeighbours();
        var anna = Open().SignInAs("Anna");
        Play(anna, "BM", level: 1);
        Assert.InRange(CountPlayers(anna, "BM"), 15, 16);
        var others = TextResources.Read("countries").Take(40).Select(country => country[0]).Where(country => country != "BM").ToList();
        foreach (var country in others)
        {
            var eve = Open();
            eve.SignIn("Eve");
            Play(eve, country, level: 1);
        }
        Assert.All(others.Append("BM"), country => Assert.InRange(CountPlayers(anna, country), 9, 12));
        // Neighbours move on from countries whose players stay away.
        clock.Advance(TimeSpan.FromDays(4));
        Play(anna, "BM", level: 2);
        Assert.InRange(CountPlayers(anna, "BM"), 15, 16);
    }
}
