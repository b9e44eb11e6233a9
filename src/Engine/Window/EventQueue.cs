using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>What was done in the window and waits to be read. raylib only looks once a frame whether the mouse button is down, so a click as
/// short as a tap on a touchpad would be lost. Under X11 this lets through one change of a button a frame; what the mouse did after it waits
/// for the next.</summary>
sealed unsafe class EventQueue
{
    /// <summary>Where one cannot wait for events, they are looked for this often.</summary>
    static readonly TimeSpan glance = TimeSpan.FromSeconds(1 / 60.0);
    const int ButtonPress = 4, ButtonRelease = 5, MotionNotify = 6;
    /// <summary>Higher ones are the turns of the wheel.</summary>
    const uint LastButton = 3;

    readonly nint display = OperatingSystem.IsLinux() ? glXGetCurrentDisplay() : 0;
    readonly Stack<XEvent> waiting = new();

    /// <summary>Sleeps until something is done in the window, or for this long.</summary>
    public void Wait(TimeSpan atMost)
    {
        if (display == 0) Thread.Sleep(atMost < glance ? atMost : glance);
        if (display == 0 || waiting.Count > 0 || XPending(display) > 0) return;
        var connection = new PollEntry { Descriptor = XConnectionNumber(display), Events = PollEntry.HasInput };
        // The release of a short click comes right behind its press. Both must be there when the events are sorted.
        if (poll(&connection, 1, (int)Math.Ceiling(atMost.TotalMilliseconds)) > 0) Thread.Sleep(1);
    }

    /// <summary>To be called right before the window's events are read.</summary>
    public void KeepBack()
    {
        if (display == 0) return;
        while (waiting.TryPop(out var earlier)) XPutBackEvent(display, &earlier);
        while (TakeLater(out var later)) waiting.Push(later);
    }

    /// <summary>Takes the first event that must wait out of the queue; X11 asks about each from the start.</summary>
    bool TakeLater(out XEvent later)
    {
        var hasChanged = false;
        fixed (XEvent* found = &later) return XCheckIfEvent(display, found, &MustWait, &hasChanged) != 0;
    }

    [UnmanagedCallersOnly]
    static int MustWait(nint display, XEvent* next, bool* hasChanged)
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

    /// <summary>As X11 lays it out for 64 bits.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct XEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(84)] public uint Button;
    }
}
