using System.Data;
using System.Data.Common;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Reads documents, and writes them in transactions. A deleted document remains for some time as a row without data, so that live queries
/// notice the deletion.</summary>
public sealed class Store : IDisposable
{
    const int MaxCachedCommands = 300, MaxPurgedRows = 1000, MinRowsToAnalyze = 1000, MaxReplacedDocuments = 3;
    /// <summary>Maximum nesting of fields and lists in a document.</summary>
    const int MaxDepth = 20;
    const string SavepointName = "request";

    /// <summary>Longer than other servers need to notice a deletion. But not much, because somebody could fill the disk with these rows.</summary>
    static readonly TimeSpan deletedRowRetention = TimeSpan.FromMinutes(5);

    readonly Database database;
    readonly TimeProvider time;
    readonly DbConnection connection;
    readonly Dictionary<string, DbCommand> commands = [];
    /// <summary>Documents read or written in this transaction. Nobody else can change them before it ends.</summary>
    readonly Dictionary<DocumentPath, Document> cache = [];
    long lastVersion;
    bool hasSavepoint, hasWritten;

    public Store(Database database, TimeProvider time)
    {
        this.database = database;
        this.time = time;
        connection = database.Open();
        try
        {
            CreateSchema();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Whether a transaction is open. Begin one before reading what a write depends on.</summary>
    public bool HasTransaction { get; private set; }

    public DateTimeOffset UtcNow => time.GetUtcNow();
    public DateTimeOffset LocalNow => time.GetLocalNow();

    /// <summary>The clock's time. Store this, not <see cref="Marker.Now"/>, if it will be compared with the clock.</summary>
    public Timestamp Now => Timestamp.From(UtcNow);

    /// <summary>Whether a stored time lies within the last <paramref name="period"/>. False for a time in the future.</summary>
    public bool IsRecent(Timestamp? storedTime, TimeSpan period) => time.IsRecent(storedTime?.Time, period);

    /// <summary>Returns when a document that is written now expires. Does not rely on a clock that is behind.</summary>
    public Timestamp GetExpiry(TimeSpan lifetime) =>
        Timestamp.From((ConfirmedTime.IsClockBehind(this) ? ConfirmedTime.Get(this).Time : UtcNow) + lifetime);

    /// <summary>Earliest time that the next write can get. Each write gets a later time than all before, even after the clock was set back. So use
    /// these times only to order documents.</summary>
    public Timestamp NextTimestamp => ToTimestamp(Math.Max(lastVersion + 1, ToVersion(UtcNow)));

    /// <summary>Returns a random number generator seeded with <see cref="NextTimestamp"/>, so that a simulation can be repeated.</summary>
    public Random NewRandom() => new(NextTimestamp.GetHashCode());

    public void Begin()
    {
        if (HasTransaction) return;
        cache.Clear();
        // Set these before requesting the lock: if it is not granted in time, the transaction has to be rolled back, too.
        (HasTransaction, hasSavepoint, hasWritten) = (true, false, false);
        Execute(database.BeginSql);
        lastVersion = Math.Max(lastVersion, GetLatestVersion());
    }

    public void Commit()
    {
        if (!HasTransaction) return;
        if (hasWritten && database.NotifySql is { } notifySql) Execute(notifySql);
        Execute("commit");
        HasTransaction = false;
    }

    public void Rollback()
    {
        if (!HasTransaction) return;
        HasTransaction = false;
        if (IsConnected) Execute("rollback");
    }

    /// <summary>Runs a request. If it is rejected, rolls back only its own writes, not the whole transaction.</summary>
    public T RunInSavepoint<T>(Func<T> request)
    {
        hasSavepoint = false;
        try
        {
            return request();
        }
        catch (Exception error) when (hasSavepoint && error is not DbException)
        {
            Execute($"rollback to savepoint {SavepointName}");
            cache.Clear();
            throw;
        }
        finally
        {
            hasSavepoint = false;
        }
    }

    public Document Read(DocumentPath path)
    {
        if (HasTransaction && cache.TryGetValue(path, out var document)) return document;
        using (var reader = Prepare("select path, data, changed from documents where path = @p0", path.ToString()).ExecuteReader())
            document = reader.Read() ? ReadDocument(reader) : new(path, null);
        if (HasTransaction) cache[path] = document;
        return document;
    }

    /// <summary>Returns the fields of several documents by id, without missing ones. Much faster than reading them one by one.</summary>
    /// <param name="omittedField">A large field that is not needed.</param>
    public Dictionary<string, Fields> ReadAll(string collection, IEnumerable<string> ids, string omittedField)
    {
        var paths = ids.Distinct().Where(Ids.IsValid).Select(id => (object?)new DocumentPath(collection, id).ToString()).ToList();
        return QueryDocuments($"""
            select path, {database.OmitFieldSql(omittedField)}, changed from documents where data is not null and path in ({database.ListSql("@p0")})
            """, [Encoding.UTF8.GetString(FieldsJson.SerializeValue(paths))]).ToDictionary(document => document.Id, document => document.Fields);
    }

    /// <param name="previous">The previous result of the same query. Its documents are reused if they have not changed.</param>
    public List<Document> Find(Query query, List<Document>? previous = null)
    {
        var sql = new SqlQuery(database, query);
        return QueryDocuments($"select path, data, changed {sql.FromAndWhere} {sql.OrderAndLimit}", sql.Values,
            previous?.ToDictionary(document => document.Path.ToString()));
    }

    /// <summary>Returns at most <paramref name="limit"/> documents, in no particular order.</summary>
    public List<Document> FindAny(Query query, int limit)
    {
        var sql = new SqlQuery(database, query);
        return QueryDocuments($"select path, data, changed {sql.FromAndWhere} limit {limit}", sql.Values);
    }

    /// <summary>Stops counting early, to be fast in large collections. Includes recently deleted documents.</summary>
    public bool HasMoreThan(string collection, int count) => Convert.ToInt64(Prepare(
        $"select count(*) from (select 1 from documents where path > @p0 and path < @p1 limit {count + 1}) found", $"{collection}/", $"{collection}0")
        .ExecuteScalar()) > count;

    public long Count(Query query)
    {
        var sql = new SqlQuery(database, query);
        return Convert.ToInt64(Prepare($"select count(*) {sql.FromAndWhere}", sql.Values).ExecuteScalar());
    }

    /// <summary>Creates or replaces a document. Applies the markers in the given fields.</summary>
    public Document Write(DocumentPath path, Fields fields, int maxLength = int.MaxValue)
    {
        var version = BeginWrite();
        fields = new Fields().Merge(fields, ToTimestamp(version));
        var json = Serialize(fields, maxLength);
        Prepare($"""
            insert into documents (path, collection, data, changed) values (@p0, @p1, {database.JsonToColumnSql("@p2")}, @p3)
            on conflict (path) do update set data = excluded.data, changed = excluded.changed
            """, path.ToString(), path.Collection, json, version).ExecuteNonQuery();
        var document = cache[path] = new(path, fields, version);
        foreach (var quota in Quota.Get(path.Collection)) Enforce(quota, fields.GetString(quota.OwnerField));
        return document;
    }

    /// <summary>Deletes the owner's earliest documents beyond the quota. Only a few at once: earlier versions allowed any number.</summary>
    void Enforce(Quota quota, string ownerId)
    {
        var sql = new SqlQuery(database, new Query(quota.Collection).Where(quota.OwnerField, ownerId));
        Delete($"select path {sql.FromAndWhere} order by changed desc limit {MaxReplacedDocuments} offset {quota.MaxDocuments}", sql.Values);
    }

    /// <summary>Sets the given fields and keeps the others. Creates a missing document.</summary>
    public Document Merge(DocumentPath path, Fields change) => Write(path, Read(path).Fields.Merge(change));

    public void Delete(DocumentPath path)
    {
        Prepare("update documents set data = null, changed = @p1 where path = @p0 and data is not null", path.ToString(), BeginWrite())
            .ExecuteNonQuery();
        cache[path] = new(path, null);
    }

    /// <summary>Deletes at most <paramref name="limit"/> documents in one step, which is much faster than one by one. Returns their number.</summary>
    public int DeleteAll(Query query, int limit = int.MaxValue)
    {
        var sql = new SqlQuery(database, query);
        return Delete($"select path {sql.FromAndWhere} limit {limit}", sql.Values);
    }

    int Delete(string pathsSql, IReadOnlyList<object> values)
    {
        var sql = $"update documents set data = null, changed = @p{values.Count} where path in ({pathsSql})";
        var deletedCount = Prepare(sql, [.. values, BeginWrite()]).ExecuteNonQuery();
        if (deletedCount > 0) cache.Clear();
        return deletedCount;
    }

    /// <inheritdoc cref="Database.LimitSize"/>
    public void LimitSize(bool usesReserve) => database.LimitSize(connection, usesReserve);

    /// <summary>Whether other processes may have written since the last call of this method.</summary>
    public bool CheckForChanges() => database.CheckForChanges(connection);

    /// <summary>Returns the documents that were written after a version, oldest first. Deleted and internal documents are returned without
    /// fields.</summary>
    public List<Document> FindChangesSince(long version) => QueryDocuments(
        $"""
        select path, case when collection like '{Collections.InternalPrefix}%' then null else data end, changed
        from documents where changed > @p0 order by changed
        """, [version]);

    public long GetLatestVersion() => Prepare("select max(changed) from documents").ExecuteScalar() is long version ? version : 0;

    /// <summary>Returns documents whose time of expiry, the field "ttl", is before the given time.</summary>
    public List<Document> FindExpired(Timestamp date, int limit) =>
        QueryDocuments($"select path, data, changed from documents where {ExpiredSql(date, out var value)} limit {limit}", [value]);

    /// <summary>Deletes a batch of expired documents from collections with this prefix. Subscribers do not notice, so use it only for internal
    /// collections. True if there may be more.</summary>
    /// <param name="excludedCollection">A collection to leave out, because other data has to be deleted with its documents.</param>
    public bool PurgeExpired(string prefix, string excludedCollection) =>
        Purge($"{ExpiredSql(Now, out var value)} and collection >= '{prefix}' and collection < '{prefix}~' and collection <> '{excludedCollection}'",
            value);

    bool Purge(string condition, object value)
    {
        cache.Clear();
        return Prepare($"delete from documents where path in (select path from documents where {condition} limit {MaxPurgedRows})", value)
            .ExecuteNonQuery() == MaxPurgedRows;
    }

    string ExpiredSql(Timestamp date, out object sqlValue)
    {
        object parameterValue = "";
        var sql = $"{database.FieldSql("ttl")} < {database.ValueSql(date, value =>
        {
            parameterValue = value;
            return "@p0";
        })} and {database.SameTypeSql("ttl", date)}";
        sqlValue = parameterValue;
        return sql;
    }

    /// <summary>Removes a batch of rows of documents that were deleted some minutes ago. True if there may be more.</summary>
    public bool PurgeDeleted() => Purge("data is null and changed < @p0", ToVersion(UtcNow - deletedRowRetention));

    /// <summary>False after the database has closed the connection.</summary>
    public bool IsConnected => connection.State == ConnectionState.Open;

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        connection.Dispose();
    }

    /// <summary>Creates the table and its indexes, as far as they are missing.</summary>
    void CreateSchema()
    {
        Execute(database.BeginSql);
        ExecuteSchemaChange($"""
            create table if not exists documents
            (path text primary key, collection text not null, data {database.JsonColumnType}, changed bigint not null)
            """);
        if (database.AddColumnsSql is { } addColumnsSql) ExecuteSchemaChange(addColumnsSql);
        ExecuteSchemaChange("create index if not exists changes on documents (changed)");
        ExecuteSchemaChange("create index if not exists gone on documents (changed) where data is null");
        ExecuteSchemaChange(
            $"create index if not exists ends on documents ({database.FieldSql("ttl")}) where {database.FieldSql("ttl")} is not null");
        foreach (var index in Index.All)
        {
            var fields = string.Join(", ", index.Fields.Select(database.FieldSql));
            ExecuteSchemaChange($"create index if not exists {index.Name} on documents ({fields}) where collection = '{index.Collection}'");
        }
        Execute("commit");
        // Do not analyze a small table: its statistics would soon be wrong.
        if (database.AnalyzeSql is { } analyzeSql && HasEnoughRowsToAnalyze()) Execute(analyzeSql);
    }

    /// <summary>Has no timeout, because it can take minutes with many documents.</summary>
    void ExecuteSchemaChange(string sql)
    {
        using var command = connection.CreateCommand();
        (command.CommandText, command.CommandTimeout) = (sql, 0);
        command.ExecuteNonQuery();
    }

    bool HasEnoughRowsToAnalyze() =>
        Convert.ToInt64(Prepare($"select count(*) from (select 1 from documents limit {MinRowsToAnalyze}) found").ExecuteScalar())
            == MinRowsToAnalyze;

    /// <summary>Converts a time to a version of a document, which is a number of microseconds since 1970.</summary>
    static long ToVersion(DateTimeOffset date) => (date.UtcTicks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMicrosecond;

    static Timestamp ToTimestamp(long version) => new(version / 1_000_000, (int)(version % 1_000_000) * 1000);

    /// <summary>Returns the version for a new write. Before the first write of a request, creates the request's savepoint.</summary>
    long BeginWrite()
    {
        if (!HasTransaction) throw new InvalidOperationException("Begin a transaction before writing");
        if (!hasSavepoint)
        {
            hasSavepoint = hasWritten = true;
            Execute($"savepoint {SavepointName}");
        }
        return lastVersion = Math.Max(lastVersion + 1, ToVersion(UtcNow));
    }

    List<Document> QueryDocuments(string sql, IReadOnlyList<object> values, Dictionary<string, Document>? previous = null)
    {
        var documents = new List<Document>();
        using var reader = Prepare(sql, values).ExecuteReader();
        while (reader.Read())
            documents.Add(previous?.GetValueOrDefault(reader.GetString(0)) is { } unchanged && unchanged.Version == reader.GetInt64(2)
                ? unchanged : ReadDocument(reader));
        return documents;
    }

    static Document ReadDocument(DbDataReader reader)
    {
        var json = reader.IsDBNull(1) ? null : reader.GetString(1);
        return new(DocumentPath.ParseStored(reader.GetString(0)), json is null ? null : FieldsJson.Deserialize(json), reader.GetInt64(2))
        {
            JsonLength = json?.Length ?? 0,
        };
    }

    static string Serialize(Fields fields, int maxLength)
    {
        try
        {
            var encoded = FieldsJson.Serialize(fields, MaxDepth);
            if (FieldsJson.GetEffectiveLength(encoded) > maxLength) throw new RequestRejectedException("This is more than a document holds");
            var json = Encoding.UTF8.GetString(encoded);
            // Some databases reject the NUL character.
            return json.Contains("\\u0000", StringComparison.Ordinal) ? throw new RequestRejectedException("This is no text") : json;
        }
        catch (Exception error) when (error is ArgumentException or InvalidOperationException)
        {
            throw new RequestRejectedException("Nobody can read this");
        }
    }

    void Execute(string sql) => Prepare(sql).ExecuteNonQuery();

    /// <summary>Reuses the command if the same SQL was executed recently.</summary>
    DbCommand Prepare(string sql, params IReadOnlyList<object> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            if (commands.Count == MaxCachedCommands)
            {
                foreach (var cachedCommand in commands.Values) cachedCommand.Dispose();
                commands.Clear();
            }
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Count; i++)
            {
                var parameter = command.CreateParameter();
                parameter.ParameterName = $"@p{i}";
                command.Parameters.Add(parameter);
            }
            commands.Add(sql, command);
        }
        for (var i = 0; i < values.Count; i++) command.Parameters[i].Value = values[i];
        return command;
    }
}
