namespace Trillium.Engine;

/// <summary>A file that is replaced as a whole and keeps its former version beside it, so that a crash costs the last change at most.</summary>
public sealed class SafeFile(string path)
{
    /// <summary>The file was found damaged: it must not take the place of its former version, and is kept beside both.</summary>
    bool isSpoilt;

    public string Path { get; } = path;
    public string BackupPath { get; init; } = path + ".old";

    /// <summary>Where the content lies that could be read neither from the file nor from its former version; null while all is well.</summary>
    public string? LostPath { get; private set; }

    string DamagedPath => Path + ".damaged";

    /// <summary>Throws what the disk throws; the former version stays readable then.</summary>
    public void Write(ReadOnlySpan<byte> content)
    {
        var fresh = Path + ".new";
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(Path)!);
        using (var file = File.Create(fresh))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        if (isSpoilt && File.Exists(Path)) File.Move(Path, DamagedPath, overwrite: true);
        isSpoilt = false;
        if (File.Exists(Path)) File.Replace(fresh, Path, BackupPath);
        else File.Move(fresh, Path);
    }

    /// <summary>What <paramref name="parse"/> makes of the file, or of its former version where the file is missing or makes no sense
    /// (it answers null, or throws); null when there is neither.</summary>
    public T? Read<T>(Func<byte[], T?> parse) where T : class
    {
        var whole = Try(Path, parse);
        isSpoilt = whole is null && File.Exists(Path);
        var found = whole ?? Try(BackupPath, parse);
        LostPath = found is null && isSpoilt ? DamagedPath : null;
        return found;
    }

    static T? Try<T>(string path, Func<byte[], T?> parse) where T : class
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
