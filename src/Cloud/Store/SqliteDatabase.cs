using System.Data.Common;
using Microsoft.Data.Sqlite;

namespace Trillium.Cloud;

/// <summary>One file for all processes of a machine, or the memory for one host alone.</summary>
public sealed class SqliteDatabase(string? file = null) : Database
{
    const int Busy = 5, Locked = 6;

    readonly string address = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false }.ToString();
    long lastSeen;

    public override DbConnection Open()
    {
        if (file is not null && Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var connection = new SqliteConnection(address);
        connection.Open();
        using var command = connection.CreateCommand();
        // The wait for other processes comes first: turning to the log of writes needs the file for itself.
        command.CommandText = "pragma busy_timeout=5000; pragma journal_mode=wal; pragma synchronous=normal";
        command.ExecuteNonQuery();
        return connection;
    }

    public override string Begin => "begin immediate";
    public override string JsonType => "text";
    public override string JsonValue(string parameter) => parameter;
    public override string Field(string path) => $"(data ->> '$.{path}')";

    public override string Value(object? value, Func<object, string> parameter) => parameter(value switch
    {
        null => DBNull.Value,
        string text => FieldsJson.Text(text),
        Stamp stamp => FieldsJson.Text(stamp),
        bool flag => flag ? 1L : 0L,
        _ => value,
    });

    public override string IsLike(string path, object? value) => value switch
    {
        bool => $"json_type(data, '$.{path}') in ('true', 'false')",
        // Every number comes before every text.
        string or Stamp => $"{Field(path)} >= ''",
        _ => $"{Field(path)} < ''",
    };

    public override bool HasNews(DbConnection connection)
    {
        using var command = connection.CreateCommand();
        command.CommandText = "pragma data_version";
        var version = (long)command.ExecuteScalar()!;
        if (version == lastSeen) return false;
        lastSeen = version;
        return true;
    }

    public override bool IsBusy(DbException error) => error is SqliteException { SqliteErrorCode: Busy or Locked };
}
