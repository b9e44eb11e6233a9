using Trillium.Cloud;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tools;

/// <summary>Creates a database as large as that of a server after years.</summary>
static class LargeCloud
{
    const int Players = 100_000, Teams = 2500, TeamSize = 20, Messages = 500_000, Applicants = 5000;
    const int BatchSize = 5000;

    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX"];

    public static void Build(string file)
    {
        using var store = new Store(new SqliteDatabase(file), TimeProvider.System);
        var random = new Random(1);
        var (now, writtenCount) = (store.UtcNow, 0);
        void Write(DocumentPath path, Fields fields)
        {
            store.Begin();
            store.Write(path, fields);
            if (++writtenCount % BatchSize == 0) store.Commit();
        }

        store.Begin();
        Housekeeping.CreateLeaderboards(store);
        // Pretend that the cloud has already created neighbours (simulated players).
        store.Write(new(Collections.HostState, "town"), new() { ["people"] = 1000L });
        store.Commit();
        for (var i = 0; i < Players; i++)
        {
            var (id, team, country) = (GetPlayerId(i), i < Teams * TeamSize ? GetTeamId(i / TeamSize) : "", countries[random.Next(countries.Length)]);
            Write(new(Collections.Account, id), new() { ["keys"] = new List<object?> { new string('k', 120) }, ["createdAt"] = Timestamp.From(now) });
            var user = new Fields
            {
                ["displayName"] = $"Player {i}", ["firebaseUserId"] = id, ["country"] = country, ["portrait"] = "3",
                ["level"] = (long)random.Next(1000),
            };
            if (team.Length > 0) user["guild"] = team;
            Write(new(Collections.User, id), user);
            Write(new(Collections.Garden, id), new() { [Gardens.FieldName] = new Fields { ["garden"] = new string('g', 2000) } });
            foreach (var leaderboardId in new[] { Leaderboards.Players, Leaderboards.Stars })
                Write(Leaderboards.GetPath(leaderboardId, id), CreateRankingEntry(leaderboardId, id, country, random, now));
        }
        for (var i = 0; i < Teams; i++)
        {
            var id = GetTeamId(i);
            Write(new(Collections.Guild, id), new()
            {
                ["id"] = id, ["name"] = $"Team {i}", ["searchName"] = $"team {i}", ["description"] = "", ["isPublic"] = i % 4 > 0, ["country"] = "US",
                ["badgeId"] = "0", ["levelRequire"] = "0", ["sharedData"] = new Fields { ["memberCount"] = (long)TeamSize },
                ["members"] = Enumerable.Range(i * TeamSize, TeamSize).Select(member => (object?)new Fields
                {
                    ["uid"] = GetPlayerId(member), ["role"] = member % TeamSize == 0 ? "admin" : "member", ["joinedAt"] = Timestamp.From(now),
                    ["name"] = $"Player {member}", ["level"] = 100L, ["help"] = 0L,
                }).ToList(),
            });
            Write(Leaderboards.GetPath(Leaderboards.Teams, id), CreateRankingEntry(Leaderboards.Teams, id, "US", random, now));
            Write(new(Collections.ScheduledAction, $"p{i}"), new()
            {
                ["what"] = "day", ["guild"] = id, ["at"] = Timestamp.From(now.AddDays(1 + random.NextDouble())),
            });
        }
        for (var i = 0; i < Applicants; i++)
        {
            var (team, id) = (GetTeamId(i % Teams / 4 * 4), GetPlayerId(Players - 1 - i));
            foreach (var collection in new[] { Collections.Application, Collections.Invitation })
                Write(new(collection, $"{team}_{id}"), new() { ["guildId"] = team, ["uid"] = id, ["createdAt"] = Timestamp.From(now) });
        }
        for (var i = 0; i < Messages; i++)
        {
            var (sentAt, sender) = (now.AddDays(-6.0 * (Messages - i) / Messages), random.Next(Teams * TeamSize));
            Write(new(Collections.Chat, Ids.Create(Timestamp.From(sentAt))), new()
            {
                ["channel"] = GetTeamId(sender / TeamSize), ["sender"] = GetPlayerId(sender), ["message"] = "Good morning, who has a heart for me?",
                ["typeChat"] = "normal", ["createdAt"] = Timestamp.From(sentAt), ["updatedAt"] = Timestamp.From(sentAt),
                ["ttl"] = Timestamp.From(sentAt.AddDays(7)),
                ["donated"] = 0L, ["idMemberDonate"] = null,
            });
        }
        store.Commit();
    }

    /// <summary>Ends the month of the star ranking now, so that the server must delete the entries of all players.</summary>
    public static void EndSeason(string file)
    {
        using var store = new Store(new SqliteDatabase(file), TimeProvider.System);
        store.Begin();
        store.Merge(new(Collections.CurrentSeason, Leaderboards.Stars),
            new() { ["start"] = Timestamp.From(store.UtcNow.AddDays(-30)), ["end"] = Marker.Now });
        store.Commit();
    }

    /// <summary>Copies all documents with a later version than <c>afterVersion</c> to PostgreSQL, and returns the latest version.</summary>
    public static long Copy(string file, PostgresCluster postgres, string databaseName, long afterVersion = 0)
    {
        var (rowsFile, lastVersion) = ($"{file}.rows", afterVersion);
        using (var connection = new SqliteDatabase(file).Open())
        using (var command = connection.CreateCommand())
        using (var writer = new StreamWriter(rowsFile))
        {
            command.CommandText = $"select path, collection, data, changed from documents where changed > {afterVersion} order by changed";
            using var reader = command.ExecuteReader();
            while (reader.Read())
            {
                lastVersion = reader.GetInt64(3);
                // PostgreSQL reads a backslash as the beginning of an escape sequence.
                var data = reader.IsDBNull(2) ? @"\N" : reader.GetString(2).Replace(@"\", @"\\", StringComparison.Ordinal);
                writer.Write($"{reader.GetString(0)}\t{reader.GetString(1)}\t{data}\t{lastVersion}\n");
            }
        }
        postgres.Run($"""
            psql -q -v ON_ERROR_STOP=1 {databaseName} -c "create temp table news as select path, collection, data, changed from documents limit 0" \
            -c "\copy news from '{rowsFile}'" -c "insert into documents (path, collection, data, changed) \
            select * from news on conflict (path) do update set data = excluded.data, changed = excluded.changed" -c "vacuum analyze documents"
            """);
        return lastVersion;
    }

    public static string GetPlayerId(int number) => $"x{number:D31}";

    public static string GetTeamId(int number) => $"t{number:D21}";

    static Fields CreateRankingEntry(string leaderboardId, string id, string country, Random random, DateTimeOffset now) => new()
    {
        ["leaderboardId"] = leaderboardId, ["uid"] = id, ["value"] = (long)random.Next(5000),
        ["pushedAt"] = Timestamp.From(now.AddSeconds(-random.Next(1_000_000))),
        ["ttl"] = Timestamp.From(now.AddDays(100)), ["displayName"] = "Somebody", ["guildName"] = "", ["portrait"] = "3", ["filterValue"] = country,
    };
}
