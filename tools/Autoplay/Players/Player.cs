namespace Trillium.Tools;

/// <summary>Somebody who plays a level from its deal to its end, without boosters and without knowing what is hidden.</summary>
abstract class Player(SimulatedGame game)
{
    /// <summary>So many free tiles are taken in at a glance.</summary>
    const int Seen = 12;

    readonly List<int> seen = [];

    public static Player Hasty(SimulatedGame game, Random random) => new HastyPlayer(game, random);

    /// <summary>A casual player who opens hidden tiles as soon as possible.</summary>
    public static Player Eager(SimulatedGame game, Random random) => new CasualPlayer(game, random, worthOfHidden: 20);

    /// <summary>A casual player to whom a hidden tile is like any other.</summary>
    public static Player Indifferent(SimulatedGame game, Random random) => new CasualPlayer(game, random, worthOfHidden: 0);

    /// <summary>A casual player who opens hidden tiles last, out of caution.</summary>
    public static Player Wary(SimulatedGame game, Random random) => new CasualPlayer(game, random, worthOfHidden: -1000);

    public static Player Sensible(SimulatedGame game, Random _) => new SensiblePlayer(game);

    public static Player Clever(SimulatedGame game, Random _) => new CleverPlayer(game);

    protected SimulatedGame Game { get; } = game;

    public PlayedGame Play()
    {
        var (taps, fullest) = (0, 0);
        while (!Game.IsWon && !Game.IsLost && Game.Free.Count > 0)
        {
            Game.Tap(Choose());
            taps++;
            fullest = Math.Max(fullest, Game.InDock);
        }
        return new(Game.IsWon, taps, fullest, Game.Progress);
    }

    /// <summary>The tile to tap next, one of the free ones.</summary>
    protected abstract int Choose();

    /// <summary>Some of the free tiles, whichever they are.</summary>
    protected List<int> Glance(Random random)
    {
        seen.Clear();
        seen.AddRange(Game.Free);
        for (var i = 0; i < Math.Min(Seen, seen.Count); i++)
        {
            var drawn = random.Next(i, seen.Count);
            (seen[i], seen[drawn]) = (seen[drawn], seen[i]);
        }
        if (seen.Count > Seen) seen.RemoveRange(Seen, seen.Count - Seen);
        return seen;
    }
}
