namespace Trillium.Engine;

/// <summary>The routines under way, in the order of their start.</summary>
sealed class Routines
{
    readonly List<Routine> running = [];

    public void Start(Routine routine)
    {
        running.Add(routine);
        routine.Step();
    }

    public void Step(bool frameEnd)
    {
        // Routines started meanwhile have taken their first step already; those after the count wait for the next frame.
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (running[i].IsRunning && running[i].IsDue(frameEnd)) running[i].Step();
        if (frameEnd) running.RemoveAll(routine => !routine.IsRunning);
    }
}
