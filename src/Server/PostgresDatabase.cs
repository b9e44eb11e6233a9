using System.Data.Common;
using System.Text;
using Npgsql;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>A PostgreSQL database that several servers can share. A writer holds a lock until its commit, so that all servers see changes in the same
/// order.</summary>
public sealed class PostgresDatabase : Database, IDisposable
{
    const string NotificationChannel = "trillium";
    const long WriteLockId = 0x7472696C6C;

    /// <summary>Fields with columns of their own, so that ranks can be calculated from an index, without reading each document.</summary>
    static readonly string[] generatedColumns = ["leaderboardId", "filterValue", "value", "pushedAt"];

    static readonly TimeSpan reconnectInterval = TimeSpan.FromSeconds(1), connectionCheckInterval = TimeSpan.FromSeconds(30);

    readonly NpgsqlDataSource dataSource;
    readonly CancellationTokenSource shutdown = new();
    readonly Task listenTask;
    bool hasChanges = true;

    public PostgresDatabase(string connectionString)
    {
        var settings = new NpgsqlConnectionStringBuilder(connectionString) { MaxAutoPrepare = 200 };
        // As with SQLite, a power failure may lose the last transactions, but never a part of one.
        const string asyncCommit = "-c synchronous_commit=off";
        // Avoid scans of the whole table: a prepared statement can keep a plan that was chosen when there were few documents.
        const string forceIndexes = "-c enable_seqscan=off";
        settings.Options = $"{settings.Options} {asyncCommit} {forceIndexes}".Trim();
        dataSource = NpgsqlDataSource.Create(settings);
        listenTask = Listen();
    }

    public override DbConnection Open()
    {
        var connection = dataSource.OpenConnection();
        using var command = new NpgsqlCommand("select datcollate from pg_database where datname = current_database()", connection);
        if (command.ExecuteScalar() is "C" or "POSIX") return connection;
        connection.Dispose();
        throw new IOException("The database must sort text by character code: create it from template0 with the locale C");
    }

    public override bool IsInitialized()
    {
        using var connection = Open();
        using var command = connection.CreateCommand();
        command.CommandText = "select to_regclass('documents') is not null";
        return command.ExecuteScalar() is true;
    }

    public override string BeginSql => $"begin; select pg_advisory_xact_lock({WriteLockId})";
    public override string NotifySql => $"notify {NotificationChannel}";
    public override string AnalyzeSql => "analyze documents";
    public override string JsonColumnType => "jsonb";
    public override string JsonToColumnSql(string parameter) => $"{parameter}::jsonb";
    public override string OmitFieldSql(string field) => $"data - '{field}'";
    public override string ListSql(string parameter) => $"select jsonb_array_elements_text({parameter}::jsonb)";
    public override string FieldSql(string fieldPath) => generatedColumns.Contains(fieldPath) ? $"\"{fieldPath}\"" : JsonFieldSql(fieldPath);
    public override string ValueSql(object? value, Func<object, string> addParameter) =>
        $"{addParameter(Encoding.UTF8.GetString(FieldsJson.SerializeValue(value)))}::jsonb";

    /// <summary>If the indexed columns are missing, adds them and drops the old indexes on these fields.</summary>
    public override string AddColumnsSql => $"""
        do $$ begin
            if not exists (select from pg_attribute where attrelid = 'documents'::regclass and attname = '{generatedColumns[0]}') then
                drop index if exists ranks, ranks_filtered, seasons;
                alter table documents {string.Join(", ", generatedColumns.Select(name =>
                    $"add column \"{name}\" jsonb generated always as ({JsonFieldSql(name)}) stored"))};
            end if;
        end $$
        """;

    public override bool EqualityDistinguishesTypes => true;

    /// <summary>PostgreSQL sorts strings before numbers, and numbers before booleans, so each type is one range.</summary>
    public override string SameTypeSql(string fieldPath, object? value)
    {
        const string lowestNumber = "'-1e400'::jsonb";
        return value switch
        {
            bool => $"{FieldSql(fieldPath)} >= 'false'::jsonb and {FieldSql(fieldPath)} <= 'true'::jsonb",
            string or Timestamp => $"{FieldSql(fieldPath)} >= '\"\"'::jsonb and {FieldSql(fieldPath)} < {lowestNumber}",
            _ => $"{FieldSql(fieldPath)} >= {lowestNumber} and {FieldSql(fieldPath)} < 'false'::jsonb",
        };
    }

    /// <summary>Returns whether the database may have changed since the last call.</summary>
    public override bool CheckForChanges(DbConnection connection) => Interlocked.Exchange(ref hasChanges, false);

    public override bool IsLockConflict(Exception error) =>
        error is PostgresException { SqlState: PostgresErrorCodes.SerializationFailure or PostgresErrorCodes.DeadlockDetected };

    public void Dispose()
    {
        shutdown.Cancel();
        listenTask.Wait();
        dataSource.Dispose();
    }

    /// <summary>Receives the notifications that servers send after a write, on a connection of its own.</summary>
    async Task Listen()
    {
        while (!shutdown.IsCancellationRequested)
        {
            try
            {
                await using var connection = await dataSource.OpenConnectionAsync(shutdown.Token);
                connection.Notification += (_, _) => ReportChange();
                await using var command = new NpgsqlCommand($"listen {NotificationChannel}", connection);
                while (true)
                {
                    // Repeat the command when no notifications arrive: a connection can be lost without an error.
                    await command.ExecuteNonQueryAsync(shutdown.Token);
                    // Notifications may have been missed while there was no connection.
                    ReportChange();
                    while (await connection.WaitAsync(connectionCheckInterval, shutdown.Token)) { }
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
        OnChanged?.Invoke();
    }
}
