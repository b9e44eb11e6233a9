namespace Trillium.Engine;

/// <summary>Where the game's art, sounds, levels and texts lie.</summary>
public static class Content
{
    static readonly string besideProgram = Path.Combine(AppContext.BaseDirectory, "assets");
    [ThreadStatic] static string? folder;

    /// <summary>The folder "assets" beside the program. A test may name another one for its own thread.</summary>
    public static string Folder { get => folder ?? besideProgram; set => folder = value; }

    /// <summary>The file texts/NAME.txt; nothing, and a line in the log, when it cannot be read.</summary>
    public static string Text(string name) => Read($"texts/{name}.txt");

    /// <summary>The same for a file of any kind.</summary>
    public static string Read(string file)
    {
        try
        {
            return File.ReadAllText(Path.Combine(Folder, file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be read: {error.Message}");
            return "";
        }
    }
}
