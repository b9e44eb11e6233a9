namespace Trillium.Engine;

/// <summary>Plays a game in a window, frame after frame.</summary>
public sealed class WindowLoop(Game game, Window window)
{
    readonly FrameInput signals = new();
    readonly Painter painter = new();
    bool isAside;

    /// <summary>Until the window is closed; then the game is told as when it is put aside, so that everything is saved.</summary>
    public void Run()
    {
        while (!window.CloseAsked) Step(window.FrameSeconds);
        game.Pause(true);
    }

    public void Step(double seconds)
    {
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
