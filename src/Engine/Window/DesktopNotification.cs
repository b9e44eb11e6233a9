using System.ComponentModel;
using System.Diagnostics;

namespace Trillium.Engine;

/// <summary>Shows a notification on a Linux desktop.</summary>
public static class DesktopNotification
{
    /// <summary>If notify-send is not installed, only logs a line.</summary>
    public static void Show(string title, string text)
    {
        try
        {
            using var _ = Process.Start(new ProcessStartInfo("notify-send", ["--app-name", title, "--", title, text]));
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Log.Info($"Cannot show a desktop notification: {error.Message}");
        }
    }
}
