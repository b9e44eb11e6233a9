using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Simulates 3D games with various layouts, heaps and obstacles, and reports how many are won.</summary>
static class TableVerb
{
    const int GamesPerSetup = 10, RequiredWins = 7;

    /// <summary>Percentage of the pieces that have a paper cover or are linked, in the variants with such obstacles.</summary>
    const float ObstaclePercent = 15;

    static readonly int[] heapTripleCounts = [6, 12, 24, 36, 48];

    static readonly (string Name, ExtraObjectShare[] ObstacleShares)[] variants =
    [
        ("plain", []),
        ("covered", [new(ExtraObjectType.HiddenObject, ObstaclePercent)]),
        ("linked", [new(ExtraObjectType.LinkedObject, ObstaclePercent)]),
    ];

    public static int Run(string[] args)
    {
        var allSetups =
            from setup in ObjectGallery.LayoutSetups
                .Concat(heapTripleCounts.Select(triples => (Name: $"heap of {triples * 3}", Setup: new TableSetup { Triples = triples })))
            from variant in variants
            select (Name: $"{setup.Name}, {variant.Name}", Setup: setup.Setup with { ObstacleShares = variant.ObstacleShares });
        if (args.FirstOrDefault(word => !allSetups.Any(setup => setup.Name.Contains(word))) is { } unknown)
            throw new UsageException(
                $"There is no game \"{unknown}\", only {string.Join(", ", allSetups.Select(setup => setup.Name.Split(',')[0]).Distinct())}.");
        int passedSetupCount = 0, setupCount = 0;
        foreach (var (name, setup) in allSetups.Where(setup => args.Length == 0 || args.Any(setup.Name.Contains)))
        {
            var games = Enumerable.Range(1, GamesPerSetup).AsParallel().AsOrdered().Select(seed => new TableGame(setup, seed).Play()).ToList();
            var wonGameCount = games.Count(game => game.Outcome == "won");
            var losses = games.Where(game => game.Outcome != "won").GroupBy(game => game.Outcome).Select(group => $"{group.Count()} {group.Key}");
            var (taps, seconds) = (games.Average(game => game.TapCount), games.Average(game => game.Seconds));
            Console.WriteLine(
                $"{name,-32} won {wonGameCount,2} of {GamesPerSetup}  taps {taps,3:0}  seconds {seconds,3:0}  {string.Join(", ", losses)}");
            setupCount++;
            if (wonGameCount >= RequiredWins) passedSetupCount++;
        }
        Console.WriteLine($"won {passedSetupCount} of {setupCount}");
        return passedSetupCount == setupCount ? 0 : 1;
    }
}
