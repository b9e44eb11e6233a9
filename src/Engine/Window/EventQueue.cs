using Raylib_cs;

namespace Trillium.Engine;

/// <summary>What was done in the window and waits to be read. raylib only looks once a frame whether the mouse button is down, so a click as
/// short as a tap on a touchpad would be lost. Where the system allows it, one change of a button is let through a frame; what the mouse did
/// after it waits for the next.</summary>
class EventQueue
{
    /// <summary>Where one cannot wait for events, they are looked for this often.</summary>
    static readonly TimeSpan glance = TimeSpan.FromSeconds(1 / 60.0);

    /// <summary>That of the window, which must be open.</summary>
    public static unsafe EventQueue Open() =>
        OperatingSystem.IsWindows() ? new WindowsEventQueue((nint)Raylib.GetWindowHandle()) : X11EventQueue.TryOpen() ?? new EventQueue();

    /// <summary>Sleeps until something is done in the window, or for this long.</summary>
    public virtual void Wait(TimeSpan atMost) => Thread.Sleep(atMost < glance ? atMost : glance);

    /// <summary>To be called right before the window's events are read.</summary>
    public virtual void KeepBack()
    {
    }
}
