using System.ComponentModel;
using System.Diagnostics;

namespace Trillium.Engine;

/// <summary>A few words beside whatever the player does on a Linux desktop.</summary>
public static class DesktopNotice
{
    /// <summary>Where the desktop has no such program, nothing is missed.</summary>
    public static void Show(string title, string text)
    {
        try
        {
            using var _ = Process.Start(new ProcessStartInfo("notify-send", ["--app-name", title, "--", title, text]));
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Log.Info($"The desktop takes no notices: {error.Message}");
        }
    }
}
