using System.Numerics;

namespace Trillium.Levels;

/// <summary>The layout of a level with precalculated relations between its tiles, for fast simulations.</summary>
sealed class BoardLayout
{
    public sealed record Tile(ElementPosition Position, CellData Cell, Vector2 GridPosition)
    {
        public TileEffectType Effect => Cell.Effect;

        /// <summary>Indices of the tiles that this one covers.</summary>
        public List<int> Covers { get; } = [];

        /// <summary>Indices of the tiles that cover this one.</summary>
        public List<int> CoveredBy { get; } = [];

        /// <summary>For each quarter of the tile, the indices of the tiles that cover it.</summary>
        public int[][] QuartersCoveredBy { get; set; } = [];

        /// <summary>Indices of the tiles beside this one on the same layer. Includes only the bottom tile of a stack.</summary>
        public List<int> Neighbours { get; } = [];

        /// <summary>Index of the tile to which this one is chained; null for none.</summary>
        public int? Partner { get; set; }

        public bool Overlaps(Tile other)
        {
            var distance = Vector2.Abs(GridPosition - other.GridPosition);
            return distance is { X: < 0.99f, Y: < 0.99f };
        }
    }

    static readonly Vector2[] quarterOffsets = [new(-0.25f, -0.25f), new(0.25f, -0.25f), new(-0.25f, 0.25f), new(0.25f, 0.25f)];

    readonly Dictionary<(int Layer, int X, int Y, int StackIndex), int> indices;

    public BoardLayout(LevelData level)
    {
        Level = level;
        Tiles = [.. level.GetTilePositions().Select(cell => new Tile(cell.Position, cell.Cell, level.GetGridPosition(cell.Position)))];
        indices = Tiles.Index().ToDictionary(tile => GetKey(tile.Item.Position), tile => tile.Index);
        foreach (var (index, tile) in Tiles.Index())
        {
            AddCoveredTiles(index);
            tile.Neighbours.AddRange(Enum.GetValues<Direction>().Select(side => FindNeighbour(tile, side)).OfType<int>());
            if (tile.Effect != TileEffectType.Link || FindNeighbour(tile, tile.Cell.EffectDirection) is not { } partner) continue;
            tile.Partner = partner;
            Tiles[partner].Partner = index;
        }
        foreach (var tile in Tiles) tile.QuartersCoveredBy = [.. quarterOffsets.Select(offset => FindCovering(tile, tile.GridPosition + offset))];
        FrozenTiles = [.. Tiles.Index().Where(tile => tile.Item.Effect == TileEffectType.Ice).Select(tile => tile.Index)];
    }

    public LevelData Level { get; }

    public Tile[] Tiles { get; }

    /// <summary>Indices of the tiles that are frozen at the start of the level.</summary>
    public int[] FrozenTiles { get; }

    public int GetIndex(ElementPosition position) => indices[GetKey(position)];

    int? FindNeighbour(Tile tile, Direction side) => indices.TryGetValue(GetKey(tile.Position.GetNeighbour(side)), out var index) ? index : null;

    void AddCoveredTiles(int upperIndex)
    {
        for (var lowerIndex = 0; lowerIndex < Tiles.Length; lowerIndex++)
        {
            if (!IsCovered(Tiles[lowerIndex], Tiles[upperIndex])) continue;
            Tiles[upperIndex].Covers.Add(lowerIndex);
            Tiles[lowerIndex].CoveredBy.Add(upperIndex);
        }
    }

    int[] FindCovering(Tile tile, Vector2 quarterCenter) =>
        [.. tile.CoveredBy.Where(upperIndex => Vector2.Abs(Tiles[upperIndex].GridPosition - quarterCenter) is { X: < 0.5f, Y: < 0.5f })];

    /// <summary>A tile in a stack is covered only by the tiles above it in that stack.</summary>
    static bool IsCovered(Tile lower, Tile upper)
    {
        var (below, above) = (lower.Position, upper.Position);
        if (lower.Effect == TileEffectType.Stack)
            return below == above && below.LayerId == above.LayerId && above.StackTileData.StackIndex > below.StackTileData.StackIndex;
        return above.LayerId < below.LayerId && lower.Overlaps(upper);
    }

    static (int, int, int, int) GetKey(ElementPosition position) => (position.LayerId, position.X, position.Y, position.StackTileData.StackIndex);
}
