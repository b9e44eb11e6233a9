namespace Trillium.Engine;

/// <summary>Where the game's art, sounds, levels and texts lie.</summary>
public static class Content
{
    static readonly string besideProgram = Path.Combine(AppContext.BaseDirectory, "assets");
    [ThreadStatic] static string? folder;

    /// <summary>The folder "assets" beside the program. A test may name another one for its own thread.</summary>
    public static string Folder { get => folder ?? besideProgram; set => folder = value; }
}
