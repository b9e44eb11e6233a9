namespace Trillium.Engine;

/// <summary>A file that is replaced as a whole and keeps its previous version as a backup. A crash while writing loses only the new
/// version.</summary>
public sealed class SafeFile(string path)
{
    /// <summary>Whether the file is damaged. The next write must then not replace the backup with it.</summary>
    bool isDamaged;

    public string Path { get; } = path;
    public string BackupPath { get; init; } = path + ".old";

    /// <summary>Where the first write moves the damaged file. Null unless its backup could not be read either.</summary>
    public string? LostDataPath { get; private set; }

    string DamagedPath => Path + ".damaged";

    /// <summary>Throws an exception if writing fails. The previous version then stays readable.</summary>
    public void Write(ReadOnlySpan<byte> content)
    {
        var temporaryPath = Path + ".new";
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(Path)!);
        using (var file = File.Create(temporaryPath))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        if (isDamaged && File.Exists(Path)) File.Move(Path, DamagedPath, overwrite: true);
        isDamaged = false;
        if (File.Exists(Path)) File.Replace(temporaryPath, Path, BackupPath);
        else File.Move(temporaryPath, Path);
    }

    /// <summary>Parses the file, or its backup if the file is missing or invalid. Returns null if neither can be read.</summary>
    public T? Read<T>(Func<byte[], T?> parse) where T : class
    {
        var current = TryRead(Path, parse);
        isDamaged = current is null && File.Exists(Path);
        var result = current ?? TryRead(BackupPath, parse);
        LostDataPath = result is null && isDamaged ? DamagedPath : null;
        return result;
    }

    static T? TryRead<T>(string path, Func<byte[], T?> parse) where T : class
    {
        try
        {
            return File.Exists(path) ? parse(File.ReadAllBytes(path)) : null;
        }
        catch (Exception error)
        {
            Log.Warn($"{System.IO.Path.GetFileName(path)} cannot be read: {error.Message}");
            return null;
        }
    }
}
