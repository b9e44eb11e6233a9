namespace Trillium.Tools;

/// <summary>A simulated player with a certain strategy, who uses no boosters and knows only the visible pictures.</summary>
abstract class Player(SimulatedGame game)
{
    /// <summary>Maximum number of random tiles that hasty and casual players notice.</summary>
    const int MaxNoticedTiles = 12;

    readonly List<int> noticedTiles = [];

    public static Player Hasty(SimulatedGame game, Random random) => new HastyPlayer(game, random);

    /// <summary>A casual player who likes to take tiles with hidden pictures.</summary>
    public static Player Eager(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: 20);

    /// <summary>A casual player who treats a tile with a hidden picture like one that matches no other.</summary>
    public static Player Indifferent(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: 0);

    /// <summary>A casual player who avoids tiles with hidden pictures.</summary>
    public static Player Wary(SimulatedGame game, Random random) => new CasualPlayer(game, random, hiddenTileValue: -1000);

    public static Player Sensible(SimulatedGame game, Random _) => new SensiblePlayer(game);

    public static Player Clever(SimulatedGame game, Random _) => new CleverPlayer(game);

    protected SimulatedGame Game { get; } = game;

    public PlayedGame Play()
    {
        var (tapCount, maxInDock) = (0, 0);
        while (!Game.IsWon && !Game.IsLost && Game.FreeTiles.Count > 0)
        {
            Game.Tap(Choose());
            tapCount++;
            maxInDock = Math.Max(maxInDock, Game.DockedCount);
        }
        return new(Game.IsWon, tapCount, maxInDock, Game.Progress);
    }

    /// <summary>Returns the free tile to tap next.</summary>
    protected abstract int Choose();

    /// <summary>Returns a limited number of random free tiles. The next call changes the returned list.</summary>
    protected List<int> NoticeRandomTiles(Random random)
    {
        noticedTiles.Clear();
        noticedTiles.AddRange(Game.FreeTiles);
        for (var i = 0; i < Math.Min(MaxNoticedTiles, noticedTiles.Count); i++)
        {
            var randomIndex = random.Next(i, noticedTiles.Count);
            (noticedTiles[i], noticedTiles[randomIndex]) = (noticedTiles[randomIndex], noticedTiles[i]);
        }
        if (noticedTiles.Count > MaxNoticedTiles) noticedTiles.RemoveRange(MaxNoticedTiles, noticedTiles.Count - MaxNoticedTiles);
        return noticedTiles;
    }
}
