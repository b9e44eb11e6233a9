using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plays a simulated game along on the game's own board, without a window, and throws when the two differ: what is measured with
/// the one then holds for the other.</summary>
sealed class RealBoard
{
    const int MostFrames = 1000;

    readonly SimulatedGame simulated;
    readonly Game game = new();
    readonly LevelController level;
    readonly TileBehavior[] tiles;
    bool isWon, isLost;

    public RealBoard(SimulatedGame simulated, PreloadedLevelData dealt)
    {
        this.simulated = simulated;
        level = game.Root.Add(new LevelController(simulated.Layout.Level, dealt, new()));
        _ = new TileCovers(level, new Guests());
        level.Won += () => isWon = true;
        level.Lost += () => isLost = true;
        tiles = [.. level.Board.Tiles.OrderBy(tile => simulated.Layout.NumberOf(tile.ElementPosition))];
        simulated.Tapping += Tap;
    }

    /// <summary>They hide in every level here, for they must not change who wins it.</summary>
    sealed class Guests : ITileGuests
    {
        public bool AreComing => true;
        public void OnEnterGame(int guests) { }
        public void OnMatch() { }
    }

    /// <summary>Lets the board come to rest and compares.</summary>
    public void Check()
    {
        var free = Wait();
        var (real, expected) = (Describe(isWon, isLost, free), Describe(simulated.IsWon, simulated.IsLost, simulated.Free));
        if (real != expected) throw new InvalidOperationException($"The board is {real}, the simulated one {expected}");
    }

    static string Describe(bool isWon, bool isLost, IEnumerable<int> free) => isWon ? "won" : isLost ? "lost" : $"open at {string.Join(' ', free)}";

    void Tap(int tile)
    {
        Check();
        level.Tap(tiles[tile]);
    }

    /// <summary>Lets the game run until a tile can be taken or the level has ended, and tells the tiles that are free then.</summary>
    List<int> Wait()
    {
        for (var frame = 0; frame < MostFrames && !isWon && !isLost; frame++)
        {
            game.Step(Clock.LongestFrame);
            if (!level.Taps.IsEnabled || !level.SubmitIsAllowed || !level.FreeTiles.Any()) continue;
            return [.. level.FreeTiles.Select(tile => Array.IndexOf(tiles, tile)).Order()];
        }
        return [];
    }
}
