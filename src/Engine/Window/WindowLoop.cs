namespace Trillium.Engine;

/// <summary>Plays a game in a window, frame after frame.</summary>
public sealed class WindowLoop(Game game, Window window)
{
    readonly FrameInput signals = new();
    readonly Painter painter = new();
    bool isAside;

    /// <summary>Tells, once each time, that the window is to come forward.</summary>
    public Func<bool>? IsCalled { get; set; }

    /// <summary>Until the window is closed; then the game is told as when it is put aside, so that everything is saved.</summary>
    public void Run()
    {
        while (!window.CloseAsked) Step(window.FrameSeconds);
        game.Pause(true);
    }

    public void Step(double seconds)
    {
        if (IsCalled?.Invoke() == true) window.ComeForward();
        if (window.IsMinimised != isAside)
        {
            isAside = !isAside;
            game.Pause(isAside);
        }
        window.Poll(signals);
        window.Begin(painter);
        game.Step(seconds, signals, painter);
        window.Point(game.Hovered);
        window.End();
    }
}
