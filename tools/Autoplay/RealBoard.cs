using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Repeats a simulated game on the game's own board, without a window, and throws if the two differ. So results of the simulation also apply
/// to the game.</summary>
sealed class RealBoard
{
    const int MaxFrames = 1000;

    readonly SimulatedGame simulated;
    readonly Game game = new();
    readonly LevelController level;
    readonly TileBehavior[] tiles;
    bool isWon, isLost;

    public RealBoard(SimulatedGame simulated, PreloadedLevelData dealt)
    {
        this.simulated = simulated;
        level = game.Root.Add(new LevelController(simulated.Layout.Level, dealt, new()));
        _ = new HiddenGuests(level, new Guests());
        level.Won += () => isWon = true;
        level.Lost += () => isLost = true;
        tiles = [.. level.Board.Tiles.OrderBy(tile => simulated.Layout.GetIndex(tile.ElementPosition))];
        simulated.Tapping += Tap;
    }

    /// <summary>Guests hide in every level here, to check that they do not influence the result.</summary>
    sealed class Guests : ITileGuests
    {
        public bool AreInNextLevel => true;
        public void OnEnterGame(int guests) { }
        public void OnMatch() { }
    }

    /// <summary>Waits until the board is at rest, and compares it with the simulation.</summary>
    public void Check()
    {
        var free = WaitForFreeTiles();
        var (real, expected) = (Describe(isWon, isLost, free), Describe(simulated.IsWon, simulated.IsLost, simulated.Free));
        if (real != expected) throw new InvalidOperationException($"The board is {real}, the simulated one {expected}");
    }

    static string Describe(bool isWon, bool isLost, IEnumerable<int> free) => isWon ? "won" : isLost ? "lost" : $"open at {string.Join(' ', free)}";

    void Tap(int tile)
    {
        Check();
        level.Tap(tiles[tile]);
    }

    /// <summary>Runs the game until a tile can be taken or the level has ended. Returns the free tiles.</summary>
    List<int> WaitForFreeTiles()
    {
        for (var frame = 0; frame < MaxFrames && !isWon && !isLost; frame++)
        {
            game.Step(Clock.MaxDelta);
            if (!level.Taps.IsEnabled || !level.SubmitIsAllowed || !level.FreeTiles.Any()) continue;
            return [.. level.FreeTiles.Select(tile => Array.IndexOf(tiles, tile)).Order()];
        }
        return [];
    }
}
