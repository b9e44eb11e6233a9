using Npgsql;
using Trillium.Cloud;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class EarlierTableTests
{
    /// <summary>It had no columns for what rankings ask for, and indexes of the same names that told less.</summary>
    [Fact]
    public void The_table_of_an_earlier_version_is_taken_over_with_all_that_lies_in_it()
    {
        var address = Databases.Next();
        In(address, store =>
        {
            store.Begin();
            foreach (var value in new[] { 5, 30, 12 })
                store.Write(DocumentPath.Read($"UserLeaderboard/{value}"), new() { ["leaderboardId"] = Boards.Players, ["value"] = value });
            store.Commit();
        });
        Ask(address, """
            alter table documents drop column "leaderboardId", drop column "filterValue", drop column "value", drop column "pushedAt";
            create index ranks on documents ((data -> 'value')) where collection = 'UserLeaderboard'
            """);
        In(address, store => Assert.Equal(["30", "12", "5"],
            store.Find(new Query("UserLeaderboard").Where("leaderboardId", Boards.Players).OrderBy("value", isDescending: true)).Select(rank => rank.Id)));
        Assert.Contains("pushedAt", $"{Ask(address, "select indexdef from pg_indexes where indexname = 'ranks'")}", StringComparison.Ordinal);
    }

    static object? Ask(string address, string text)
    {
        using var connection = new NpgsqlConnection(address);
        connection.Open();
        using var command = new NpgsqlCommand(text, connection);
        return command.ExecuteScalar();
    }

    static void In(string address, Action<Store> work)
    {
        using var database = new PostgresDatabase(address);
        using var store = new Store(database, TimeProvider.System);
        work(store);
    }
}
