using System.Numerics;

namespace Trillium.Levels;

/// <summary>The layout of a level, prepared for playing it many times: who covers whom, who lies beside whom.</summary>
sealed class BoardLayout
{
    public sealed record Tile(ElementPosition Position, CellData Cell, Vector2 Place)
    {
        public TileEffectType Effect => Cell.Effect;

        public List<int> Covers { get; } = [];

        public List<int> CoveredBy { get; } = [];

        /// <summary>The same for each quarter of the tile, to know how much of it can be seen.</summary>
        public int[][] QuartersCoveredBy { get; set; } = [];

        /// <summary>The tiles next to it on its layer.</summary>
        public List<int> Beside { get; } = [];

        /// <summary>The tile it is chained to.</summary>
        public int? Partner { get; set; }

        public bool Overlaps(Tile other)
        {
            var apart = Vector2.Abs(Place - other.Place);
            return apart is { X: < 0.99f, Y: < 0.99f };
        }
    }

    static readonly Vector2[] quarters = [new(-0.25f, -0.25f), new(0.25f, -0.25f), new(-0.25f, 0.25f), new(0.25f, 0.25f)];

    readonly Dictionary<(int Layer, int X, int Y, int InPile), int> numbers;

    public BoardLayout(LevelData level)
    {
        Level = level;
        Tiles = [.. level.GetPlaces().Select(place => new Tile(place.Position, place.Cell, level.PlaceOnGround(place.Position)))];
        numbers = Tiles.Index().ToDictionary(tile => Key(tile.Item.Position), tile => tile.Index);
        foreach (var (number, tile) in Tiles.Index())
        {
            LinkCovering(number);
            tile.Beside.AddRange(Enum.GetValues<Direction>().Select(side => Neighbour(tile, side)).OfType<int>());
            if (tile.Effect != TileEffectType.Link || Neighbour(tile, tile.Cell.EffectDirection) is not { } partner) continue;
            tile.Partner = partner;
            Tiles[partner].Partner = number;
        }
        foreach (var tile in Tiles) tile.QuartersCoveredBy = [.. quarters.Select(quarter => Covering(tile, tile.Place + quarter))];
        Frozen = [.. Tiles.Index().Where(tile => tile.Item.Effect == TileEffectType.Ice).Select(tile => tile.Index)];
    }

    public LevelData Level { get; }

    public Tile[] Tiles { get; }

    /// <summary>The tiles that begin under ice.</summary>
    public int[] Frozen { get; }

    public int NumberOf(ElementPosition position) => numbers[Key(position)];

    int? Neighbour(Tile tile, Direction side) => numbers.TryGetValue(Key(tile.Position.Neighbour(side)), out var number) ? number : null;

    void LinkCovering(int upper)
    {
        for (var lower = 0; lower < Tiles.Length; lower++)
        {
            if (!IsCovered(Tiles[lower], Tiles[upper])) continue;
            Tiles[upper].Covers.Add(lower);
            Tiles[lower].CoveredBy.Add(upper);
        }
    }

    int[] Covering(Tile tile, Vector2 point) =>
        [.. tile.CoveredBy.Where(upper => Vector2.Abs(Tiles[upper].Place - point) is { X: < 0.5f, Y: < 0.5f })];

    /// <summary>A tile in a pile is covered by those above it in the pile and by nothing else.</summary>
    static bool IsCovered(Tile lower, Tile upper)
    {
        var (below, above) = (lower.Position, upper.Position);
        if (lower.Effect == TileEffectType.Stack)
            return below == above && below.LayerId == above.LayerId && above.StackTileData.StackIndex > below.StackTileData.StackIndex;
        return above.LayerId < below.LayerId && lower.Overlaps(upper);
    }

    static (int, int, int, int) Key(ElementPosition position) => (position.LayerId, position.X, position.Y, position.StackTileData.StackIndex);
}
