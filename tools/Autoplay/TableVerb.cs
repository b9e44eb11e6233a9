using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Plays every layout and heaps of every size on the real table, with and without covered or linked pieces, and reports which are
/// won.</summary>
static class TableVerb
{
    const int Seeds = 10, RequiredWins = 7;

    /// <summary>Percentage of covered or linked pieces in the variants that have some.</summary>
    const float ObstaclePercent = 15;

    static readonly int[] heapSizes = [6, 12, 24, 36, 48];

    static readonly (string Name, ExtraObjectShare[] Extras)[] variants =
    [
        ("plain", []),
        ("covered", [new(ExtraObjectType.HiddenObject, ObstaclePercent)]),
        ("linked", [new(ExtraObjectType.LinkedObject, ObstaclePercent)]),
    ];

    public static int Run(string[] args)
    {
        var setups =
            from setup in ObjectGallery.Layouts
                .Concat(heapSizes.Select(triples => (Name: $"heap of {triples * 3}", Setup: new TableSetup { Triples = triples })))
            from variant in variants
            let name = $"{setup.Name}, {variant.Name}"
            where args.Length == 0 || args.Any(name.Contains)
            select (Name: name, Setup: setup.Setup with { Extras = variant.Extras });
        int won = 0, all = 0;
        foreach (var (name, setup) in setups)
        {
            var games = Enumerable.Range(1, Seeds).AsParallel().AsOrdered().Select(seed => new TableGame(setup, seed).Play()).ToList();
            var wins = games.Count(game => game.Outcome == "won");
            var others = games.Where(game => game.Outcome != "won").GroupBy(game => game.Outcome).Select(end => $"{end.Count()} {end.Key}");
            var (taps, seconds) = (games.Average(game => game.Taps), games.Average(game => game.Seconds));
            Console.WriteLine($"{name,-32} won {wins,2} of {Seeds}  taps {taps,3:0}  seconds {seconds,3:0}  {string.Join(", ", others)}");
            all++;
            if (wins >= RequiredWins) won++;
        }
        Console.WriteLine($"won {won} of {all}");
        return won == all ? 0 : 1;
    }
}
