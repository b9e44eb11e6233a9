namespace Trillium.Engine;

/// <summary>The size that the window had when it was closed, in units of the desktop.</summary>
/// <param name="IsMaximized">Whether it was maximized. It has the given size when it is restored.</param>
public readonly record struct WindowSize(int Width, int Height, bool IsMaximized = false)
{
    const string MaximizedWord = "maximized";

    /// <summary>Returns null if the file does not exist or is damaged.</summary>
    public static WindowSize? Read(string path)
    {
        try
        {
            return File.ReadAllText(path).Split(' ') is [var width, var height, .. var rest] && int.TryParse(width, out var x) && x > 0
                && int.TryParse(height, out var y) && y > 0 ? new(x, y, rest is [MaximizedWord]) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Write(string path)
    {
        try
        {
            File.WriteAllText(path, IsMaximized ? $"{Width} {Height} {MaximizedWord}" : $"{Width} {Height}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The size of the window cannot be saved: {error.Message}");
        }
    }

    public bool FitsInto(Rect area) => Width <= area.Width && Height <= area.Height;
}
