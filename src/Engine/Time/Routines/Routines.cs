namespace Trillium.Engine;

/// <summary>The running routines, in the order in which they were started.</summary>
sealed class Routines
{
    readonly List<Routine> running = [];

    public void Start(Routine routine)
    {
        running.Add(routine);
        routine.Step();
    }

    public void Step(bool isFrameEnd)
    {
        // Leave out routines that start during this loop: they have already run up to their first wait.
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (running[i].IsRunning && running[i].IsDue(isFrameEnd)) running[i].Step();
        if (isFrameEnd) running.RemoveAll(routine => !routine.IsRunning);
    }
}
