using System.Data.Common;
using System.Runtime.Versioning;
using Microsoft.Data.Sqlite;

namespace Trillium.Cloud;

/// <summary>One file for all processes of a machine, or the memory for one host alone.</summary>
/// <param name="canBeginAnew">A damaged file is put aside by itself.</param>
public sealed class SqliteDatabase(string? file = null, bool canBeginAnew = false) : Database
{
    const int Busy = 5, Locked = 6, Damaged = 11, NoDatabase = 26;

    const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    readonly string address = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false }.ToString();
    long lastSeen;

    public override DbConnection Open()
    {
        if (file is not null && !File.Exists(file)) Make(file);
        else if (file is not null && !OperatingSystem.IsWindows()) Hide(file);
        var connection = new SqliteConnection(address);
        try
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // The wait for other processes comes first: turning to the log of writes needs the file for itself.
            command.CommandText = "pragma busy_timeout=5000; pragma journal_mode=wal; pragma synchronous=normal";
            command.ExecuteNonQuery();
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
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

    public override bool IsBusy(Exception error) => error is SqliteException { SqliteErrorCode: Busy or Locked };

    public override bool IsDamaged(Exception error) => error is SqliteException { SqliteErrorCode: Damaged or NoDatabase };

    public override bool CanBeginAnew => canBeginAnew;

    public override void BeginAnew()
    {
        // Of several games that share the file only one does so.
        using var alone = new FileStream($"{file}-renewal", FileMode.OpenOrCreate, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
        if (IsSound()) return;
        // The log of writes goes first: it would be taken for that of a new file.
        foreach (var part in new[] { "-wal", "-shm", "" })
            if (File.Exists(file + part)) File.Move(file + part, $"{file}-damaged{part}", overwrite: true);
    }

    /// <summary>For the eyes of this system's user alone; what the database puts beside it follows.</summary>
    static void Make(string file)
    {
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        // Another process may do the same just now.
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = Owner;
        File.Open(file, options).Dispose();
    }

    /// <summary>Earlier versions let the whole machine read what they made.</summary>
    [UnsupportedOSPlatform("windows")]
    static void Hide(string file)
    {
        foreach (var part in new[] { file, $"{file}-wal", $"{file}-shm" })
        {
            try
            {
                if (File.Exists(part) && File.GetUnixFileMode(part) != Owner) File.SetUnixFileMode(part, Owner);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // It belongs to somebody else, or has gone meanwhile.
            }
        }
    }

    bool IsSound()
    {
        try
        {
            using var connection = Open();
            using var command = connection.CreateCommand();
            command.CommandText = "pragma quick_check(1)";
            return command.ExecuteScalar() is "ok";
        }
        catch (SqliteException error) when (IsDamaged(error))
        {
            return false;
        }
    }
}
