using Trillium.Cloud;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tools;

/// <summary>A cloud as it is after years: many players with their gardens, and a week of what their teams said.</summary>
static class LargeCloud
{
    const int Players = 100_000, Teams = 2500, Members = 20, Messages = 500_000, Requests = 5000;
    const int AtOnce = 5000;

    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX"];

    public static void Build(string file)
    {
        using var store = new Store(new SqliteDatabase(file), TimeProvider.System);
        var random = new Random(1);
        var (now, written) = (store.Date, 0);
        void Write(DocumentPath path, Fields fields)
        {
            store.Begin();
            store.Write(path, fields);
            if (++written % AtOnce == 0) store.Commit();
        }

        store.Begin();
        Housekeeping.Prepare(store);
        // As if all neighbours had moved in long ago.
        store.Write(new(Collections.State, "town"), new() { ["people"] = 1000L });
        store.Commit();
        for (var i = 0; i < Players; i++)
        {
            var (id, guild, country) = (PlayerOf(i), i < Teams * Members ? TeamOf(i / Members) : "", countries[random.Next(countries.Length)]);
            Write(new(Collections.Account, id), new() { ["keys"] = new List<object?> { new string('k', 120) }, ["createdAt"] = Stamp.Of(now) });
            var user = new Fields
            {
                ["displayName"] = $"Player {i}", ["firebaseUserId"] = id, ["country"] = country, ["portrait"] = "3",
                ["level"] = (long)random.Next(1000),
            };
            if (guild.Length > 0) user["guild"] = guild;
            Write(new(Collections.User, id), user);
            Write(new(Collections.Garden, id), new() { [Gardens.Field] = new Fields { ["garden"] = new string('g', 2000) } });
            foreach (var board in new[] { Boards.Players, Boards.Stars }) Write(Ranks.PathOf(board, id), Entry(board, id, country, random, now));
        }
        for (var i = 0; i < Teams; i++)
        {
            var id = TeamOf(i);
            Write(new(Collections.Guild, id), new()
            {
                ["id"] = id, ["name"] = $"Team {i}", ["searchName"] = $"team {i}", ["description"] = "", ["isPublic"] = i % 4 > 0, ["country"] = "US",
                ["badgeId"] = "0", ["levelRequire"] = "0", ["sharedData"] = new Fields { ["memberCount"] = (long)Members },
                ["members"] = Enumerable.Range(i * Members, Members).Select(member => (object?)new Fields
                {
                    ["uid"] = PlayerOf(member), ["role"] = member % Members == 0 ? "admin" : "member", ["joinedAt"] = Stamp.Of(now),
                    ["name"] = $"Player {member}", ["level"] = 100L, ["help"] = 0L,
                }).ToList(),
            });
            Write(Ranks.PathOf(Boards.Teams, id), Entry(Boards.Teams, id, "US", random, now));
            Write(new(Collections.Plan, $"p{i}"), new()
            {
                ["what"] = "day", ["guild"] = id, ["at"] = Stamp.Of(now.AddDays(1 + random.NextDouble())),
            });
        }
        for (var i = 0; i < Requests; i++)
        {
            var (guild, id) = (TeamOf(i % Teams / 4 * 4), PlayerOf(Players - 1 - i));
            foreach (var collection in new[] { Collections.Application, Collections.Invitation })
                Write(new(collection, $"{guild}_{id}"), new() { ["guildId"] = guild, ["uid"] = id, ["createdAt"] = Stamp.Of(now) });
        }
        for (var i = 0; i < Messages; i++)
        {
            var (said, sender) = (now.AddDays(-6.0 * (Messages - i) / Messages), random.Next(Teams * Members));
            Write(new(Collections.Chat, Ids.Next(Stamp.Of(said))), new()
            {
                ["channel"] = TeamOf(sender / Members), ["sender"] = PlayerOf(sender), ["message"] = "Good morning, who has a heart for me?",
                ["typeChat"] = "normal", ["createdAt"] = Stamp.Of(said), ["updatedAt"] = Stamp.Of(said), ["ttl"] = Stamp.Of(said.AddDays(7)),
                ["donated"] = 0L, ["idMemberDonate"] = null,
            });
        }
        store.Commit();
    }

    /// <summary>From now on the month's ranking is over, with all who stand in it.</summary>
    public static void EndSeason(string file)
    {
        using var store = new Store(new SqliteDatabase(file), TimeProvider.System);
        store.Begin();
        store.Merge(new(Collections.Season, Boards.Stars), new() { ["start"] = Stamp.Of(store.Date.AddDays(-30)), ["end"] = Marker.Now });
        store.Commit();
    }

    /// <summary>Gives a server's PostgreSQL all documents of the file that are newer than a version, and answers the newest one's.</summary>
    public static long Copy(string file, PostgresCluster postgres, string database, long since = 0)
    {
        var (rows, newest) = ($"{file}.rows", since);
        using (var connection = new SqliteDatabase(file).Open())
        using (var command = connection.CreateCommand())
        using (var writer = new StreamWriter(rows))
        {
            command.CommandText = $"select path, collection, data, changed from documents where changed > {since} order by changed";
            using var reader = command.ExecuteReader();
            while (reader.Read())
            {
                newest = reader.GetInt64(3);
                // Whatever stands behind a backslash is a sign of its own there.
                var data = reader.IsDBNull(2) ? @"\N" : reader.GetString(2).Replace(@"\", @"\\", StringComparison.Ordinal);
                writer.Write($"{reader.GetString(0)}\t{reader.GetString(1)}\t{data}\t{newest}\n");
            }
        }
        postgres.Do($"""
            psql -q -v ON_ERROR_STOP=1 {database} -c "create temp table news as select path, collection, data, changed from documents limit 0" \
            -c "\copy news from '{rows}'" -c "insert into documents (path, collection, data, changed) \
            select * from news on conflict (path) do update set data = excluded.data, changed = excluded.changed" -c "vacuum analyze documents"
            """);
        return newest;
    }

    public static string PlayerOf(int number) => $"x{number:D31}";

    public static string TeamOf(int number) => $"t{number:D21}";

    static Fields Entry(string board, string id, string country, Random random, DateTimeOffset now) => new()
    {
        ["leaderboardId"] = board, ["uid"] = id, ["value"] = (long)random.Next(5000),
        ["pushedAt"] = Stamp.Of(now.AddSeconds(-random.Next(1_000_000))),
        ["ttl"] = Stamp.Of(now.AddDays(100)), ["displayName"] = "Somebody", ["guildName"] = "", ["portrait"] = "3", ["filterValue"] = country,
    };
}
