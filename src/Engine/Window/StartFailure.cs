using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Tells the player why there is no game: in the terminal, and under Windows, where the game has none, in a window.</summary>
public static class StartFailure
{
    public static void Tell(string reason)
    {
        var text = $"Trillium cannot be played: {reason}";
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) MessageBoxW(0, text, "Trillium", 0);
    }

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string title, uint kind);
}
