namespace Trillium.Engine;

/// <summary>Where the game's art, sounds, levels and texts lie.</summary>
public static class Content
{
    static readonly string besideProgram = Path.Combine(AppContext.BaseDirectory, "assets");
    [ThreadStatic] static string? folder;

    /// <summary>The folder "assets" beside the program. A test may name another one for its own thread.</summary>
    public static string Folder { get => folder ?? besideProgram; set => folder = value; }

    /// <summary>The file texts/NAME.txt; nothing, and a line in the log, when it cannot be read.</summary>
    public static string Text(string name)
    {
        try
        {
            return File.ReadAllText(Path.Combine(Folder, "texts", name + ".txt"));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Text {name} cannot be read: {error.Message}");
            return "";
        }
    }
}
