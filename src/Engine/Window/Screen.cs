using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>What windows open on. raylib crashes where there is none, so it is looked for before. Hold on to it until the window is open: a
/// screen that exists in memory only starts anew when its last guest leaves, and nobody can enter meanwhile.</summary>
sealed class Screen : IDisposable
{
    readonly nint display;

    Screen(nint display) => this.display = display;

    /// <summary>Null when there is none.</summary>
    public static Screen? Find()
    {
        if (!OperatingSystem.IsLinux()) return new(0);
        var display = XOpenDisplay(0);
        return display == 0 ? null : new(display);
    }

    public void Dispose()
    {
        if (display != 0) XCloseDisplay(display);
    }

    [DllImport("libX11.so.6")]
    static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    static extern int XCloseDisplay(nint display);
}
