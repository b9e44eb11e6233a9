namespace Trillium.Engine;

/// <summary>A coroutine: a method that waits with <c>yield return</c> and continues in a later frame.</summary>
public sealed class Routine
{
    readonly Game game;
    /// <summary>The routine's steps. On top of them, the nested steps that it waits for.</summary>
    readonly Stack<IEnumerator<Wait>> steps = new(1);
    Wait wait;
    double waitEnd;
    long waitStartFrame;
    bool isStepping;

    internal Routine(Game game, IEnumerator<Wait> routineSteps, string name)
    {
        this.game = game;
        Name = name;
        steps.Push(routineSteps);
    }

    public string Name { get; }
    public bool IsRunning { get; private set; } = true;

    /// <summary>Ends the routine where it waits, or at its next wait if it is running. Its <c>finally</c> blocks run.</summary>
    public void Cancel()
    {
        if (!IsRunning) return;
        IsRunning = false;
        // Enumerators cannot be disposed while they run: Step disposes them later.
        if (!isStepping) DisposeSteps();
    }

    internal bool IsDue(bool isFrameEnd) => wait.Type switch
    {
        Wait.Kind.FrameEnd => isFrameEnd,
        _ when isFrameEnd || waitStartFrame == game.Clock.Frame => false,
        Wait.Kind.Game => game.Clock.Game >= waitEnd,
        Wait.Kind.Real => game.Clock.Real >= waitEnd,
        Wait.Kind.Until => IsConditionMet(),
        _ => true,
    };

    /// <summary>Runs the routine until it has to wait or ends.</summary>
    internal void Step()
    {
        isStepping = true;
        try
        {
            while (IsRunning && steps.Count > 0)
            {
                if (!steps.Peek().MoveNext())
                {
                    steps.Pop().Dispose();
                    continue;
                }
                BeginWait(steps.Peek().Current);
                if (wait.Type == Wait.Kind.Nested) steps.Push((IEnumerator<Wait>)wait.ConditionOrSteps!);
                else if (wait.Type != Wait.Kind.Until || !IsConditionMet()) return;
            }
            IsRunning = false;
        }
        catch (Exception error)
        {
            Log.Error($"{Name} ended: {error}");
            IsRunning = false;
        }
        finally
        {
            isStepping = false;
            if (!IsRunning) DisposeSteps();
        }
    }

    void BeginWait(Wait next)
    {
        wait = next;
        waitStartFrame = game.Clock.Frame;
        waitEnd = next.Duration + (next.Type == Wait.Kind.Real ? game.Clock.Real : game.Clock.Game);
    }

    /// <summary>Checks the condition of the current wait. If it throws an exception, the routine ends.</summary>
    bool IsConditionMet()
    {
        try
        {
            return ((Func<bool>)wait.ConditionOrSteps!)();
        }
        catch (Exception error)
        {
            Log.Error($"{Name} ended: {error}");
            Cancel();
            return false;
        }
    }

    void DisposeSteps()
    {
        while (steps.TryPop(out var enumerator))
        {
            try
            {
                enumerator.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"{Name} did not clean up: {error}");
            }
        }
    }
}
