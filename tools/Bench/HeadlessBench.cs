using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>How much faster than life the whole game runs without a window.</summary>
static class HeadlessBench
{
    /// <summary>The first levels include the compiler's work.</summary>
    const int FirstLevels = 50, Levels = 90;

    public static IEnumerable<Measure> Run()
    {
        Log.Lowest = LogLevel.Error;
        using var player = new SimulatedPlayer();
        player.PlayTo(FirstLevels);
        var (played, worked) = (player.Seconds, ProcessorTime.OfThread);
        player.PlayTo(Levels);
        yield return Measure.AtLeast("headless: seconds of play in one of the processor",
            (player.Seconds - played) / (ProcessorTime.OfThread - worked).TotalSeconds, 500);
    }
}
