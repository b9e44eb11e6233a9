namespace Trillium.Tools;

/// <summary>A strategy that plays a level from its deal to its end, without boosters and without knowing hidden tiles.</summary>
abstract class Player(SimulatedGame game)
{
    /// <summary>Number of free tiles that a player notices at a glance.</summary>
    const int NoticedCount = 12;

    readonly List<int> noticed = [];

    public static Player Hasty(SimulatedGame game, Random random) => new HastyPlayer(game, random);

    /// <summary>A casual player who opens hidden tiles as soon as possible.</summary>
    public static Player Eager(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: 20);

    /// <summary>A casual player who treats a hidden tile like any other.</summary>
    public static Player Indifferent(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: 0);

    /// <summary>A casual player who opens hidden tiles last, out of caution.</summary>
    public static Player Wary(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: -1000);

    public static Player Sensible(SimulatedGame game, Random _) => new SensiblePlayer(game);

    public static Player Clever(SimulatedGame game, Random _) => new CleverPlayer(game);

    protected SimulatedGame Game { get; } = game;

    public PlayedGame Play()
    {
        var (taps, maxInDock) = (0, 0);
        while (!Game.IsWon && !Game.IsLost && Game.Free.Count > 0)
        {
            Game.Tap(Choose());
            taps++;
            maxInDock = Math.Max(maxInDock, Game.InDock);
        }
        return new(Game.IsWon, taps, maxInDock, Game.Progress);
    }

    /// <summary>Returns the tile to tap next, one of the free ones.</summary>
    protected abstract int Choose();

    /// <summary>Returns a random selection of the free tiles.</summary>
    protected List<int> NoticeRandomTiles(Random random)
    {
        noticed.Clear();
        noticed.AddRange(Game.Free);
        for (var i = 0; i < Math.Min(NoticedCount, noticed.Count); i++)
        {
            var drawn = random.Next(i, noticed.Count);
            (noticed[i], noticed[drawn]) = (noticed[drawn], noticed[i]);
        }
        if (noticed.Count > NoticedCount) noticed.RemoveRange(NoticedCount, noticed.Count - NoticedCount);
        return noticed;
    }
}
