using System.Numerics;

namespace Trillium.Engine;

/// <summary>Plays as a person would: taps what is there and lets time pass. For tests and simulated players.</summary>
/// <param name="step">How a frame is made; without a window unless told otherwise.</param>
public sealed class Hand(Game game, Action<double, FrameInput>? step = null)
{
    /// <summary>The length of the frames it steps in.</summary>
    public const float Frame = 1 / 60f;

    readonly FrameInput signals = new();
    readonly Action<double, FrameInput> step = step ?? ((seconds, signals) => game.Step(seconds, signals));

    /// <summary>Lets time pass, in frames of a sixtieth of a second, one at the least.</summary>
    public void Wait(float seconds = Frame)
    {
        for (var frames = Math.Max(1, (int)MathF.Round(seconds / Frame)); frames > 0; frames--) step(Frame, signals);
    }

    /// <summary>Lets time pass until the condition holds; tells whether it did within the given time.</summary>
    public bool WaitUntil(Func<bool> condition, float atMost = 10)
    {
        for (var passed = 0f; !condition(); passed += Frame)
        {
            if (passed >= atMost) return false;
            step(Frame, signals);
        }
        return true;
    }

    public void Tap(Visual visual) => Tap(visual.CanvasArea.Center);

    /// <summary>A press in one frame and the release in the next.</summary>
    public void Tap(Vector2 point)
    {
        Send(point, FingerPhase.Began);
        Send(point, FingerPhase.Ended);
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Send(from, FingerPhase.Began);
        for (var i = 1; i <= frames; i++) Send(Vector2.Lerp(from, to, i / (float)frames), FingerPhase.Held);
        Send(to, FingerPhase.Ended);
    }

    public void Press(Key key)
    {
        signals.Keys.Add(key);
        Send();
    }

    public void Type(string text)
    {
        signals.Typed = text;
        Send();
    }

    public void Send(Vector2 point, FingerPhase phase)
    {
        signals.Fingers.Add(new(0, point, phase));
        Send();
    }

    void Send()
    {
        step(Frame, signals);
        signals.Clear();
    }
}
