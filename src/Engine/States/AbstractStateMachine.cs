namespace Trillium.Engine;

/// <summary>A state machine for the states of an enum. Each state runs steps and defines the transitions to the next state.</summary>
public abstract class AbstractStateMachine<T> : Node where T : struct, Enum
{
    StateTransition<T>[] transitions = [];
    Routine? routine;

    public T CurrentState { get; private set; }

    /// <summary>Changes to a state, or restarts the current one. If the node is inactive, the steps start when the node is activated.</summary>
    public void Enter(T state)
    {
        CurrentState = state;
        if (!IsActive) return;
        routine?.Cancel();
        var stateCase = GetCase(state);
        transitions = stateCase.Transitions;
        routine = Run(RunSteps(stateCase));
    }

    /// <summary>Returns the steps and transitions of a state. Called each time the state starts.</summary>
    protected abstract StateCase<T> GetCase(T state);

    protected override void OnEnable() => Enter(CurrentState);

    protected override void OnFrame() => TryTransition(StateTransitionType.Independent);

    IEnumerator<Wait> RunSteps(StateCase<T> stateCase)
    {
        yield return Wait.For(stateCase.Steps);
        // The next state may start here, which cancels this routine.
        TryTransition(StateTransitionType.OnFinish);
    }

    void TryTransition(StateTransitionType type)
    {
        foreach (var transition in transitions)
        {
            if (transition.Type != type || transition.Evaluate() is not { } next) continue;
            Enter(next);
            return;
        }
    }
}
