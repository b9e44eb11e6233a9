using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tests;

/// <summary>Tests deletions that are too large for one transaction, so the cloud continues them later in batches.</summary>
public sealed class BatchedDeletionTests
{
    [Fact]
    public void Old_season_is_hidden_before_its_entries_are_deleted()
    {
        const int playerCount = 450;
        var clock = new ManualClock();
        using var store = new Store(new SqliteDatabase(), clock);
        Caller CreateCaller(int playerNumber) => new(store, new(), $"p{playerNumber}");
        Fields CreateRequest() => new() { ["leaderboardId"] = Leaderboards.Stars };
        void Push(int playerNumber) => Ranks.Push(CreateCaller(playerNumber), CreateRequest().Merge(new() { ["value"] = playerNumber + 1 }));
        long CountEntries() => store.Count(new(Collections.Rank));
        store.Begin();
        Housekeeping.CreateLeaderboards(store);
        for (var i = 0; i < playerCount; i++) Push(i);
        clock.Advance(TimeSpan.FromDays(31));
        Push(7);
        Assert.True(CountEntries() > 200);
        var topEntry = Assert.IsType<Fields>(Assert.Single(Ranks.GetTop(CreateCaller(8), CreateRequest()).GetList("topRanks")));
        Assert.Equal(("p7", 8, Leaderboards.Stars), (topEntry.GetString("uid"), topEntry.GetLong("value"), topEntry.GetString("leaderboardId")));
        Assert.Equal(-1, Ranks.GetRank(CreateCaller(8), CreateRequest()).GetLong("currentRank"));
        while (Seasons.DeleteOldEntries(store, store.Now)) { }
        Assert.Equal(1, CountEntries());
    }

    [Theory]
    [InlineData("sender", Collections.Chat, Collections.Mail)]
    [InlineData("uid", Collections.Mail)]
    public void Account_deletion_removes_only_earlier_messages(string field, params string[] collections)
    {
        var clock = new ManualClock();
        using var store = new Store(new SqliteDatabase(), clock);
        void AddMessages()
        {
            foreach (var collection in collections)
                store.Write(new(collection, Ids.Create(store.NextTimestamp)), new() { [field] = "anna", ["createdAt"] = Marker.Now });
        }
        long[] CountMessages() => [.. collections.Select(collection => store.Count(new(collection)))];
        store.Begin();
        for (var i = 0; i < 450; i++) AddMessages();
        Accounts.DeleteWithData(store, "anna");
        Assert.All(CountMessages(), count => Assert.InRange(count, 1, 449));
        clock.Advance(TimeSpan.FromSeconds(1));
        AddMessages();
        while (MessageCleanup.DeleteNextBatch(store)) { }
        Assert.All(CountMessages(), count => Assert.Equal(1, count));
    }

    [Fact]
    public void Account_deletion_removes_saved_answers()
    {
        using var store = new Store(new SqliteDatabase(), new ManualClock());
        store.Begin();
        void Send(string callerId, string answer, bool signsIn = false) => IdempotentRequests.Execute(new(store, new(), callerId), answer,
            new((_, _) => new Fields { ["id"] = "anna", ["text"] = answer }, SignsIn: signsIn), []);
        Send("", "Anna has signed in", signsIn: true);
        Send("anna", "Anna has written");
        Send("ben", "Ben has written");
        Accounts.DeleteWithData(store, "anna");
        Assert.Equal("Ben has written", Assert.Single(store.Find(new(Collections.SavedAnswer))).Fields.Find("value.text"));
    }

    [Fact]
    public void New_token_replaces_the_earliest()
    {
        var clock = new ManualClock();
        using var store = new Store(new SqliteDatabase(), clock);
        var caller = new Caller(store, new(), "anna");
        store.Begin();
        for (var i = 0; i < 30; i++) Accounts.SaveToken(caller, $"token {i}", "anna", TimeSpan.FromHours(1));
        Assert.Null(Accounts.FindAccountIdByToken(caller, "token 0"));
        Assert.Equal("anna", Accounts.FindAccountIdByToken(caller, "token 29"));
        // The rows of deleted tokens remain for a few minutes only. Otherwise somebody could fill the disk with them.
        clock.Advance(TimeSpan.FromMinutes(10));
        store.PurgeDeleted();
        Assert.False(store.HasMoreThan(Collections.Token, 20));
    }
}
