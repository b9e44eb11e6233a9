namespace Trillium.Tools;

/// <summary>Runs benchmarks, and fails if one misses its goal.</summary>
static class BenchVerb
{
    static readonly Dictionary<string, Func<IEnumerable<Measure>>> benches = new()
    {
        ["rest"] = RestBench.Run,
        ["memory"] = MemoryBench.Run,
        ["idle"] = IdleBench.Run,
        ["pixels"] = () => PixelTour.Run().Concat(PixelBench.Run()),
        [Parts] = PixelBench.Run,
        ["play"] = PlayBench.Run,
        ["start"] = StartBench.Run,
        ["headless"] = HeadlessBench.Run,
        ["list"] = ListBench.Run,
        ["tiles"] = TileBench.Run,
        ["table"] = TableBench.Run,
        ["sound"] = SoundBench.Run,
        ["notes"] = EventLogBench.Run,
        ["cloud"] = CloudBench.Run,
        ["account"] = AccountBench.Run,
    };

    /// <summary>The part of "pixels" that does not depend on the speed of the machine, for ./check.</summary>
    const string Parts = "parts";

    public static int Run(string[] names)
    {
        if (names.Length == 0) names = [.. benches.Keys.Where(name => name != Parts)];
        if (names.FirstOrDefault(name => !benches.ContainsKey(name)) is { } unknown)
        {
            Console.WriteLine($"there is no bench \"{unknown}\", only {string.Join(", ", benches.Keys)}");
            return 1;
        }
        var failures = 0;
        foreach (var measure in names.SelectMany(name => benches[name]()))
        {
            Console.WriteLine($"{(measure.IsGoalReached ? "  " : "! ")}{measure.Name,-44} {measure.Value,-40} goal: {measure.Goal}");
            if (!measure.IsGoalReached) failures++;
        }
        return failures == 0 ? 0 : 1;
    }
}
