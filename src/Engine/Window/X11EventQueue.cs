using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Returns delayed events to X11's own queue.</summary>
sealed unsafe class X11EventQueue : EventQueue
{
    const int ButtonPress = 4, ButtonRelease = 5, MotionNotify = 6;
    /// <summary>Higher numbers are the mouse wheel.</summary>
    const uint LastButton = 3;

    readonly nint display;
    readonly Stack<XEvent> delayed = new();

    X11EventQueue(nint display) => this.display = display;

    public static X11EventQueue? TryOpen() => OperatingSystem.IsLinux() && glXGetCurrentDisplay() is not 0 and var display ? new(display) : null;

    public override void Wait(TimeSpan timeout)
    {
        if (delayed.Count > 0 || XPending(display) > 0) return;
        var connection = new PollEntry { Descriptor = XConnectionNumber(display), Events = PollEntry.HasInput };
        // The release of a short click follows immediately after the press. Both must have arrived before events are delayed.
        if (poll(&connection, 1, (int)Math.Ceiling(timeout.TotalMilliseconds)) > 0) Thread.Sleep(1);
    }

    public override void DelayEvents()
    {
        while (delayed.TryPop(out var earlier)) XPutBackEvent(display, &earlier);
        while (TryTakeDelayed(out var later)) delayed.Push(later);
    }

    /// <summary>Removes the first event to be delayed from the queue. X11 checks the events in order.</summary>
    bool TryTakeDelayed(out XEvent later)
    {
        var hasChanged = false;
        fixed (XEvent* found = &later) return XCheckIfEvent(display, found, &MustDelay, &hasChanged) != 0;
    }

    [UnmanagedCallersOnly]
    static int MustDelay(nint display, XEvent* next, bool* hasChanged)
    {
        var isChange = next->Type is ButtonPress or ButtonRelease && next->Button <= LastButton;
        if (*hasChanged) return isChange || next->Type == MotionNotify ? 1 : 0;
        *hasChanged = isChange;
        return 0;
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetCurrentDisplay();

    [DllImport("libX11.so.6")]
    static extern int XCheckIfEvent(nint display, XEvent* found, delegate* unmanaged<nint, XEvent*, bool*, int> predicate, bool* state);

    [DllImport("libX11.so.6")]
    static extern int XPutBackEvent(nint display, XEvent* putBack);

    [DllImport("libX11.so.6")]
    static extern int XPending(nint display);

    [DllImport("libX11.so.6")]
    static extern int XConnectionNumber(nint display);

    [DllImport("libc")]
    static extern int poll(PollEntry* entries, nuint count, int milliseconds);

    struct PollEntry
    {
        public const short HasInput = 1;
        public int Descriptor;
        public short Events, Happened;
    }

    /// <summary>The 64-bit layout of X11.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct XEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(84)] public uint Button;
    }
}
