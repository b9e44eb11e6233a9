namespace Trillium.Engine;

/// <summary>A routine yields this value to wait.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, FrameEnd, Game, Real, Until, Nested }

    internal readonly Kind Type;
    internal readonly float Duration;
    internal readonly object? ConditionOrSteps;

    Wait(Kind kind, float duration = 0, object? conditionOrSteps = null)
    {
        Type = kind;
        Duration = duration;
        ConditionOrSteps = conditionOrSteps;
    }

    /// <summary>Waits until the next frame.</summary>
    public static Wait Frame => default;
    /// <summary>Waits until the layout is done, just before a frame is drawn.</summary>
    public static Wait FrameEnd => new(Kind.FrameEnd);
    public static Wait Seconds(float seconds) => new(Kind.Game, seconds);
    public static Wait RealSeconds(float seconds) => new(Kind.Real, seconds);
    /// <summary>Waits until the condition is true. It is checked at once and then in each frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0, condition);
    /// <summary>Waits until these steps are done. They are cancelled with the waiting routine.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Nested, 0, steps);

    public static implicit operator Wait(Routine routine) => Until(() => !routine.IsRunning);
    public static implicit operator Wait(Tween tween) => Until(() => !tween.IsActive);
}
