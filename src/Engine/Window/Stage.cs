namespace Trillium.Engine;

/// <summary>Shows a player in a window, frame after frame.</summary>
public sealed class Stage(Player player, Window window)
{
    readonly Signals signals = new();
    readonly Painter painter = new();
    bool isAside;

    /// <summary>Until the window is closed; then the player is told as when it is put aside, so that everything is saved.</summary>
    public void Run()
    {
        while (!window.CloseAsked) Step(window.FrameSeconds);
        player.Pause(true);
    }

    public void Step(double seconds)
    {
        if (window.IsMinimised != isAside)
        {
            isAside = !isAside;
            player.Pause(isAside);
        }
        window.Poll(signals);
        window.Begin(painter);
        player.Step(seconds, signals, painter);
        window.Point(player.Hovered);
        window.End();
    }
}
