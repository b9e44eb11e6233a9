namespace Trillium.Engine;

/// <summary>A way out of a state.</summary>
/// <param name="Evaluate">Names the next state; null while the way is closed.</param>
public sealed record StateTransition<T>(StateTransitionType Type, Func<T?> Evaluate) where T : struct, Enum
{
    /// <summary>Once all is done, the next state always comes.</summary>
    public static implicit operator StateTransition<T>(T next) => new(StateTransitionType.OnFinish, () => next);
}
