using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Distributes tile kinds over the cells of a level. The three tiles of a triple are on neighbouring layers, the first of them as high as
/// possible, so that each triple can be started early.</summary>
public static class TileDealer
{
    /// <summary>Number of layers over which a triple can be spread, from that of its first tile down. Higher layers are preferred.</summary>
    const int LayerRange = 3;

    public static PreloadedLevelData Deal(LevelData level, IReadOnlyList<TileData> kinds, Random random)
    {
        var cells = GetCells(level);
        List<PreloadedLevelData.Tile> dealt = new(cells.Count);
        foreach (var kind in ChooseKinds(kinds, cells.Count / 3, random))
        {
            var top = cells[0].Position.LayerId;
            Place(kind, random.Next(cells.TakeWhile(cell => cell.Position.LayerId == top).Count()));
            for (var i = 0; i < 2; i++) Place(kind, ChooseNear(top, cells, random));
        }
        return new([.. dealt]);

        void Place(TileData kind, int index)
        {
            dealt.Add(new(cells[index].Position, kind, cells[index].Cell.Effect));
            cells.RemoveAt(index);
        }
    }

    /// <summary>Returns all positions that have a tile when the level begins.</summary>
    public static IEnumerable<ElementPosition> GetPositions(LevelData level) => GetCells(level).Select(cell => cell.Position);

    /// <summary>Returns the cells for tiles, starting with the top layer and the top row. Their number is a multiple of three, because an incomplete
    /// triple could never be removed: the last cells may stay empty.</summary>
    static List<(ElementPosition Position, CellData Cell)> GetCells(LevelData level)
    {
        var cells = level.GetTilePositions().OrderBy(cell => cell.Position.LayerId).ThenByDescending(cell => cell.Position.Y).ToList();
        cells.RemoveRange(cells.Count - cells.Count % 3, cells.Count % 3);
        return cells;
    }

    /// <summary>Returns a kind for each triple, in random order. All kinds are equally frequent, if possible.</summary>
    static TileData[] ChooseKinds(IReadOnlyList<TileData> all, int triples, Random random)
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

    /// <summary>Returns the index of a random cell, at most two layers below the given one. Cells in higher layers are chosen more often.</summary>
    static int ChooseNear(int top, List<(ElementPosition Position, CellData Cell)> cells, Random random)
    {
        var left = random.NextDouble() * cells.Sum(Weight);
        for (var i = 0; i < cells.Count; i++)
        {
            left -= Weight(cells[i]);
            if (left <= 0) return i;
        }
        return 0;

        int Weight((ElementPosition Position, CellData Cell) cell) => Math.Max(0, top + LayerRange - cell.Position.LayerId);
    }
}
