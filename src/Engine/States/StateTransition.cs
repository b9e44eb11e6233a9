namespace Trillium.Engine;

/// <summary>A transition to another state.</summary>
/// <param name="Evaluate">Returns the next state, or null if the transition is not possible.</param>
public sealed record StateTransition<T>(StateTransitionType Type, Func<T?> Evaluate) where T : struct, Enum
{
    /// <summary>A transition to this state when the steps are done.</summary>
    public static implicit operator StateTransition<T>(T next) => new(StateTransitionType.OnFinish, () => next);
}
