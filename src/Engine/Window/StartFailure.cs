using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Tells the player why the game cannot start, also on the desktop, because most players see no terminal, and in the log, for whoever helps
/// them.</summary>
public static class StartFailure
{
    public static void Show(string reason)
    {
        var text = $"Trillium cannot start: {reason}";
        Console.Error.WriteLine(text);
        Log.File?.Write(text);
        // An open window of the game has just come to the front and would cover the message.
        const uint topmost = 0x40000;
        if (OperatingSystem.IsWindows()) MessageBoxW(0, text, "Trillium", topmost);
        else DesktopNotification.Show("Trillium", text);
    }

    [DllImport("user32", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint owner, string text, string title, uint kind);
}
