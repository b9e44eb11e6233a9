using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>What windows open on. raylib crashes where there is none, so it is looked for before.</summary>
static class Screen
{
    public static bool IsThere
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return true;
            var display = XOpenDisplay(0);
            if (display != 0) XCloseDisplay(display);
            return display != 0;
        }
    }

    [DllImport("libX11.so.6")]
    static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    static extern int XCloseDisplay(nint display);
}
