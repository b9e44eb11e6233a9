using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests that neighbours, the simulated players, move to countries with few players, so that nobody is alone in the rankings.</summary>
public class NeighbourCountryTests : CloudTest
{
    const int NeighbourCount = 400;

    readonly ManualClock clock = new();

    protected override CloudSettings Settings => new() { MaxNeighbours = NeighbourCount, Region = "SE", MaxHourlyAccountsPerNetwork = 1000 };
    protected override TimeProvider Time => clock;

    void WaitForNeighbours()
    {
        // A player at level 0 ranks below all neighbours, so the rank tells how many of them exist.
        var lowest = Open().SignInAs("Last");
        lowest.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 0 });
        lowest.WaitUntil(() => lowest.Call("getRank", new() { ["leaderboardId"] = Leaderboards.Players }).GetLong("currentRank") == NeighbourCount);
    }

    [Fact]
    public void Neighbours_follow_a_player_to_another_country_once_a_day()
    {
        WaitForNeighbours();
        var eve = Open().SignInAs("Eve");
        int MoveAndCountEntries(Device player, string country)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            // Neighbours arrive after the next check, which the cloud runs between two requests.
            clock.Advance(TimeSpan.FromSeconds(1));
            player.Read($"User/{player.Id}");
            return player.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = country })
                .GetList("topRanks").Count;
        }
        Assert.All(Enumerable.Range('A', 10), letter => Assert.Equal(0, MoveAndCountEntries(eve, $"X{(char)letter}")));
        Assert.Equal([15, 0], new[] { "BM", "MT" }.Select(country => MoveAndCountEntries(eve, country)));
        Assert.Equal([15, 15, 15], new[] { "IS", "LU", "FJ" }.Select(country => MoveAndCountEntries(Open().SignInAs("Anna"), country)));
        clock.Advance(TimeSpan.FromHours(25));
        Assert.Equal(15, MoveAndCountEntries(eve, "PY"));
    }

    [Fact]
    public void Players_from_many_countries_share_the_neighbours()
    {
        int CountEntries(Device player, string country) => player.Call("getTopRanks",
            new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = country }).GetList("topRanks").Count;
        void MoveAndReportLevel(Device player, string country, long level)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = level });
            // Neighbours arrive after the next check, which the cloud runs between two requests.
            clock.Advance(TimeSpan.FromSeconds(1));
            player.Read($"User/{player.Id}");
        }
        WaitForNeighbours();
        var anna = Open().SignInAs("Anna");
        MoveAndReportLevel(anna, "BM", level: 1);
        Assert.InRange(CountEntries(anna, "BM"), 15, 16);
        var otherCountries = TextResources.Read("countries").Take(40).Select(country => country[0]).Where(country => country != "BM").ToList();
        foreach (var country in otherCountries)
        {
            var eve = Open();
            eve.SignIn("Eve");
            MoveAndReportLevel(eve, country, level: 1);
        }
        Assert.All(otherCountries.Append("BM"), country => Assert.InRange(CountEntries(anna, country), 9, 12));
        // After some days, neighbours can leave countries whose players have stayed away.
        clock.Advance(TimeSpan.FromDays(4));
        MoveAndReportLevel(anna, "BM", level: 2);
        Assert.InRange(CountEntries(anna, "BM"), 15, 16);
    }
}
