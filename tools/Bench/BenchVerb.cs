namespace Trillium.Tools;

/// <summary>Measures what must stay fast and sound, and fails when a goal is missed.</summary>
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
        ["notes"] = NotesBench.Run,
        ["cloud"] = CloudBench.Run,
        ["account"] = AccountBench.Run,
    };

    /// <summary>The half of "pixels" that hangs on no machine's speed, for the check.</summary>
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
            Console.WriteLine($"{(measure.Holds ? "  " : "! ")}{measure.Name,-44} {measure.Figure,-40} goal: {measure.Goal}");
            if (!measure.Holds) failures++;
        }
        return failures == 0 ? 0 : 1;
    }
}
