using Npgsql;
using Trillium.Cloud;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class PostgresUpgradeTests
{
    /// <summary>The earlier version had no columns for the fields of rankings, and different indexes with the same names.</summary>
    [Fact]
    public void Table_of_an_earlier_version_is_upgraded_with_its_documents()
    {
        var connectionString = TestPostgres.CreateDatabase();
        WithStore(connectionString, store =>
        {
            store.Begin();
            foreach (var value in new[] { 5, 30, 12 })
                store.Write(DocumentPath.Parse($"UserLeaderboard/{value}"), new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = value });
            store.Commit();
        });
        Execute(connectionString, """
            alter table documents drop column "leaderboardId", drop column "filterValue", drop column "value", drop column "pushedAt";
            create index ranks on documents ((data -> 'value')) where collection = 'UserLeaderboard'
            """);
        WithStore(connectionString, store => Assert.Equal(["30", "12", "5"],
            store.Find(new Query("UserLeaderboard").Where("leaderboardId", Leaderboards.Players).OrderBy("value", isDescending: true))
                .Select(rank => rank.Id)));
        Assert.Contains("pushedAt", $"{Execute(connectionString, "select indexdef from pg_indexes where indexname = 'ranks'")}",
            StringComparison.Ordinal);
    }

    static object? Execute(string connectionString, string sql)
    {
        using var connection = new NpgsqlConnection(connectionString);
        connection.Open();
        using var command = new NpgsqlCommand(sql, connection);
        return command.ExecuteScalar();
    }

    static void WithStore(string connectionString, Action<Store> action)
    {
        using var database = new PostgresDatabase(connectionString);
        using var store = new Store(database, TimeProvider.System);
        action(store);
    }
}
