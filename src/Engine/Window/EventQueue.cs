using Raylib_cs;

namespace Trillium.Engine;

/// <summary>On Linux and Windows, delays mouse events, so that each frame gets at most one press or release of the left button. raylib would miss a
/// click that is shorter than a frame.</summary>
class EventQueue
{
    /// <summary>The longest pause between two checks for input, on systems where the queue cannot wait for events.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromSeconds(1 / 60.0);

    /// <summary>Call it when raylib has opened the window.</summary>
    public static unsafe EventQueue Open() =>
        OperatingSystem.IsWindows() ? new WindowsEventQueue((nint)Raylib.GetWindowHandle()) : X11EventQueue.TryOpen() ?? new EventQueue();

    /// <summary>Waits for input in the window, at most this long.</summary>
    public virtual void Wait(TimeSpan timeout) => Thread.Sleep(timeout < pollInterval ? timeout : pollInterval);

    /// <summary>Lets derived classes hold back mouse events for later frames. Call it immediately before raylib reads the window's events.</summary>
    public virtual void DelayEvents()
    {
    }

    /// <summary>On Linux, sets the colour that a growing window shows beside the last frame until the next one.</summary>
    public virtual void SetBackground(Color color)
    {
    }

    /// <summary>Returns the size of the window in pixels.</summary>
    public virtual (int Width, int Height) GetWindowSize() => (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>Shows a frame of this size. On Linux, also fills the rest of the window with its background: it may have grown meanwhile.</summary>
    /// <param name="hasMargin">Whether the frame has a black margin if the window has grown, as without a graphics card.</param>
    public virtual void ShowFrame(int width, int height, bool hasMargin) => Raylib.SwapScreenBuffer();
}
