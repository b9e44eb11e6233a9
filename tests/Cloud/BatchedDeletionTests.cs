using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tests;

/// <summary>What is too much for one commit.</summary>
public sealed class PortionTests
{
    [Fact]
    public void Who_played_last_month_is_gone_from_the_ranking_before_their_entries_are()
    {
        const int players = 450;
        var clock = new HandClock();
        using var store = new Store(new SqliteDatabase(), clock);
        Caller Player(int number) => new(store, new(), $"p{number}");
        Fields Board() => new() { ["leaderboardId"] = Boards.Stars };
        void Push(int number) => Ranks.Push(Player(number), Board().Merge(new() { ["value"] = number + 1 }));
        long Entries() => store.Count(new(Collections.Rank));
        store.Begin();
        Housekeeping.Prepare(store);
        for (var i = 0; i < players; i++) Push(i);
        clock.Pass(TimeSpan.FromDays(31));
        Push(7);
        Assert.True(Entries() > 200);
        var best = Assert.IsType<Fields>(Assert.Single(Ranks.GetTop(Player(8), Board()).List("topRanks")));
        Assert.Equal(("p7", 8, Boards.Stars), (best.Text("uid"), best.Whole("value"), best.Text("leaderboardId")));
        Assert.Equal(-1, Ranks.GetRank(Player(8), Board()).Whole("currentRank"));
        while (Seasons.Sweep(store)) { }
        Assert.Equal(1, Entries());
    }

    [Fact]
    public void All_that_somebody_has_said_goes_along_and_nothing_that_was_said_later()
    {
        var clock = new HandClock();
        using var store = new Store(new SqliteDatabase(), clock);
        void Say() => store.Write(new(Collections.Chat, Ids.Next(store.NextStamp)), new() { ["sender"] = "anna", ["createdAt"] = Marker.Now });
        long Messages() => store.Count(new(Collections.Chat));
        store.Begin();
        for (var i = 0; i < 450; i++) Say();
        Accounts.Remove(store, "anna");
        Assert.InRange(Messages(), 1, 449);
        clock.Pass(TimeSpan.FromSeconds(1));
        Say();
        while (Farewells.Sweep(store)) { }
        Assert.Equal(1, Messages());
    }
}
