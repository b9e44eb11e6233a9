using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Delays mouse events, so that no short click is lost. raylib checks the mouse button only once per frame, and would miss a press and
/// release in between. So each frame gets only one change of a button, where the system allows.</summary>
class EventQueue
{
    /// <summary>The longest pause between two checks for input, on systems where the queue cannot wait for events.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromSeconds(1 / 60.0);

    /// <summary>Call it when raylib has opened the window.</summary>
    public static unsafe EventQueue Open() =>
        OperatingSystem.IsWindows() ? new WindowsEventQueue((nint)Raylib.GetWindowHandle()) : X11EventQueue.TryOpen() ?? new EventQueue();

    /// <summary>Waits for input in the window, at most this long.</summary>
    public virtual void Wait(TimeSpan timeout) => Thread.Sleep(timeout < pollInterval ? timeout : pollInterval);

    /// <summary>Holds back the mouse events that raylib must not see before a later frame. Call it immediately before raylib reads the window's
    /// events.</summary>
    public virtual void DelayEvents()
    {
    }
}
