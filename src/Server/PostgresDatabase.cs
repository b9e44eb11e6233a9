using System.Data.Common;
using System.Text;
using Npgsql;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>One database for any number of servers. Who writes holds a lock until the commit, so all see the same order of things.</summary>
public sealed class PostgresDatabase : Database, IDisposable
{
    const string Channel = "trillium";
    const long Lock = 0x7472696C6C;

    /// <summary>What places in rankings are counted by. Only of true columns does an index tell without a look at each document.</summary>
    static readonly string[] columns = ["leaderboardId", "filterValue", "value", "pushedAt"];

    static readonly TimeSpan pause = TimeSpan.FromSeconds(1);

    readonly NpgsqlDataSource source;
    readonly CancellationTokenSource end = new();
    readonly Task listening;
    bool hasNews = true;

    public PostgresDatabase(string address)
    {
        var settings = new NpgsqlConnectionStringBuilder(address) { MaxAutoPrepare = 200 };
        // As on one machine: when the power fails, the last moment may be lost, but never a part of it.
        const string asOnOneMachine = "-c synchronous_commit=off";
        // Every question has its index. A way chosen while there were few documents would soon lead through many.
        const string byIndex = "-c enable_seqscan=off";
        settings.Options = $"{settings.Options} {asOnOneMachine} {byIndex}".Trim();
        source = NpgsqlDataSource.Create(settings);
        listening = Listen();
    }

    public override DbConnection Open()
    {
        var connection = source.OpenConnection();
        using var command = new NpgsqlCommand("select datcollate from pg_database where datname = current_database()", connection);
        if (command.ExecuteScalar() is "C" or "POSIX") return connection;
        connection.Dispose();
        throw new IOException("The database has to order texts by their letters' codes: create it with the locale C from template0");
    }

    public override string Begin => $"begin; select pg_advisory_xact_lock({Lock})";
    public override string Announcement => $"notify {Channel}";
    public override string Survey => "analyze documents";
    public override string JsonType => "jsonb";
    public override string JsonValue(string parameter) => $"{parameter}::jsonb";
    public override string Field(string path) => columns.Contains(path) ? $"\"{path}\"" : ValueOf(path);
    public override string Value(object? value, Func<object, string> parameter) =>
        $"{parameter(Encoding.UTF8.GetString(FieldsJson.WriteValue(value)))}::jsonb";

    /// <summary>The table of an earlier version gets them, too, and the indexes on them are made anew.</summary>
    public override string Columns => $"""
        do $$ begin
            if not exists (select from pg_attribute where attrelid = 'documents'::regclass and attname = '{columns[0]}') then
                drop index if exists ranks, ranks_filtered, seasons;
                alter table documents {string.Join(", ", columns.Select(name =>
                    $"add column \"{name}\" jsonb generated always as ({ValueOf(name)}) stored"))};
            end if;
        end $$
        """;

    public override bool KnowsKinds => true;

    /// <summary>Texts come before numbers and those before flags. Said as a range, an index answers it without a look at the documents.</summary>
    public override string IsLike(string path, object? value)
    {
        const string lowest = "'-1e400'::jsonb";
        return value switch
        {
            bool => $"{Field(path)} >= 'false'::jsonb and {Field(path)} <= 'true'::jsonb",
            string or Stamp => $"{Field(path)} >= '\"\"'::jsonb and {Field(path)} < {lowest}",
            _ => $"{Field(path)} >= {lowest} and {Field(path)} < 'false'::jsonb",
        };
    }

    public override bool HasNews(DbConnection connection) => Interlocked.Exchange(ref hasNews, false);

    public override bool IsBusy(Exception error) =>
        error is PostgresException { SqlState: PostgresErrorCodes.SerializationFailure or PostgresErrorCodes.DeadlockDetected };

    public void Dispose()
    {
        end.Cancel();
        listening.Wait();
        source.Dispose();
    }

    /// <summary>Hears from the other servers, on a connection of its own.</summary>
    async Task Listen()
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                await using var connection = await source.OpenConnectionAsync(end.Token);
                connection.Notification += (_, _) => Tell();
                await using (var command = new NpgsqlCommand($"listen {Channel}", connection)) await command.ExecuteNonQueryAsync(end.Token);
                // Something may have been said while nobody listened.
                Tell();
                while (true) await connection.WaitAsync(end.Token);
            }
            catch (Exception error) when (error is DbException or IOException or OperationCanceledException)
            {
                await Task.Delay(pause, end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            }
        }
    }

    static string ValueOf(string path) => $$"""nullif(data #> '{{{path.Replace('.', ',')}}}', 'null'::jsonb)""";

    void Tell()
    {
        hasNews = true;
        Wake?.Invoke();
    }
}
