namespace Trillium.Engine;

/// <summary>Owns routines, delayed calls and tweens. When it is cancelled, they end, and new ones end at once.</summary>
public sealed class Scope(string name)
{
    /// <summary>The running routines. May include some that have ended.</summary>
    readonly List<Routine> routines = [];

    public string Name { get; } = name;
    public bool IsOver { get; private set; }
    internal Game Game { get; init; } = Game.Current;

    /// <summary>Starts a routine and runs it up to its first wait.</summary>
    public Routine Run(IEnumerator<Wait> steps, string? description = null)
    {
        var routine = new Routine(Game, steps, description is null ? Name : $"{Name}: {description}");
        if (IsOver) routine.Cancel();
        else
        {
            routines.RemoveAll(static routine => !routine.IsRunning);
            routines.Add(routine);
            Game.Routines.Start(routine);
        }
        return routine;
    }

    /// <summary>Calls a method once after a delay in game time.</summary>
    public Tween After(float seconds, Action call) => Add(new CallTween(call).After(seconds));

    public Tween AfterReal(float seconds, Action call) => Add(new CallTween(call).After(seconds).InRealTime());

    /// <summary>Calls a method repeatedly, at this interval in real time.</summary>
    public Tween Every(float seconds, Action call) => Add(new CallTween(call, seconds).Forever().InRealTime());

    /// <summary>Calls <paramref name="setValue"/> in each frame with a number that changes from one value to another.</summary>
    public Tween Change(float from, float to, float seconds, Action<float> setValue) =>
        Add(new PropertyTween<Action<float>, float>(setValue, _ => from, (setValue, value) => setValue(value), to, seconds, Interpolation.Floats));

    public T Add<T>(T tween) where T : Tween
    {
        Game.Tweens.Start(tween, this);
        return tween;
    }

    /// <summary>Cancels the routines, but not the delayed calls and tweens.</summary>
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
