namespace Trillium.Engine;

/// <summary>What a routine yields to say when it wants to go on. A plain value: it holds no progress and may be shared.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, FrameEnd, Game, Real, Until, Nested }

    internal readonly Kind When;
    internal readonly float Length;
    internal readonly object? Thing;

    Wait(Kind kind, float length = 0, object? thing = null)
    {
        When = kind;
        Length = length;
        Thing = thing;
    }

    public static Wait Frame => default;
    /// <summary>Until this frame's layout is done, just before drawing.</summary>
    public static Wait FrameEnd => new(Kind.FrameEnd);
    public static Wait Seconds(float seconds) => new(Kind.Game, seconds);
    public static Wait RealSeconds(float seconds) => new(Kind.Real, seconds);
    /// <summary>Until the condition holds; it is asked at once, and again in each frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0, condition);
    /// <summary>Until these steps are done. They belong to the waiting routine and are cancelled with it.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Nested, 0, steps);

    public static implicit operator Wait(Routine routine) => Until(() => !routine.IsRunning);
    public static implicit operator Wait(Tween tween) => Until(() => !tween.IsActive);
}
