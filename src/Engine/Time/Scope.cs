namespace Trillium.Engine;

/// <summary>Owns routines, delayed calls and tweens. Cancelling it ends them all, and whatever is started in it later ends at once.</summary>
public sealed class Scope(string name)
{
    /// <summary>Those under way, and perhaps some that are over.</summary>
    readonly List<Routine> routines = [];

    public string Name { get; } = name;
    public bool IsOver { get; private set; }
    internal Game Game { get; init; } = Game.Current;

    /// <summary>Takes the steps at once up to their first wait, the rest as the waits allow.</summary>
    public Routine Run(IEnumerator<Wait> steps, string? what = null)
    {
        var routine = new Routine(Game, steps, what is null ? Name : $"{Name}: {what}");
        if (IsOver) routine.Cancel();
        else
        {
            routines.RemoveAll(static routine => !routine.IsRunning);
            routines.Add(routine);
            Game.Routines.Start(routine);
        }
        return routine;
    }

    /// <summary>Calls after this many seconds of game time; 0 means in the coming tween step.</summary>
    public Tween After(float seconds, Action call) => Add(new Call(call).After(seconds));

    public Tween AfterReal(float seconds, Action call) => Add(new Call(call).After(seconds).InRealTime());

    /// <summary>Calls each time this many seconds of real time have passed, until it is killed.</summary>
    public Tween Every(float seconds, Action call) => Add(new Call(call, seconds).Forever().InRealTime());

    /// <summary>Hands a number on its way from one value to another to <paramref name="step"/>, once a frame.</summary>
    public Tween Change(float from, float to, float seconds, Action<float> step) =>
        Add(new Change<Action<float>, float>(step, _ => from, (step, value) => step(value), to, seconds, Mix.Floats));

    public T Add<T>(T tween) where T : Tween
    {
        Game.Tweens.Start(tween, this);
        return tween;
    }

    /// <summary>Ends the routines alone: what happens to a node that is switched off.</summary>
    public void CancelRoutines()
    {
        foreach (var routine in routines.ToArray().Reverse()) routine.Cancel();
    }

    public void Cancel()
    {
        if (IsOver) return;
        IsOver = true;
        CancelRoutines();
    }
}
