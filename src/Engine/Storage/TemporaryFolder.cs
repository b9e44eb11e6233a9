namespace Trillium.Engine;

/// <summary>Creates an empty folder, and deletes it with its content when disposed. For tests and tools.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("trillium-").FullName;

    public string GetPath(string name) => System.IO.Path.Combine(Path, name);

    public void Dispose()
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                Directory.Delete(Path, recursive: true);
                return;
            }
            catch (IOException) when (tries < 20)
            {
                // A game that has just ended may still write to its log.
                Thread.Sleep(10);
            }
        }
    }
}
