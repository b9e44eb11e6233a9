using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The part of the screen available to windows, without taskbars.</summary>
static unsafe class WorkArea
{
    /// <summary>Returns null if the work area is unknown.</summary>
    /// <param name="display">The X11 display, or 0.</param>
    public static Rect? Find(nint display) => OperatingSystem.IsWindows() ? FindOnWindows() : display != 0 ? FindOnX11(display) : null;

    static Rect? FindOnWindows()
    {
        const uint getWorkAreaAction = 48;
        var edges = stackalloc int[4];
        return SystemParametersInfoW(getWorkAreaAction, 0, edges, 0) ? Rect.FromCorners(new(edges[0], edges[1]), new(edges[2], edges[3])) : null;
    }

    static Rect? FindOnX11(nint display)
    {
        const int valueCount = 4;
        var atom = XInternAtom(display, "_NET_WORKAREA", onlyIfExists: true);
        if (atom == 0) return null;
        XGetWindowProperty(display, XDefaultRootWindow(display), atom, 0, valueCount, false, 0, out _, out _, out var count, out _, out var values);
        Rect? found = count == valueCount ? new(values[0], values[1], values[2], values[3]) : null;
        if (values != null) XFree(values);
        return found;
    }

    [DllImport("user32")]
    static extern bool SystemParametersInfoW(uint action, uint parameter, int* result, uint flags);

    [DllImport("libX11.so.6")]
    static extern nint XDefaultRootWindow(nint display);

    [DllImport("libX11.so.6")]
    static extern nint XInternAtom(nint display, string name, bool onlyIfExists);

    [DllImport("libX11.so.6")]
    static extern int XGetWindowProperty(nint display, nint window, nint name, nint start, nint length, bool deletes, nint requestedType,
        out nint type, out int bits, out nuint count, out nuint bytesAfter, out nint* value);

    [DllImport("libX11.so.6")]
    static extern int XFree(nint* value);
}
