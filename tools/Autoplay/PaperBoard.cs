using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tools.Autoplay;

/// <summary>
/// The layout of a level, prepared for playing it many times: who covers whom, who lies beside whom.
/// Tiles are numbered in the order in which the deal looks at them: from the top layer down.
/// </summary>
sealed class PaperBoard
{
    public sealed record Tile(ElementPosition Position, TileEffectType Effect, Vector2 Place)
    {
        public List<int> Covers { get; } = [];
        public int CoveredBy { get; set; }

        /// <summary>The tiles next to it on its layer.</summary>
        public List<int> Beside { get; } = [];

        /// <summary>The tile it is chained to.</summary>
        public int? Partner { get; set; }

        public bool IsInPile => Effect == TileEffectType.Stack;
    }

    public PaperBoard(LevelData level)
    {
        Level = level;
        Tiles = [.. TilesOf(level)];
        Layers = [.. Enumerable.Range(0, Tiles.Length).GroupBy(tile => Tiles[tile].Position.LayerId).Select(layer => layer.ToArray())];
        var numbers = new Dictionary<(int, int, int), int>();
        for (var i = 0; i < Tiles.Length; i++) numbers[Cell(Tiles[i].Position)] = i;
        for (var i = 0; i < Tiles.Length; i++)
        {
            LinkCovering(i);
            LinkNeighbours(i, numbers);
        }
    }

    public LevelData Level { get; }

    public Tile[] Tiles { get; }

    /// <summary>The tiles of each layer that has any, from the top.</summary>
    public int[][] Layers { get; }

    void LinkCovering(int upper)
    {
        for (var lower = 0; lower < Tiles.Length; lower++)
        {
            if (!IsCovered(Tiles[lower], Tiles[upper])) continue;
            Tiles[upper].Covers.Add(lower);
            Tiles[lower].CoveredBy++;
        }
    }

    /// <summary>A tile in a pile is covered by those above it in the pile and by nothing else.</summary>
    static bool IsCovered(Tile lower, Tile upper)
    {
        if (lower.IsInPile) return Cell(lower.Position) == Cell(upper.Position) && upper.Position.StackTileData.StackIndex > lower.Position.StackTileData.StackIndex;
        var apart = Vector2.Abs(upper.Place - lower.Place);
        return upper.Position.LayerId < lower.Position.LayerId && apart.X < 0.99f && apart.Y < 0.99f;
    }

    void LinkNeighbours(int tile, Dictionary<(int, int, int), int> numbers)
    {
        var position = Tiles[tile].Position;
        foreach (var side in Enum.GetValues<Direction>())
            if (numbers.TryGetValue(Cell(position.Neighbour(side)), out var neighbour)) Tiles[tile].Beside.Add(neighbour);
        if (Tiles[tile].Effect != TileEffectType.Link) return;
        var direction = Level.Layers[position.LayerId][position.Y].Cells[position.X].EffectDirection;
        if (!numbers.TryGetValue(Cell(position.Neighbour(direction)), out var partner)) return;
        Tiles[tile].Partner = partner;
        Tiles[partner].Partner = tile;
    }

    static (int, int, int) Cell(ElementPosition position) => (position.LayerId, position.X, position.Y);

    static IEnumerable<Tile> TilesOf(LevelData level)
    {
        for (var layer = 0; layer < level.AmountOfLayers; layer++)
            for (var y = level.Layers[layer].AmountOfRows - 1; y >= 0; y--)
                for (var x = 0; x < level.Layers[layer].AmountOfColumns; x++)
                {
                    var cell = level.Layers[layer][y].Cells[x];
                    for (var i = 0; i < cell.AmountOfTiles; i++)
                    {
                        var position = new ElementPosition(x, y, layer, new(i, default), cell.Offset);
                        yield return new(position, cell.Effect, level.PlaceOnGround(position));
                    }
                }
    }
}
