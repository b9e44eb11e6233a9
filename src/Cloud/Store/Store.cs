using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>All documents. A deleted one stays for a while as a row without values, so that others see that it went.</summary>
public sealed class Store : IDisposable
{
    const int MostCommands = 300;
    const string Savepoint = "request";

    static readonly TimeSpan memory = TimeSpan.FromHours(1);

    readonly Engine engine;
    readonly TimeProvider time;
    readonly DbConnection connection;
    readonly Dictionary<string, DbCommand> commands = [];
    long lastVersion;
    bool isSaved;

    public Store(Engine engine, TimeProvider time)
    {
        this.engine = engine;
        this.time = time;
        connection = engine.Open();
        Run(engine.Begin);
        Run($"create table if not exists documents (path text primary key, collection text not null, data {engine.JsonType}, changed bigint not null)");
        Run("create index if not exists changes on documents (changed)");
        Run($"create index if not exists ends on documents ({engine.Field("ttl")}) where {engine.Field("ttl")} is not null");
        foreach (var index in Index.All)
        {
            var fields = string.Join(", ", index.Fields.Select(engine.Field));
            Run($"create index if not exists {index.Name} on documents ({fields}) where collection = '{index.Collection}'");
        }
        Run("commit");
    }

    /// <summary>Whether a commit is open. Whoever wants to write begins one before reading what the decision rests on.</summary>
    public bool IsOpen { get; private set; }

    public DateTimeOffset Date => time.GetUtcNow();
    public DateTimeOffset LocalDate => time.GetLocalNow();

    /// <summary>The moment of the next change. Moments only grow, so "changed after" never skips anything.</summary>
    public Stamp NextStamp => StampOf(Math.Max(lastVersion + 1, VersionOf(Date)));

    public void Begin()
    {
        if (IsOpen) return;
        Run(engine.Begin);
        IsOpen = true;
        lastVersion = Math.Max(lastVersion, NewestVersion());
    }

    public void Commit()
    {
        if (!IsOpen) return;
        Run("commit");
        IsOpen = false;
    }

    public void Undo()
    {
        if (!IsOpen) return;
        IsOpen = false;
        Run("rollback");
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
            throw;
        }
        finally
        {
            isSaved = false;
        }
    }

    public Document Read(string path)
    {
        using var reader = Prepare("select path, data, changed from documents where path = @0", path).ExecuteReader();
        return reader.Read() ? ReadDocument(reader) : new(path, null);
    }

    public List<Document> Find(Query query)
    {
        var text = new QueryText(engine, query);
        return ReadAll($"select path, data, changed {text.Source} {text.Order}", text.Values);
    }

    public long Count(Query query)
    {
        var text = new QueryText(engine, query);
        return Convert.ToInt64(Prepare($"select count(*) {text.Source}", text.Values).ExecuteScalar());
    }

    /// <summary>Writes all values anew, with markers filled in.</summary>
    public Document Write(string path, Fields fields, int longest = int.MaxValue)
    {
        var version = NextVersion();
        fields = new Fields().Merge(fields, StampOf(version));
        var json = System.Text.Encoding.UTF8.GetString(FieldsJson.Write(fields));
        if (json.Length > longest) throw new Refusal("This is more than a document holds");
        Prepare($"""
            insert into documents (path, collection, data, changed) values (@0, @1, {engine.JsonValue("@2")}, @3)
            on conflict (path) do update set data = excluded.data, changed = excluded.changed
            """, path, path[..path.LastIndexOf('/')], json, version).ExecuteNonQuery();
        return new(path, fields, version);
    }

    /// <summary>Sets the given fields and leaves the others; a missing document is made.</summary>
    public Document Merge(string path, Fields change) => Write(path, Read(path).Fields.Merge(change));

    public void Delete(string path) =>
        Prepare("update documents set data = null, changed = @1 where path = @0 and data is not null", path, NextVersion()).ExecuteNonQuery();

    /// <summary>Whether anybody else may have written since this was asked last.</summary>
    public bool HasNews() => engine.HasNews(connection);

    /// <summary>What was written after a version, the oldest first; what was deleted since does not exist.</summary>
    public List<Document> ChangesSince(long version) => ReadAll("select path, data, changed from documents where changed > @0 order by changed", [version]);

    public long NewestVersion() => Prepare("select max(changed) from documents").ExecuteScalar() is long version ? version : 0;

    /// <summary>Documents whose time is over, by their own "ttl".</summary>
    public List<Document> FindExpired(int limit) => ReadAll($"select path, data, changed from documents where {IsExpired(out var now)} limit {limit}", [now]);

    /// <summary>Deletes all whose time is over and whose collection begins so, without a trace: nobody may listen to them.</summary>
    public void EraseExpired(string collections) =>
        Prepare($"delete from documents where {IsExpired(out var now)} and collection >= '{collections}' and collection < '{collections}~'", now).ExecuteNonQuery();

    string IsExpired(out object now)
    {
        var date = Stamp.Of(Date);
        object parameter = "";
        var text = $"{engine.Field("ttl")} < {engine.Value(date, value =>
        {
            parameter = value;
            return "@0";
        })} and {engine.IsLike("ttl", date)}";
        now = parameter;
        return text;
    }

    /// <summary>Forgets what was deleted so long ago that everybody knows.</summary>
    public void Clean() =>
        Prepare("delete from documents where data is null and changed < @0", VersionOf(Date - memory)).ExecuteNonQuery();

    public bool IsBusy(DbException error) => engine.IsBusy(error);

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        connection.Dispose();
    }

    static long VersionOf(DateTimeOffset date) => (date.UtcTicks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMicrosecond;

    static Stamp StampOf(long version) => new(version / 1_000_000, (int)(version % 1_000_000) * 1000);

    long NextVersion()
    {
        if (!IsOpen) throw new InvalidOperationException("Only a commit writes");
        if (!isSaved)
        {
            isSaved = true;
            Run($"savepoint {Savepoint}");
        }
        return lastVersion = Math.Max(lastVersion + 1, VersionOf(Date));
    }

    List<Document> ReadAll(string text, IReadOnlyList<object> values)
    {
        var documents = new List<Document>();
        using var reader = Prepare(text, values).ExecuteReader();
        while (reader.Read()) documents.Add(ReadDocument(reader));
        return documents;
    }

    static Document ReadDocument(DbDataReader reader) =>
        new(reader.GetString(0), reader.IsDBNull(1) ? null : FieldsJson.Read(reader.GetString(1)), reader.GetInt64(2));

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
                parameter.ParameterName = $"@{i}";
                command.Parameters.Add(parameter);
            }
            commands.Add(text, command);
        }
        for (var i = 0; i < values.Count; i++) command.Parameters[i].Value = values[i];
        return command;
    }
}
