namespace Trillium.Tools;

/// <summary>Runs benchmarks, and fails if one misses its goal.</summary>
static class BenchVerb
{
    static readonly Dictionary<string, Func<IEnumerable<Metric>>> benches = new()
    {
        ["rest"] = RestBench.Run,
        ["memory"] = MemoryBench.Run,
        ["idle"] = IdleBench.Run,
        ["pixels"] = () => PixelTour.Run().Concat(PixelBench.Run()),
        [PixelPart] = PixelBench.Run,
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

    /// <summary>Name of the benchmark that runs only <see cref="PixelBench"/>. The benchmark "pixels" includes it.</summary>
    const string PixelPart = "parts";

    public static int Run(string[] names)
    {
        if (names.Length == 0) names = [.. benches.Keys.Where(name => name != PixelPart)];
        if (names.FirstOrDefault(name => !benches.ContainsKey(name)) is { } unknown)
        {
            Console.WriteLine($"there is no bench \"{unknown}\", only {string.Join(", ", benches.Keys)}");
            return 1;
        }
        var failures = 0;
        foreach (var metric in names.SelectMany(name => benches[name]()))
        {
            Console.WriteLine($"{(metric.IsGoalReached ? "  " : "! ")}{metric.Name,-44} {metric.Value,-40} goal: {metric.Goal}");
            if (!metric.IsGoalReached) failures++;
        }
        return failures == 0 ? 0 : 1;
    }
}
