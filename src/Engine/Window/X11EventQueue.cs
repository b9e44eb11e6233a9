using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Delays mouse events on Linux: removes them from X11's own queue, and puts them back for the next frame.</summary>
sealed unsafe class X11EventQueue : EventQueue
{
    const int ButtonPress = 4, ButtonRelease = 5, MotionNotify = 6, ConfigureNotify = 22, ClientMessage = 33;
    /// <summary>Buttons 4 to 7 are the mouse wheel.</summary>
    const uint LastButton = 3;

    readonly nint display;
    readonly Stack<XEvent> delayedEvents = new();
    /// <summary>The window's ID. 0 until <see cref="SetBackground"/> has found it.</summary>
    nint window;

    X11EventQueue(nint display) => this.display = display;

    public static X11EventQueue? TryOpen() => OperatingSystem.IsLinux() && glXGetCurrentDisplay() is not 0 and var display ? new(display) : null;

    public override void SetBackground(Color color)
    {
        const int topLeftGravity = 1;
        const nuint backgroundMask = 1 << 1, contentGravityMask = 1 << 4;
        // raylib does not tell the window's ID, but the events do.
        XEvent unused, latest = default;
        XCheckIfEvent(display, &unused, &CopyConfiguration, &latest);
        window = latest.ConfiguredWindow;
        if (window == 0) return;
        var pixel = (nuint)(color.R << 16 | color.G << 8 | color.B);
        var attributes = new XSetWindowAttributes { BackgroundPixel = pixel, ContentGravity = topLeftGravity };
        XChangeWindowAttributes(display, window, backgroundMask | contentGravityMask, &attributes);
    }

    /// <summary>Asks X11, as the driver does: raylib reads the size from events, which can come before or after the change.</summary>
    public override (int Width, int Height) GetWindowSize() =>
        window != 0 && XGetGeometry(display, window, out _, out _, out _, out var width, out var height, out _, out _) != 0
            ? (width, height) : base.GetWindowSize();

    public override void ShowFrame(int width, int height, bool hasMargin)
    {
        // Nobody must see the margin before it is covered. Without one, do not stop other programs: a graphics card may wait for the screen.
        var mustHideMargin = hasMargin && GetWindowSize() != (width, height);
        if (mustHideMargin) XGrabServer(display);
        base.ShowFrame(width, height, hasMargin);
        if (window != 0)
        {
            // A size of 0 extends to the window's edge.
            XClearArea(display, window, width, 0, 0, 0, false);
            XClearArea(display, window, 0, height, 0, 0, false);
        }
        if (mustHideMargin) XUngrabServer(display);
        XFlush(display);
    }

    public override void Wait(TimeSpan timeout)
    {
        if (delayedEvents.Count > 0 || XPending(display) > 0) return;
        var pollEntry = new PollEntry { Descriptor = XConnectionNumber(display), Events = PollEntry.InputAvailable };
        // Give the release of a short click time to arrive: DelayEvents can hold back only events that are in the queue.
        if (poll(&pollEntry, 1, (int)Math.Ceiling(timeout.TotalMilliseconds)) > 0) Thread.Sleep(1);
    }

    public override void DelayEvents()
    {
        while (delayedEvents.TryPop(out var heldBack)) XPutBackEvent(display, &heldBack);
        while (TryTakeEventToDelay(out var delayed)) delayedEvents.Push(delayed);
        // Add an event that does nothing. raylib would fetch new events into an empty queue, and a whole click could be among them.
        var filler = new XEvent { Type = ClientMessage, Display = display };
        XPutBackEvent(display, &filler);
    }

    /// <summary>Copies an event that contains the window's ID. Returns 0, so that all events remain in X11's queue.</summary>
    [UnmanagedCallersOnly]
    static int CopyConfiguration(nint display, XEvent* next, XEvent* latest)
    {
        if (next->Type == ConfigureNotify) *latest = *next;
        return 0;
    }

    /// <summary>Takes out of X11's queue the next event that must be delayed. Returns false if there is none.</summary>
    bool TryTakeEventToDelay(out XEvent delayed)
    {
        var hasButtonChanged = false;
        fixed (XEvent* found = &delayed) return XCheckIfEvent(display, found, &MustDelay, &hasButtonChanged) != 0;
    }

    [UnmanagedCallersOnly]
    static int MustDelay(nint display, XEvent* next, bool* hasButtonChanged)
    {
        var isButtonChange = next->Type is ButtonPress or ButtonRelease && next->Button <= LastButton;
        if (*hasButtonChanged) return isButtonChange || next->Type == MotionNotify ? 1 : 0;
        *hasButtonChanged = isButtonChange;
        return 0;
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern int XCheckIfEvent(nint display, XEvent* found, delegate* unmanaged<nint, XEvent*, bool*, int> predicate, bool* argument);

    [DllImport("libX11.so.6")]
    static extern int XCheckIfEvent(nint display, XEvent* found, delegate* unmanaged<nint, XEvent*, XEvent*, int> predicate, XEvent* argument);

    [DllImport("libX11.so.6")]
    static extern int XPutBackEvent(nint display, XEvent* putBack);

    [DllImport("libX11.so.6")]
    static extern int XPending(nint display);

    [DllImport("libX11.so.6")]
    static extern int XConnectionNumber(nint display);

    [DllImport("libX11.so.6")]
    static extern int XChangeWindowAttributes(nint display, nint window, nuint valueMask, XSetWindowAttributes* attributes);

    [DllImport("libX11.so.6")]
    static extern int XGetGeometry(
        nint display, nint window, out nint root, out int x, out int y, out int width, out int height, out int border, out int depth);

    [DllImport("libX11.so.6")]
    static extern int XGrabServer(nint display);

    [DllImport("libX11.so.6")]
    static extern int XUngrabServer(nint display);

    [DllImport("libX11.so.6")]
    static extern int XFlush(nint display);

    [DllImport("libX11.so.6")]
    static extern int XClearArea(nint display, nint window, int x, int y, uint width, uint height, bool causesExposure);

    [DllImport("libc")]
    static extern int poll(PollEntry* entries, nuint count, int milliseconds);

    struct PollEntry
    {
        public const short InputAvailable = 1;
        public int Descriptor;
        public short Events, ReturnedEvents;
    }

    /// <summary>An event of X11, in the layout of 64-bit systems.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct XEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(24)] public nint Display;
        [FieldOffset(40)] public nint ConfiguredWindow;
        [FieldOffset(84)] public uint Button;
    }

    /// <summary>Attributes of a window in X11, in the layout of 64-bit systems.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 112)]
    struct XSetWindowAttributes
    {
        [FieldOffset(8)] public nuint BackgroundPixel;
        [FieldOffset(32)] public int ContentGravity;
    }
}
