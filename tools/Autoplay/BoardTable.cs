using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A level on the game's own board, played without a window.</summary>
sealed class BoardTable : ITable
{
    const int MostFrames = 1000;

    readonly PaperBoard board;
    readonly Game game;
    readonly LevelController level;
    readonly TileBehavior[] tiles;
    readonly List<int> free = [];

    public BoardTable(PaperBoard board, IReadOnlyList<TileData> kinds, Random random)
    {
        this.board = board;
        game = new() { Random = random };
        level = game.Root.Add(new LevelController(board.Level, TileDealer.Deal(board.Level, kinds, random), new()));
        level.Won += () => IsWon = true;
        level.Lost += () => IsLost = true;
        tiles = [.. level.Board.Tiles.OrderBy(tile => board.NumberOf(tile.ElementPosition))];
        WaitForTurn();
    }

    public bool IsWon { get; private set; }

    public bool IsLost { get; private set; }

    public IReadOnlyList<int> Free => free;

    public int InDock => level.Dock.Tiles.GroupBy(docked => docked.Tile.TileData.Index).Sum(kind => kind.Count() % 3);

    public int DockSize => DockModel.UsualSlots;

    public int? KindOf(int tile) => tiles[tile].Effect is UnknownTileEffect ? null : tiles[tile].TileData.Index;

    public int CountInDock(int kind) => level.Dock.Tiles.Count(docked => docked.Tile.TileData.Index == kind) % 3;

    public int Uncovers(int tile) =>
        board.Tiles[tile].Covers.Count(lower => board.Tiles[lower].CoveredBy.Count(above => tiles[above].IsOnBoard) == 1);

    public int? PartnerOf(int tile) => board.Tiles[tile].Partner;

    public void Tap(int tile)
    {
        level.Tap(tiles[tile]);
        WaitForTurn();
    }

    /// <summary>Lets the game run until a tile can be taken or the level has ended.</summary>
    void WaitForTurn()
    {
        free.Clear();
        for (var frame = 0; frame < MostFrames && free.Count == 0 && !IsWon && !IsLost; frame++)
        {
            game.Step(Clock.LongestFrame);
            if (level.Taps.IsEnabled && level.SubmitIsAllowed) free.AddRange(level.FreeTiles.Select(tile => Array.IndexOf(tiles, tile)));
        }
    }
}
