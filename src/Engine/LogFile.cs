using System.Globalization;

namespace Trillium.Engine;

/// <summary>The latest lines of the log, with their times. When the file is full it becomes the former one, which is all that is kept of the
/// past.</summary>
public sealed class LogFile(string path, long fullAt = 200_000)
{
    readonly Lock writing = new();

    public string Path { get; } = path;

    /// <summary>Any thread may write. A line that cannot be written is lost: nothing is worth stopping the game for it.</summary>
    public void Write(string line)
    {
        lock (writing)
        {
            try
            {
                if (new FileInfo(Path) is { Exists: true } file && file.Length > fullAt) file.MoveTo(Path + ".old", overwrite: true);
                File.AppendAllText(Path, string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss}  {line}\n"));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
            }
        }
    }
}
