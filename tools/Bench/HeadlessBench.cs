namespace Trillium.Tools;

/// <summary>How much faster than life the whole game runs without a window.</summary>
static class HeadlessBench
{
    /// <summary>The first levels include all that is done only once.</summary>
    const int FirstLevels = 50, Levels = 90;
    const int Lives = 3;

    public static IEnumerable<Measure> Run()
    {
        // The same life again and again: other programs weigh least on one of them.
        yield return Measure.AtLeast("headless: seconds of play in one of the processor", Enumerable.Range(0, Lives).Max(_ => Live()), 500);
    }

    static double Live()
    {
        using var player = new SimulatedPlayer();
        player.PlayTo(FirstLevels);
        var (played, worked) = (player.Seconds, ProcessorTime.OfThread);
        player.PlayTo(Levels);
        return (player.Seconds - played) / (ProcessorTime.OfThread - worked).TotalSeconds;
    }
}
