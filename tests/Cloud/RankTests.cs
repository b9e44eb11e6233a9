using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public class RankTests : CloudTest
{
    readonly HandClock clock = new() { Date = new(2026, 3, 15, 12, 0, 0, DateTimeKind.Utc) };
    readonly Dictionary<string, string> names = [];

    protected override TimeProvider Time => clock;

    Device Open(string name, string country = "SE")
    {
        var device = Open().Named(name);
        device.Merge($"User/{device.Id}", new() { ["country"] = country });
        names[device.Id] = name;
        return device;
    }

    static void Push(Device device, long value, string board = Boards.Players) =>
        device.Call("pushLeaderboardData",
            new() { ["leaderboardId"] = board, ["value"] = value, ["uid"] = "somebody", ["expireTime"] = 86400 * 100 });

    string Show(IReadOnlyList<object?> entries) =>
        string.Join(' ', entries.OfType<Fields>().Select(entry => $"{entry.Whole("currentRank")}{names[entry.Text("uid")]}{entry.Whole("value")}"));

    [Fact]
    public void Places_follow_the_value_and_of_equal_ones_who_was_first()
    {
        var (anna, bo, cia, dag, eva) = (Open("Anna"), Open("Bo", "NO"), Open("Cia"), Open("Dag"), Open("Eva", "NO"));
        Push(bo, 50);
        Push(anna, 50);
        Push(cia, 70);
        Push(dag, 10);
        Push(bo, 40);
        Assert.Throws<Refusal>(() => Push(dag, -1));
        Assert.Throws<Refusal>(() => Push(dag, 1L << 40));
        Assert.Throws<Refusal>(() => Push(dag, 5, "nothing"));
        string Top(string filter) =>
            Show(dag.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players, ["filterValue"] = filter }).List("topRanks"));
        string Around(Device who, int count, bool isFiltered = false) =>
            Show(who.Call("getAroundPlayers", new() { ["leaderboardId"] = Boards.Players, ["count"] = count, ["filtered"] = isFiltered })
                .List("aroundPlayers"));
        long Rank(Device who, bool isFiltered = false, string uid = "") =>
            who.Call("getRank", new() { ["leaderboardId"] = Boards.Players, ["filtered"] = isFiltered, ["uid"] = uid }).Whole("currentRank");

        Assert.Equal("0Cia70 1Bo50 2Anna50 3Dag10", Top("all"));
        Assert.Equal("0Cia70 1Anna50 2Dag10", Top("SE"));
        Assert.Equal([0, 1, 2, 3, -1], new[] { cia, bo, anna, dag, eva }.Select(who => Rank(who)));
        Assert.Equal([1, 2], [Rank(anna, isFiltered: true), Rank(eva, uid: anna.Id)]);
        Assert.Equal("0Cia70 1Bo50 2Anna50", Around(bo, 3));
        Assert.Equal("0Cia70 1Bo50 2Anna50", Around(cia, 3));
        Assert.Equal("1Bo50 2Anna50 3Dag10", Around(dag, 3));
        Assert.Equal("0Cia70 1Bo50 2Anna50 3Dag10", Around(anna, 9));
        Assert.Equal("1Anna50 2Dag10", Around(dag, 2, isFiltered: true));
        Assert.Equal("", Around(eva, 3));
    }

    [Fact]
    public void A_season_closes_once_however_late_and_what_has_had_its_time_goes()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo"));
        Push(anna, 5, Boards.Trial);
        Push(anna, 6, Boards.Trial);
        Push(bo, 7, Boards.Trial);
        Push(bo, 30);
        bo.Merge($"User/{bo.Id}", new() { ["ttl"] = Stamp.Of(clock.Date.AddDays(30)) });
        var empty = Open();
        empty.SignIn("never played");
        empty.Merge($"User/{empty.Id}", new() { ["firebaseUserId"] = empty.Id, ["ttl"] = Stamp.Of(clock.Date.AddDays(30)) });

        // Another device can open this one by a code, and nobody has given it a name.
        var shared = Open();
        shared.SignIn("shared by code");
        shared.Merge($"User/{shared.Id}", new() { ["isShared"] = true, ["ttl"] = Stamp.Of(clock.Date.AddDays(30)) });

        // An hour before midnight on the first of April, far in the west.
        clock.Date = new(2026, 4, 1, 7, 0, 0, DateTimeKind.Utc);
        Push(anna, 1, Boards.Trial);
        clock.Date = new(2026, 6, 20, 0, 0, 0, DateTimeKind.Utc);
        Push(bo, 2, Boards.Trial);
        var season = Assert.Single(anna.Get<IReadOnlyList<Document>>(answer => anna.Cloud.Documents.Find(new("LeaderboardHistory"), answer)));
        Assert.Equal((new DateTimeOffset(2026, 3, 1, 8, 0, 0, TimeSpan.Zero), new DateTimeOffset(2026, 4, 1, 8, 0, 0, TimeSpan.Zero)),
            (season.Fields.Stamp("startTime")!.Value.Date, season.Fields.Stamp("endTime")!.Value.Date));
        var best = anna.Get<IReadOnlyList<Document>>(answer =>
            anna.Cloud.Documents.Find(new Query($"{season.Path}/TopItems").OrderBy("value", isDescending: true), answer));
        Assert.Equal(["Anna12", "Bo7"], best.Select(entry => $"{names[entry.Id]}{entry.Fields.Whole("value")}"));
        Assert.Equal("0Bo2", Show(anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Trial }).List("topRanks")));

        Assert.False(anna.Read($"User/{empty.Id}").Exists);
        Assert.True(anna.Read($"User/{shared.Id}").Exists);
        Assert.Equal("Bo", anna.Read($"User/{bo.Id}").Fields.Text("displayName"));
        clock.Date = clock.Date.AddDays(20);
        anna.Read($"User/{bo.Id}");
        // Where several servers share the store, another than the one that answers may be tidying up.
        Assert.True(SpinWait.SpinUntil(() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks").Count == 0,
            20_000));
    }
}
