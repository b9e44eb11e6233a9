namespace Trillium.Engine;

/// <summary>The steps of a state and its transitions, of which the first possible one is taken.</summary>
/// <param name="Steps">Cancelled when the state changes.</param>
public sealed record StateCase<T>(IEnumerator<Wait> Steps, params StateTransition<T>[] Transitions) where T : struct, Enum;
