using System.Numerics;

namespace Trillium.Engine;

/// <summary>Simulates a player's input and runs the frames for it.</summary>
/// <param name="runFrame">Runs a frame. By default steps the game without a window.</param>
public sealed class InputSimulator(Game game, Action<double, FrameInput>? runFrame = null)
{
    public const float FrameSeconds = 1 / 60f;

    readonly FrameInput input = new();
    readonly Action<double, FrameInput> runFrame = runFrame ?? ((seconds, input) => game.Step(seconds, input));

    /// <summary>Runs frames for this many seconds, at least one frame.</summary>
    public void Wait(float seconds = FrameSeconds)
    {
        for (var frames = Math.Max(1, (int)MathF.Round(seconds / FrameSeconds)); frames > 0; frames--) runFrame(FrameSeconds, input);
    }

    /// <summary>Runs frames until the condition is true. Returns false if that takes longer than <paramref name="timeoutSeconds"/> seconds.</summary>
    public bool WaitUntil(Func<bool> condition, float timeoutSeconds = 10)
    {
        for (var waitedSeconds = 0f; !condition(); waitedSeconds += FrameSeconds)
        {
            if (waitedSeconds >= timeoutSeconds) return false;
            runFrame(FrameSeconds, input);
        }
        return true;
    }

    public void Tap(Visual visual) => Tap(visual.CanvasArea.Center);

    /// <summary>Presses in one frame and releases in the next.</summary>
    public void Tap(Vector2 point)
    {
        Send(point, FingerPhase.Began);
        Send(point, FingerPhase.Ended);
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Send(from, FingerPhase.Began);
        MoveAndRelease(from, to, frames);
    }

    /// <summary>Continues a drag that has begun.</summary>
    public void MoveAndRelease(Vector2 from, Vector2 to, int frames = 10)
    {
        for (var i = 1; i <= frames; i++) Send(Vector2.Lerp(from, to, i / (float)frames), FingerPhase.Held);
        Send(to, FingerPhase.Ended);
    }

    /// <summary>Turns the mouse wheel by this number of notches.</summary>
    public void Scroll(Vector2 point, float notches)
    {
        input.Wheel = new(0, notches);
        Send(point, FingerPhase.Hovering);
    }

    public void Press(Key key)
    {
        input.Keys.Add(key);
        Send();
    }

    public void Type(string text)
    {
        input.TypedText = text;
        Send();
    }

    public void Send(Vector2 point, FingerPhase phase)
    {
        input.Fingers.Add(new(0, point, phase));
        Send();
    }

    void Send()
    {
        runFrame(FrameSeconds, input);
        input.Clear();
    }
}
