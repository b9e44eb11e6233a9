namespace Trillium.Engine;

/// <summary>What a state does, and where it leads. Of several ways the first that is open is taken; without any it stays.</summary>
/// <param name="Steps">Ended when the state is left.</param>
public sealed record StateCase<T>(IEnumerator<Wait> Steps, params StateTransition<T>[] Transitions) where T : struct, Enum;
