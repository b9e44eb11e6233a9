using System.Globalization;

namespace Trillium.Engine;

/// <summary>A log file. When it is full, a new one begins, and the full one is kept as ".old". Leaves out a line that repeats the previous one within
/// an hour: while a server is off, its failures would push out the reason.</summary>
public sealed class LogFile(string path, long maxLength = 200_000)
{
    static readonly TimeSpan repeatInterval = TimeSpan.FromHours(1);

    readonly Lock writeLock = new();
    (string Line, DateTime WrittenAt) previous;

    public string Path { get; } = path;

    /// <summary>Can be called from any thread. Ignores I/O errors.</summary>
    public void Write(string line)
    {
        lock (writeLock)
        {
            var now = DateTime.UtcNow;
            if (line == previous.Line && (now - previous.WrittenAt).Duration() < repeatInterval) return;
            previous = (line, now);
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
