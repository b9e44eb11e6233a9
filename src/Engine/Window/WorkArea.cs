using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>What a desktop leaves of the screen to windows: all but its bars.</summary>
static unsafe class WorkArea
{
    /// <summary>Null where nobody tells.</summary>
    /// <param name="display">That of X11, where there is one.</param>
    public static Rect? Find(nint display) => OperatingSystem.IsWindows() ? OfWindows() : display != 0 ? OfX11(display) : null;

    static Rect? OfWindows()
    {
        const uint getWorkArea = 48;
        var edges = stackalloc int[4];
        return SystemParametersInfoW(getWorkArea, 0, edges, 0) ? Rect.FromCorners(new(edges[0], edges[1]), new(edges[2], edges[3])) : null;
    }

    static Rect? OfX11(nint display)
    {
        const int numbers = 4;
        var name = XInternAtom(display, "_NET_WORKAREA", onlyIfExists: true);
        if (name == 0) return null;
        XGetWindowProperty(display, XDefaultRootWindow(display), name, 0, numbers, false, 0, out _, out _, out var count, out _, out var area);
        Rect? found = count == numbers ? new(area[0], area[1], area[2], area[3]) : null;
        if (area != null) XFree(area);
        return found;
    }

    [DllImport("user32")]
    static extern bool SystemParametersInfoW(uint what, uint number, int* answer, uint tells);

    [DllImport("libX11.so.6")]
    static extern nint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    static extern nint XInternAtom(nint display, string name, bool onlyIfExists);

    [DllImport("libX11.so.6")]
    static extern int XGetWindowProperty(nint display, nint window, nint name, nint start, nint length, bool deletes, nint askedType,
        out nint type, out int bits, out nuint count, out nuint left, out nint* value);

    [DllImport("libX11.so.6")]
    static extern int XFree(nint* value);
}
