using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Delays mouse events, so that short clicks are not lost. raylib only checks the mouse button once per frame: a press and release in
/// between, as on a touchpad, would be missed. Where the system allows, each frame gets only one change of a button. Later mouse events wait for the
/// next frame.</summary>
class EventQueue
{
    /// <summary>Polling interval for systems on which it cannot wait for events.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromSeconds(1 / 60.0);

    /// <summary>Opens the event queue of the window, which must be open.</summary>
    public static unsafe EventQueue Open() =>
        OperatingSystem.IsWindows() ? new WindowsEventQueue((nint)Raylib.GetWindowHandle()) : X11EventQueue.TryOpen() ?? new EventQueue();

    /// <summary>Waits for input in the window, at most this long.</summary>
    public virtual void Wait(TimeSpan timeout) => Thread.Sleep(timeout < pollInterval ? timeout : pollInterval);

    /// <summary>Call it immediately before raylib reads the window's events.</summary>
    public virtual void DelayEvents()
    {
    }
}
