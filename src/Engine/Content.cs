namespace Trillium.Engine;

/// <summary>Finds and reads the game's assets.</summary>
public static class Content
{
    static readonly string defaultFolder = Path.Combine(AppContext.BaseDirectory, "assets");
    [ThreadStatic] static string? folder;

    /// <summary>The folder "assets" beside the program. Tests may set another one for their thread.</summary>
    public static string Folder { get => folder ?? defaultFolder; set => folder = value; }

    /// <summary>Reads texts/NAME.txt. Returns an empty string if that fails.</summary>
    public static string ReadText(string name) => Read($"texts/{name}.txt");

    /// <summary>Reads a text file in <see cref="Folder"/>. Returns an empty string if that fails.</summary>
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
