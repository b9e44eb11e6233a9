using System.Data.Common;
using System.Text;
using Npgsql;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>A database that several servers share. A writer holds a lock until its commit, so that all servers see changes in the same
/// order.</summary>
public sealed class PostgresDatabase : Database, IDisposable
{
    const string Channel = "trillium";
    const long Lock = 0x7472696C6C;

    /// <summary>Fields from which ranks are calculated. They are real columns, because only then an index answers without reading each
    /// document.</summary>
    static readonly string[] indexedColumns = ["leaderboardId", "filterValue", "value", "pushedAt"];

    static readonly TimeSpan reconnectInterval = TimeSpan.FromSeconds(1), maxQuietTime = TimeSpan.FromSeconds(30);

    readonly NpgsqlDataSource source;
    readonly CancellationTokenSource shutdown = new();
    readonly Task listenTask;
    bool hasChanges = true;

    public PostgresDatabase(string connectionString)
    {
        var settings = new NpgsqlConnectionStringBuilder(connectionString) { MaxAutoPrepare = 200 };
        // As with SQLite, a power failure may lose the last transactions, but never a part of one.
        const string asyncCommit = "-c synchronous_commit=off";
        // Every query has an index. A plan made while there were few documents would scan the table, and soon be slow.
        const string forceIndexes = "-c enable_seqscan=off";
        settings.Options = $"{settings.Options} {asyncCommit} {forceIndexes}".Trim();
        source = NpgsqlDataSource.Create(settings);
        listenTask = Listen();
    }

    public override DbConnection Open()
    {
        var connection = source.OpenConnection();
        using var command = new NpgsqlCommand("select datcollate from pg_database where datname = current_database()", connection);
        if (command.ExecuteScalar() is "C" or "POSIX") return connection;
        connection.Dispose();
        throw new IOException("The database must sort text by character code: create it from template0 with the locale C");
    }

    public override bool HasCloud()
    {
        using var connection = Open();
        using var command = connection.CreateCommand();
        command.CommandText = "select to_regclass('documents') is not null";
        return command.ExecuteScalar() is true;
    }

    public override string BeginSql => $"begin; select pg_advisory_xact_lock({Lock})";
    public override string NotifySql => $"notify {Channel}";
    public override string AnalyzeSql => "analyze documents";
    public override string JsonColumnType => "jsonb";
    public override string JsonValueSql(string parameter) => $"{parameter}::jsonb";
    public override string FieldSql(string fieldPath) => indexedColumns.Contains(fieldPath) ? $"\"{fieldPath}\"" : JsonFieldSql(fieldPath);
    public override string ValueSql(object? value, Func<object, string> addParameter) =>
        $"{addParameter(Encoding.UTF8.GetString(FieldsJson.SerializeValue(value)))}::jsonb";

    /// <summary>Adds the indexed columns, also to a table of an earlier version, and replaces its indexes.</summary>
    public override string AddColumnsSql => $"""
        do $$ begin
            if not exists (select from pg_attribute where attrelid = 'documents'::regclass and attname = '{indexedColumns[0]}') then
                drop index if exists ranks, ranks_filtered, seasons;
                alter table documents {string.Join(", ", indexedColumns.Select(name =>
                    $"add column \"{name}\" jsonb generated always as ({JsonFieldSql(name)}) stored"))};
            end if;
        end $$
        """;

    public override bool DistinguishesTypes => true;

    /// <summary>PostgreSQL sorts strings before numbers, and numbers before booleans. An index can answer a range without reading the
    /// documents.</summary>
    public override string SameTypeSql(string fieldPath, object? value)
    {
        const string lowest = "'-1e400'::jsonb";
        return value switch
        {
            bool => $"{FieldSql(fieldPath)} >= 'false'::jsonb and {FieldSql(fieldPath)} <= 'true'::jsonb",
            string or Timestamp => $"{FieldSql(fieldPath)} >= '\"\"'::jsonb and {FieldSql(fieldPath)} < {lowest}",
            _ => $"{FieldSql(fieldPath)} >= {lowest} and {FieldSql(fieldPath)} < 'false'::jsonb",
        };
    }

    public override bool HasChanges(DbConnection connection) => Interlocked.Exchange(ref hasChanges, false);

    public override bool IsLockConflict(Exception error) =>
        error is PostgresException { SqlState: PostgresErrorCodes.SerializationFailure or PostgresErrorCodes.DeadlockDetected };

    public void Dispose()
    {
        shutdown.Cancel();
        listenTask.Wait();
        source.Dispose();
    }

    /// <summary>Receives notifications from other servers, on a connection of its own.</summary>
    async Task Listen()
    {
        while (!shutdown.IsCancellationRequested)
        {
            try
            {
                await using var connection = await source.OpenConnectionAsync(shutdown.Token);
                connection.Notification += (_, _) => ReportChange();
                await using var command = new NpgsqlCommand($"listen {Channel}", connection);
                while (true)
                {
                    // Repeat this when all is quiet: nothing else shows that the connection was lost, for instance by a firewall.
                    await command.ExecuteNonQueryAsync(shutdown.Token);
                    // Notifications may have been missed while there was no connection.
                    ReportChange();
                    while (await connection.WaitAsync(maxQuietTime, shutdown.Token)) { }
                }
            }
            catch (Exception error) when (error is DbException or IOException or OperationCanceledException)
            {
                await Task.Delay(reconnectInterval, shutdown.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            }
        }
    }

    static string JsonFieldSql(string fieldPath) => $$"""nullif(data #> '{{{fieldPath.Replace('.', ',')}}}', 'null'::jsonb)""";

    void ReportChange()
    {
        hasChanges = true;
        Changed?.Invoke();
    }
}
