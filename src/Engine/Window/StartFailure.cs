using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Tells the player why there is no game: in the terminal, and on the desktop, for who starts it by its icon sees none.</summary>
public static class StartFailure
{
    public static void Tell(string reason)
    {
        var text = $"Trillium cannot be played: {reason}";
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) MessageBoxW(0, text, "Trillium", 0);
        else DesktopNotice.Show("Trillium", text);
    }

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string title, uint kind);
}
