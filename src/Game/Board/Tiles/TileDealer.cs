using System.Numerics;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Spreads tile kinds over the cells of a level, three of a kind at a time and close together in depth: the first always on the
/// uppermost layer that has room, so that every triple can be begun early.</summary>
public static class TileDealer
{
    /// <summary>How many layers the others of a triple are drawn from: the first one's, which is preferred, and those below it.</summary>
    const int Reach = 3;

    readonly record struct Cell(ElementPosition Position, TileEffectType Effect);

    public static PreloadedLevelData Deal(LevelData level, IReadOnlyList<TileData> kinds, Random random)
    {
        var cells = CellsOf(level);
        List<PreloadedLevelData.Tile> dealt = new(cells.Count);
        foreach (var kind in KindOfEachTriple(kinds, cells.Count / 3, random))
        {
            var top = cells[0].Position.LayerId;
            Place(kind, random.Next(cells.TakeWhile(cell => cell.Position.LayerId == top).Count()));
            for (var i = 0; i < 2; i++) Place(kind, ChooseNear(top, cells, random));
        }
        return new([.. dealt]);

        void Place(TileData kind, int index)
        {
            dealt.Add(new(cells[index].Position, kind, cells[index].Effect));
            cells.RemoveAt(index);
        }
    }

    /// <summary>All places on which a level has tiles when it begins.</summary>
    public static IEnumerable<ElementPosition> PlacesOf(LevelData level) => CellsOf(level).Select(cell => cell.Position);

    /// <summary>All places for tiles, the uppermost layer first, each pile from its lowest tile to its top. They are always enough for
    /// whole triples: an incomplete one could never be removed, so cells beyond the last stay empty.</summary>
    static List<Cell> CellsOf(LevelData level)
    {
        List<Cell> cells = [];
        for (var layer = 0; layer < level.AmountOfLayers; layer++)
            for (var y = level.Layers[layer].AmountOfRows - 1; y >= 0; y--)
                for (var x = 0; x < level.Layers[layer][y].AmountOfCells; x++)
                    AddPile(new(x, y, layer), level.Layers[layer][y].Cells[x]);
        cells.RemoveRange(cells.Count - cells.Count % 3, cells.Count % 3);
        return cells;

        void AddPile(ElementPosition position, CellData cell)
        {
            var (x, y) = cell.EffectDirection.Step();
            for (var i = 0; i < cell.AmountOfTiles; i++)
                cells.Add(new(position with { Offset = cell.Offset, StackTileData = new(i, new Vector2(x, y) * i) }, cell.Effect));
        }
    }

    /// <summary>Each kind as often as the others, as far as the triples go, in random order.</summary>
    static TileData[] KindOfEachTriple(IReadOnlyList<TileData> all, int triples, Random random)
    {
        TileData[] kinds = [.. all], chosen = new TileData[triples];
        for (var i = 0; i < triples; i++)
        {
            if (i % kinds.Length == 0) random.Shuffle(kinds);
            chosen[i] = kinds[i % kinds.Length];
        }
        random.Shuffle(chosen);
        return chosen;
    }

    static int ChooseNear(int top, List<Cell> cells, Random random)
    {
        var left = random.NextDouble() * cells.Sum(Weight);
        for (var i = 0; i < cells.Count; i++)
        {
            left -= Weight(cells[i]);
            if (left <= 0) return i;
        }
        return 0;

        int Weight(Cell cell) => Math.Max(0, top + Reach - cell.Position.LayerId);
    }
}
