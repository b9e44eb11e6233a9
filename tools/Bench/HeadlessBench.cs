namespace Trillium.Tools;

/// <summary>Measures how much faster than real time the complete game runs without a window.</summary>
static class HeadlessBench
{
    /// <summary>The first levels are not measured, because they include one-time work.</summary>
    const int WarmUpLevels = 50, LastLevel = 90;
    const int Rounds = 3;

    public static IEnumerable<Metric> Run()
    {
        // Take the best of several identical rounds, because other processes interfere.
        yield return Metric.AtLeast("headless: seconds of play per second of CPU time", Enumerable.Range(0, Rounds).Max(_ => MeasureSpeed()), 500);
    }

    static double MeasureSpeed()
    {
        using var player = new SimulatedPlayer();
        player.PlayTo(WarmUpLevels);
        var (secondsBefore, cpuTimeBefore) = (player.Seconds, ProcessorTime.OfThread);
        player.PlayTo(LastLevel);
        return (player.Seconds - secondsBefore) / (ProcessorTime.OfThread - cpuTimeBefore).TotalSeconds;
    }
}
