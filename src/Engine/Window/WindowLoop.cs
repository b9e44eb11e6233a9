namespace Trillium.Engine;

/// <summary>Plays a game in a window, frame after frame: as many as the screen can show while something happens, fewer at rest.</summary>
public sealed class WindowLoop(Game first, Window window)
{
    /// <summary>How long a frame stays where only air and small animals move, where nothing moves at all, and where the player is busy with
    /// another window.</summary>
    const double Calm = 1 / 30.0, Still = 1 / 8.0, Aside = 1 / 15.0;
    /// <summary>How often a minimised game checks whether it is wanted again.</summary>
    const double Minimised = 1 / 4.0;
    /// <summary>A player who did something is likely to go on.</summary>
    const double Awake = 1;
    /// <summary>A player who has done nothing for this long is thinking.</summary>
    const double Resting = 3;

    readonly FrameInput signals = new();
    readonly Painter painter = new();
    Game game = first;
    double sinceTouched;
    bool isAside;

    /// <summary>Tells, once each time, that the window is to come forward.</summary>
    public Func<bool>? IsCalled { get; set; }

    /// <summary>Until the window is closed.</summary>
    public void Run()
    {
        while (!window.CloseAsked) Beat();
        game.Close();
    }

    /// <summary>Plays the next frame if it is time for it, else waits for that time or for the player.</summary>
    public void Beat()
    {
        if (IsCalled?.Invoke() == true) window.ComeForward();
        // While nobody can see the game, it stands still.
        if (window.IsMinimised != isAside) game.Pause(isAside = window.IsMinimised);
        var isTouched = window.Poll(signals);
        if (isTouched) sinceTouched = 0;
        var isAwake = sinceTouched < Awake || !window.IsArtReady;
        var shortest = isTouched ? 0 : ShortestFrame(game, isAwake, window.IsFocused, window.IsStill);
        if (isAside || (shortest > 0 && sinceTouched > Resting)) Housekeeping.Tidy();
        var rest = isAside ? Minimised : shortest - window.FrameSeconds;
        if (rest > 0) window.Wait(rest);
        else Play(window.FrameSeconds);
    }

    /// <summary>One frame, of this many seconds.</summary>
    public void Step(double seconds)
    {
        window.Poll(signals);
        Play(seconds);
    }

    void Play(double seconds)
    {
        sinceTouched += seconds;
        window.Begin(painter);
        game.Step(seconds, signals, painter);
        game = game.Successor ?? game;
        window.Point(game.Hovered);
        window.End();
    }

    /// <summary>How long a frame stays at least; 0 where the next one comes as soon as the screen can show it.</summary>
    internal static double ShortestFrame(Game game, bool isAwake, bool isFocused, bool isStill) =>
        !isFocused ? Aside : isAwake || game.IsBusy ? 0 : isStill ? Still : Calm;
}
