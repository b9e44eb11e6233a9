using System.Data.Common;
using System.Runtime.Versioning;
using Microsoft.Data.Sqlite;

namespace Trillium.Cloud;

/// <summary>A SQLite file that several processes of a machine can share. Without a file name, an in-memory database for one connection.</summary>
/// <param name="canReplaceDamaged">Whether a damaged file is moved away and replaced by an empty one.</param>
/// <param name="reservedBytes">Room to leave on the disk. On a full disk, SQLite could not even delete documents.</param>
public sealed class SqliteDatabase(string? file = null, bool canReplaceDamaged = false, long reservedBytes = 0) : Database
{
    /// <summary>Error codes of SQLite.</summary>
    const int Busy = 5, Locked = 6, ReadOnly = 8, Damaged = 11, CannotOpen = 14, NotADatabase = 26;

    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    readonly string connectionString = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false }.ToString();
    long lastDataVersion;

    public override DbConnection Open()
    {
        if (file is not null && !File.Exists(file)) CreateFile(file);
        else if (file is not null && !OperatingSystem.IsWindows()) RestrictToOwner(file);
        var connection = new SqliteConnection(connectionString);
        try
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // Set the timeout first: switching to the write-ahead log (WAL) may have to wait for a lock.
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

    /// <summary>Returns whether the file exists. Unlike File.Exists, throws an exception if this user may not open its folder.</summary>
    public override bool IsInitialized() => file is null || (int)new FileInfo(file).Attributes != -1;

    public override string BeginSql => "begin immediate";
    public override string JsonColumnType => "text";
    public override string JsonToColumnSql(string parameter) => parameter;
    public override string OmitFieldSql(string field) => $"json_remove(data, '$.{field}')";
    public override string ListSql(string parameter) => $"select value from json_each({parameter})";
    public override string FieldSql(string fieldPath) => $"(data ->> '$.{fieldPath}')";

    public override string ValueSql(object? value, Func<object, string> addParameter) => addParameter(value switch
    {
        null => DBNull.Value,
        string text => FieldsJson.Encode(text),
        Timestamp timestamp => FieldsJson.Encode(timestamp),
        bool flag => flag ? 1L : 0L,
        _ => value,
    });

    public override string SameTypeSql(string fieldPath, object? value) => value switch
    {
        bool => $"json_type(data, '$.{fieldPath}') in ('true', 'false')",
        // SQLite sorts all numbers before all strings, so a comparison with an empty string tells them apart. Booleans count as numbers.
        string or Timestamp => $"{FieldSql(fieldPath)} >= ''",
        _ => $"{FieldSql(fieldPath)} < ''",
    };

    public override bool CheckForChanges(DbConnection connection)
    {
        using var command = connection.CreateCommand();
        command.CommandText = "pragma data_version";
        var version = (long)command.ExecuteScalar()!;
        if (version == lastDataVersion) return false;
        lastDataVersion = version;
        return true;
    }

    public override void LimitSize(DbConnection connection, bool usesReserve)
    {
        if (file is null || reservedBytes == 0) return;
        using var command = connection.CreateCommand();
        long ReadNumber(string pragma)
        {
            command.CommandText = $"pragma {pragma}";
            return (long)command.ExecuteScalar()!;
        }
        var freeBytes = new DriveInfo(Path.GetFullPath(file)).AvailableFreeSpace - (usesReserve ? 0 : reservedBytes);
        ReadNumber($"max_page_count={ReadNumber("page_count") + Math.Max(0, freeBytes) / ReadNumber("page_size")}");
    }

    public override bool IsLockConflict(Exception error) => error is SqliteException { SqliteErrorCode: Busy or Locked };

    public override bool IsDamaged(Exception error) => error is SqliteException { SqliteErrorCode: Damaged or NotADatabase };

    public override string Describe(Exception error) => $"{file}{error switch
    {
        _ when IsDamaged(error) && !canReplaceDamaged => " is damaged, restore a backup of its folder",
        SqliteException { SqliteErrorCode: ReadOnly or CannotOpen } => " must belong to the user who runs this program, like its folder",
        _ => "",
    }}: {error.Message}";

    public override bool CanReplaceDamaged => canReplaceDamaged;

    public override void MoveDamagedAway()
    {
        // Only one of the processes that share the file may replace it.
        using var fileLock = new FileStream($"{file}-renewal", FileMode.OpenOrCreate, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
        if (IsIntact()) return;
        // Move the write-ahead log first: otherwise SQLite would apply it to the new file.
        foreach (var suffix in new[] { "-wal", "-shm", "" })
            if (File.Exists(file + suffix)) File.Move(file + suffix, $"{file}-damaged{suffix}", overwrite: true);
    }

    /// <summary>Creates an empty file, on Unix readable only for its owner. SQLite gives its other files the same permissions.</summary>
    static void CreateFile(string file)
    {
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        // Another process may create the file at the same moment.
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, Share = FileShare.ReadWrite };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OwnerOnly;
        File.Open(file, options).Dispose();
    }

    /// <summary>Removes the access of other users, which files of earlier versions allow.</summary>
    [UnsupportedOSPlatform("windows")]
    static void RestrictToOwner(string file)
    {
        foreach (var path in new[] { file, $"{file}-wal", $"{file}-shm" })
        {
            try
            {
                if (File.Exists(path) && File.GetUnixFileMode(path) != OwnerOnly) File.SetUnixFileMode(path, OwnerOnly);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // The file may belong to another user, or have been deleted meanwhile.
            }
        }
    }

    bool IsIntact()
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
