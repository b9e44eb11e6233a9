namespace Trillium.Tools;

/// <summary>What the game takes from the processor while nobody plays it.</summary>
static class RestBench
{
    const int Level = 30;
    /// <summary>Until all is drawn and compiled, and for how long it is measured.</summary>
    const double Settling = 6, Seconds = 5;

    public static IEnumerable<Measure> Run()
    {
        yield return Measure.AtMost("rest: % of a core at home", Child.Run("rest", "home")[0], 25);
        yield return Measure.AtMost("rest: % of a core in a level", Child.Run("rest", "level")[0], 25);
        yield return Measure.AtMost("rest: % of a core where nothing moves", Math.Round(Child.Run("rest", "still")[0]), 0);
    }

    /// <summary>Measures one screen.</summary>
    public static int Show(string[] words)
    {
        using var session = new Session(Level);
        switch (words[0])
        {
            case "home": session.GoHome(); break;
            case "level": session.EnterLevel(); break;
            default: session.StandStill(); break;
        }
        session.Play(Settling);
        var before = Environment.CpuUsage.TotalTime;
        session.Play(Seconds);
        return Child.Tell((Environment.CpuUsage.TotalTime - before).TotalSeconds / Seconds * 100);
    }
}
