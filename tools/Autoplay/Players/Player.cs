namespace Trillium.Tools;

/// <summary>Somebody who plays a level from its deal to its end, without boosters and without knowing what is hidden.</summary>
abstract class Player(SimulatedGame game)
{
    /// <summary>So many free tiles are taken in at a glance.</summary>
    const int Seen = 12;

    public static Player Hasty(SimulatedGame game, Random random) => new HastyPlayer(game, random);

    public static Player Casual(SimulatedGame game, Random random) => new CasualPlayer(game, random);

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
    protected int[] Glance(Random random)
    {
        var free = Game.Free.ToArray();
        random.Shuffle(free);
        return free[..Math.Min(Seen, free.Length)];
    }
}
