namespace Trillium.Tools;

/// <summary>Measures how much faster than real time the complete game runs without a window.</summary>
static class HeadlessBench
{
    /// <summary>The first levels are not measured, because they include one-time work.</summary>
    const int FirstLevels = 50, Levels = 90;
    const int Rounds = 3;

    public static IEnumerable<Measure> Run()
    {
        // Take the best of several identical rounds, because other processes interfere.
        yield return Measure.AtLeast("headless: seconds of play per second of CPU time", Enumerable.Range(0, Rounds).Max(_ => MeasureRound()), 500);
    }

    static double MeasureRound()
    {
        using var player = new SimulatedPlayer();
        player.PlayTo(FirstLevels);
        var (secondsBefore, cpuTimeBefore) = (player.Seconds, ProcessorTime.OfThread);
        player.PlayTo(Levels);
        return (player.Seconds - secondsBefore) / (ProcessorTime.OfThread - cpuTimeBefore).TotalSeconds;
    }
}
