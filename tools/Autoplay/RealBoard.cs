using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Repeats the taps of a simulated game on the game's own board, and throws if the two differ.</summary>
sealed class RealBoard
{
    const int MaxWaitFrames = 1000;

    readonly SimulatedGame simulatedGame;
    readonly Game game = new();
    readonly LevelController level;
    /// <summary>The tiles of the real board, at the same indices as in the simulated game.</summary>
    readonly TileBehavior[] tiles;
    bool isWon, isLost;

    public RealBoard(SimulatedGame simulatedGame, PreloadedLevelData dealtTiles)
    {
        this.simulatedGame = simulatedGame;
        level = game.Root.Add(new LevelController(simulatedGame.Layout.Level, dealtTiles, new()));
        _ = new HiddenGuests(level, new Guests());
        level.Won += () => isWon = true;
        level.Lost += () => isLost = true;
        tiles = [.. level.Board.Tiles.OrderBy(tile => simulatedGame.Layout.GetIndex(tile.ElementPosition))];
        simulatedGame.Tapping += RepeatTap;
    }

    /// <summary>Guests, such as ladybirds, on some of the tiles. They must not influence the result.</summary>
    sealed class Guests : ITileGuests
    {
        public string Id => "autoplay";
        public bool AreInNextLevel => true;
        public int Points { get; set; }
        public void OnEnterGame(int guestCount) { }
        public void OnGuestFound() { }
    }

    /// <summary>Throws if the result or the free tiles differ between the board and the simulation.</summary>
    public void Check()
    {
        var freeTiles = WaitForFreeTiles();
        var (real, expected) = (Describe(isWon, isLost, freeTiles), Describe(simulatedGame.IsWon, simulatedGame.IsLost, simulatedGame.FreeTiles));
        if (real != expected) throw new InvalidOperationException($"The real board is {real}, but the simulated one is {expected}");
    }

    static string Describe(bool isWon, bool isLost, IEnumerable<int> freeTiles) =>
        isWon ? "won" : isLost ? "lost" : $"open, with the free tiles {string.Join(' ', freeTiles)}";

    void RepeatTap(int tile)
    {
        Check();
        level.Tap(tiles[tile]);
    }

    /// <summary>Runs the game until a tile can be taken or the level has ended. Returns the free tiles.</summary>
    List<int> WaitForFreeTiles()
    {
        for (var frame = 0; frame < MaxWaitFrames && !isWon && !isLost; frame++)
        {
            game.Step(Clock.MaxDelta);
            if (!level.Taps.IsEnabled || !level.SubmitIsAllowed || !level.FreeTiles.Any()) continue;
            return [.. level.FreeTiles.Select(tile => Array.IndexOf(tiles, tile)).Order()];
        }
        return [];
    }
}
