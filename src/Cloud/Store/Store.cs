using System.Data;
using System.Data.Common;
using System.Text;

namespace Trillium.Cloud;

/// <summary>All documents. A deleted one stays for a while as a row without values, so that others see that it went.</summary>
public sealed class Store : IDisposable
{
    const int MostCommands = 300, MostErased = 1000, Few = 1000;
    /// <summary>Documents lie still deeper in the messages that tell of them, and those have an end, too.</summary>
    const int Deepest = 20;
    const string Savepoint = "request";

    static readonly TimeSpan memory = TimeSpan.FromHours(1);

    readonly Database database;
    readonly TimeProvider time;
    readonly DbConnection connection;
    readonly Dictionary<string, DbCommand> commands = [];
    /// <summary>What this commit has read or written: until it ends nobody else changes that.</summary>
    readonly Dictionary<DocumentPath, Document> known = [];
    long lastVersion;
    bool isSaved, hasWritten;

    public Store(Database database, TimeProvider time)
    {
        this.database = database;
        this.time = time;
        connection = database.Open();
        try
        {
            MakeTable();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Whether a commit is open. Whoever wants to write begins one before reading what the decision rests on.</summary>
    public bool IsOpen { get; private set; }

    public DateTimeOffset Date => time.GetUtcNow();
    public DateTimeOffset LocalDate => time.GetLocalNow();

    /// <summary>The moment of the next change. Moments only grow, so "changed after" never skips anything.</summary>
    public Stamp NextStamp => StampOf(Math.Max(lastVersion + 1, VersionOf(Date)));

    /// <summary>Chance that comes from the moment alone, so that the same moments bring the same town.</summary>
    public Random NewRandom() => new(NextStamp.GetHashCode());

    public void Begin()
    {
        if (IsOpen) return;
        known.Clear();
        // Whoever waits for the turn in vain has something to undo, too.
        (IsOpen, isSaved, hasWritten) = (true, false, false);
        Run(database.Begin);
        lastVersion = Math.Max(lastVersion, NewestVersion());
    }

    public void Commit()
    {
        if (!IsOpen) return;
        if (hasWritten && database.Announcement is { } announcement) Run(announcement);
        Run("commit");
        IsOpen = false;
    }

    public void Undo()
    {
        if (!IsOpen) return;
        IsOpen = false;
        if (IsConnected) Run("rollback");
    }

    /// <summary>One request among several in a commit: what it wrote is taken back when it fails, and the others stay.</summary>
    public T Attempt<T>(Func<T> request)
    {
        isSaved = false;
        try
        {
            return request();
        }
        catch (Exception error) when (isSaved && error is not DbException)
        {
            Run($"rollback to savepoint {Savepoint}");
            known.Clear();
            throw;
        }
        finally
        {
            isSaved = false;
        }
    }

    public Document Read(DocumentPath path)
    {
        if (IsOpen && known.TryGetValue(path, out var document)) return document;
        using (var reader = Prepare("select path, data, changed from documents where path = @p0", path.ToString()).ExecuteReader())
            document = reader.Read() ? ReadDocument(reader) : new(path, null);
        if (IsOpen) known[path] = document;
        return document;
    }

    /// <param name="former">What is known from the last time: only what has changed since is read anew.</param>
    public List<Document> Find(Query query, List<Document>? former = null)
    {
        var text = new QueryText(database, query);
        return ReadAll($"select path, data, changed {text.Source} {text.Order}", text.Values,
            former?.ToDictionary(document => document.Path.ToString()));
    }

    /// <summary>So many of them, whichever come first to hand.</summary>
    public List<Document> FindSome(Query query, int count)
    {
        var text = new QueryText(database, query);
        return ReadAll($"select path, data, changed {text.Source} limit {count}", text.Values);
    }

    /// <summary>Whether a collection has more documents than this; it counts no further.</summary>
    public bool HoldsMore(string collection, int count) => Convert.ToInt64(Prepare(
        $"select count(*) from (select 1 from documents where path > @p0 and path < @p1 limit {count + 1}) found", $"{collection}/", $"{collection}0")
        .ExecuteScalar()) > count;

    public long Count(Query query)
    {
        var text = new QueryText(database, query);
        return Convert.ToInt64(Prepare($"select count(*) {text.Source}", text.Values).ExecuteScalar());
    }

    /// <summary>Writes all values anew, with markers filled in.</summary>
    public Document Write(DocumentPath path, Fields fields, int longest = int.MaxValue)
    {
        var version = NextVersion();
        fields = new Fields().Merge(fields, StampOf(version));
        var json = Json(fields);
        if (json.Length > longest) throw new Refusal("This is more than a document holds");
        Prepare($"""
            insert into documents (path, collection, data, changed) values (@p0, @p1, {database.JsonValue("@p2")}, @p3)
            on conflict (path) do update set data = excluded.data, changed = excluded.changed
            """, path.ToString(), path.Collection, json, version).ExecuteNonQuery();
        return known[path] = new(path, fields, version);
    }

    /// <summary>Sets the given fields and leaves the others; a missing document is made.</summary>
    public Document Merge(DocumentPath path, Fields change) => Write(path, Read(path).Fields.Merge(change));

    public void Delete(DocumentPath path)
    {
        Prepare("update documents set data = null, changed = @p1 where path = @p0 and data is not null", path.ToString(), NextVersion())
            .ExecuteNonQuery();
        known[path] = new(path, null);
    }

    /// <summary>Whether anybody else may have written since this was asked last.</summary>
    public bool HasNews() => database.HasNews(connection);

    /// <summary>What was written after a version, the oldest first; what was deleted since does not exist, and neither do the cloud's own
    /// notes.</summary>
    public List<Document> ChangesSince(long version) => ReadAll(
        $"""
        select path, case when collection like '{Collections.Own}%' then null else data end, changed
        from documents where changed > @p0 order by changed
        """, [version]);

    public long NewestVersion() => Prepare("select max(changed) from documents").ExecuteScalar() is long version ? version : 0;

    /// <summary>Documents whose time is over, by their own "ttl".</summary>
    public List<Document> FindExpired(int limit) =>
        ReadAll($"select path, data, changed from documents where {IsExpired(out var now)} limit {limit}", [now]);

    /// <summary>Deletes some of those whose time is over and whose collection begins so, without a trace: nobody may listen to them. True when
    /// there may be more.</summary>
    /// <param name="except">A collection that needs more care.</param>
    public bool EraseExpired(string collections, string except) =>
        Erase($"{IsExpired(out var now)} and collection >= '{collections}' and collection < '{collections}~' and collection <> '{except}'", now);

    bool Erase(string which, object value)
    {
        known.Clear();
        return Prepare($"delete from documents where path in (select path from documents where {which} limit {MostErased})", value).ExecuteNonQuery()
            == MostErased;
    }

    string IsExpired(out object now)
    {
        var date = Stamp.Of(Date);
        object parameter = "";
        var text = $"{database.Field("ttl")} < {database.Value(date, value =>
        {
            parameter = value;
            return "@p0";
        })} and {database.IsLike("ttl", date)}";
        now = parameter;
        return text;
    }

    /// <summary>Forgets some of what was deleted so long ago that everybody knows. True when there may be more.</summary>
    public bool Clean() => Erase("data is null and changed < @p0", VersionOf(Date - memory));

    /// <summary>False once the database has hung up.</summary>
    public bool IsConnected => connection.State == ConnectionState.Open;

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        connection.Dispose();
    }

    /// <summary>Makes the table and its indexes, where they are missing.</summary>
    void MakeTable()
    {
        Run(database.Begin);
        Make($"""
            create table if not exists documents
            (path text primary key, collection text not null, data {database.JsonType}, changed bigint not null)
            """);
        if (database.Columns is { } columns) Make(columns);
        Make("create index if not exists changes on documents (changed)");
        Make("create index if not exists gone on documents (changed) where data is null");
        Make($"create index if not exists ends on documents ({database.Field("ttl")}) where {database.Field("ttl")} is not null");
        foreach (var index in Index.All)
        {
            var fields = string.Join(", ", index.Fields.Select(database.Field));
            Make($"create index if not exists {index.Name} on documents ({fields}) where collection = '{index.Collection}'");
        }
        Run("commit");
        // What holds for a few documents would soon be wrong.
        if (database.Survey is { } survey && HoldsMany()) Run(survey);
    }

    /// <summary>Takes its time: on many documents that may be minutes.</summary>
    void Make(string text)
    {
        using var command = connection.CreateCommand();
        (command.CommandText, command.CommandTimeout) = (text, 0);
        command.ExecuteNonQuery();
    }

    bool HoldsMany() => Convert.ToInt64(Prepare($"select count(*) from (select 1 from documents limit {Few}) found").ExecuteScalar()) == Few;

    static long VersionOf(DateTimeOffset date) => (date.UtcTicks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMicrosecond;

    static Stamp StampOf(long version) => new(version / 1_000_000, (int)(version % 1_000_000) * 1000);

    long NextVersion()
    {
        if (!IsOpen) throw new InvalidOperationException("Only a commit writes");
        if (!isSaved)
        {
            isSaved = hasWritten = true;
            Run($"savepoint {Savepoint}");
        }
        return lastVersion = Math.Max(lastVersion + 1, VersionOf(Date));
    }

    List<Document> ReadAll(string text, IReadOnlyList<object> values, Dictionary<string, Document>? known = null)
    {
        var documents = new List<Document>();
        using var reader = Prepare(text, values).ExecuteReader();
        while (reader.Read())
            documents.Add(known?.GetValueOrDefault(reader.GetString(0)) is { } same && same.Version == reader.GetInt64(2)
                ? same : ReadDocument(reader));
        return documents;
    }

    static Document ReadDocument(DbDataReader reader) =>
        new(DocumentPath.Stored(reader.GetString(0)), reader.IsDBNull(1) ? null : FieldsJson.Read(reader.GetString(1)), reader.GetInt64(2));

    static string Json(Fields fields)
    {
        try
        {
            var json = Encoding.UTF8.GetString(FieldsJson.Write(fields, Deepest));
            // Not every database knows the letter that is none.
            return json.Contains("\\u0000", StringComparison.Ordinal) ? throw new Refusal("This is no text") : json;
        }
        catch (Exception error) when (error is ArgumentException or InvalidOperationException)
        {
            throw new Refusal("Nobody can read this");
        }
    }

    void Run(string text) => Prepare(text).ExecuteNonQuery();

    /// <summary>The same question is asked again and again: only its values are new.</summary>
    DbCommand Prepare(string text, params IReadOnlyList<object> values)
    {
        if (!commands.TryGetValue(text, out var command))
        {
            if (commands.Count == MostCommands)
            {
                foreach (var old in commands.Values) old.Dispose();
                commands.Clear();
            }
            command = connection.CreateCommand();
            command.CommandText = text;
            for (var i = 0; i < values.Count; i++)
            {
                var parameter = command.CreateParameter();
                parameter.ParameterName = $"@p{i}";
                command.Parameters.Add(parameter);
            }
            commands.Add(text, command);
        }
        for (var i = 0; i < values.Count; i++) command.Parameters[i].Value = values[i];
        return command;
    }
}
