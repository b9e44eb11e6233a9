namespace Trillium.Engine;

/// <summary>Runs a game in a window (game loop): at the full frame rate while something happens, and slower at rest.</summary>
public sealed class WindowLoop(Game firstGame, Window window)
{
    /// <summary>Seconds per frame while only permanent animations run, while nothing moves, and while another window has the focus.</summary>
    const double CalmFrameSeconds = 1 / 30.0, StillFrameSeconds = 1 / 8.0, UnfocusedFrameSeconds = 1 / 15.0;
    /// <summary>Seconds between two checks whether a minimized game was restored.</summary>
    const double MinimizedPollSeconds = 1 / 4.0;
    /// <summary>Uses the full frame rate for this many seconds after input, because more is likely to follow.</summary>
    const double ActiveSeconds = 1;
    /// <summary>Seconds without input after which memory can be cleaned up.</summary>
    const double IdleSeconds = 3;

    readonly FrameInput input = new();
    readonly Painter painter = new();
    Game game = firstGame;
    double secondsSinceInput;
    bool isMinimized;

    /// <summary>Returns whether the window was requested to come to the front since the last call.</summary>
    public Func<bool>? TakeActivationRequest { get; set; }

    /// <summary>Runs until the window is closed.</summary>
    public void Run()
    {
        while (!window.IsCloseRequested) RunFrameIfDue();
        game.Close();
    }

    /// <summary>Runs the next frame if it is due. Otherwise waits for input, at most until then.</summary>
    public void RunFrameIfDue()
    {
        if (TakeActivationRequest?.Invoke() == true) window.BringToFront();
        if (window.IsMinimized != isMinimized) game.RaisePaused(isMinimized = window.IsMinimized);
        var hasInput = window.ReadInput(input);
        if (hasInput) secondsSinceInput = 0;
        var isActive = secondsSinceInput < ActiveSeconds || !window.IsArtReady;
        var minSeconds = hasInput ? 0 : GetMinFrameSeconds(game, isActive, window.IsFocused, window.IsStill);
        if (isMinimized || (minSeconds > 0 && secondsSinceInput > IdleSeconds)) MemoryCleanup.RunIfDue();
        var remaining = isMinimized ? MinimizedPollSeconds : minSeconds - window.SecondsSinceFrameStart;
        if (remaining > 0) window.Wait(remaining);
        else RunFrame(window.SecondsSinceFrameStart);
    }

    /// <summary>Runs one frame of this many seconds.</summary>
    public void Step(double seconds)
    {
        window.ReadInput(input);
        RunFrame(seconds);
    }

    void RunFrame(double seconds)
    {
        secondsSinceInput += seconds;
        window.Begin(painter);
        game.Step(seconds, input, painter);
        game = game.Successor ?? game;
        window.SetCursor(game.Hovered);
        window.End();
    }

    /// <summary>Returns the minimum seconds per frame. 0 for the full frame rate.</summary>
    internal static double GetMinFrameSeconds(Game game, bool isActive, bool isFocused, bool isStill) =>
        !isFocused ? UnfocusedFrameSeconds : isActive || game.IsBusy ? 0 : isStill ? StillFrameSeconds : CalmFrameSeconds;
}
