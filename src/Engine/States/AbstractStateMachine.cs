namespace Trillium.Engine;

/// <summary>Keeps whatever it stands on in one of a few states. Each does something, and knows which one comes after it.</summary>
public abstract class AbstractStateMachine<T> : Node where T : struct, Enum
{
    StateTransition<T>[] transitions = [];
    Routine? doing;

    public T CurrentState { get; private set; }

    /// <summary>Goes over to a state, or begins the present one anew. Out of sight it waits with that until it is seen.</summary>
    public void Enter(T state)
    {
        CurrentState = state;
        if (!IsActive) return;
        doing?.Cancel();
        var next = CaseOf(state);
        transitions = next.Transitions;
        doing = Run(Do(next));
    }

    /// <summary>What the machine does in a state; asked each time it comes there.</summary>
    protected abstract StateCase<T> CaseOf(T state);

    protected override void OnEnable() => Enter(CurrentState);

    protected override void OnFrame() => Follow(StateTransitionType.Independent);

    IEnumerator<Wait> Do(StateCase<T> present)
    {
        yield return Wait.For(present.Steps);
        // What comes next may begin at once, and ends this.
        Follow(StateTransitionType.OnFinish);
    }

    void Follow(StateTransitionType type)
    {
        foreach (var transition in transitions)
        {
            if (transition.Type != type || transition.Evaluate() is not { } next) continue;
            Enter(next);
            return;
        }
    }
}
