namespace Trillium.Engine;

/// <summary>Steps that a method lays out with <c>yield return</c>, taken as their waits allow.</summary>
public sealed class Routine
{
    readonly Game game;
    readonly Stack<IEnumerator<Wait>> steps = new(1);
    Wait wait;
    double due;
    long frame;
    bool stepping;

    internal Routine(Game game, IEnumerator<Wait> first, string name)
    {
        this.game = game;
        Name = name;
        steps.Push(first);
    }

    public string Name { get; }
    public bool IsRunning { get; private set; } = true;

    /// <summary>Ends it where it stands; its <c>finally</c> blocks run.</summary>
    public void Cancel()
    {
        if (!IsRunning) return;
        IsRunning = false;
        // A routine that cancels itself is unwound when its step returns: an enumerator cannot be disposed from within.
        if (!stepping) Unwind();
    }

    internal bool IsDue(bool frameEnd) => wait.When switch
    {
        Wait.Kind.FrameEnd => frameEnd,
        _ when frameEnd || frame == game.Clock.Frame => false,
        Wait.Kind.Game => game.Clock.Game >= due,
        Wait.Kind.Real => game.Clock.Real >= due,
        Wait.Kind.Until => Holds(),
        _ => true,
    };

    /// <summary>Goes on to the next wait that does not hold yet.</summary>
    internal void Step()
    {
        stepping = true;
        try
        {
            while (IsRunning && steps.Count > 0)
            {
                if (!steps.Peek().MoveNext())
                {
                    steps.Pop().Dispose();
                    continue;
                }
                Begin(steps.Peek().Current);
                if (wait.When == Wait.Kind.Nested) steps.Push((IEnumerator<Wait>)wait.Thing!);
                else if (wait.When != Wait.Kind.Until || !Holds()) return;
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
            stepping = false;
            if (!IsRunning) Unwind();
        }
    }

    void Begin(Wait next)
    {
        wait = next;
        frame = game.Clock.Frame;
        due = next.Length + (next.When == Wait.Kind.Real ? game.Clock.Real : game.Clock.Game);
    }

    bool Holds()
    {
        try
        {
            return ((Func<bool>)wait.Thing!)();
        }
        catch (Exception error)
        {
            Log.Error($"{Name} ended: {error}");
            Cancel();
            return false;
        }
    }

    void Unwind()
    {
        while (steps.TryPop(out var step))
        {
            try
            {
                step.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"{Name} did not clean up: {error}");
            }
        }
    }
}
