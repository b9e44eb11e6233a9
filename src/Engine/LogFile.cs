using System.Globalization;

namespace Trillium.Engine;

/// <summary>A log file. When it is full, a new one begins, and the full one is kept as ".old".</summary>
public sealed class LogFile(string path, long maxLength = 200_000)
{
    readonly Lock writeLock = new();

    public string Path { get; } = path;

    /// <summary>Can be called from any thread. Ignores I/O errors.</summary>
    public void Write(string line)
    {
        lock (writeLock)
        {
            try
            {
                if (new FileInfo(Path) is { Exists: true } file && file.Length > maxLength) file.MoveTo(Path + ".old", overwrite: true);
                File.AppendAllText(Path, string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss}  {line}\n"));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
            }
        }
    }
}
