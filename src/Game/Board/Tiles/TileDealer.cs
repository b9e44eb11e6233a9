using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Distributes tile kinds over the cells of a level. Places the tiles of a triple on nearby layers if possible, so that players can soon
/// complete it.</summary>
public static class TileDealer
{
    /// <summary>Maximum number of layers over which a triple is spread, if possible.</summary>
    const int LayerRange = 3;

    public static PreloadedLevelData Deal(LevelData layout, IReadOnlyList<TileData> kinds, Random random)
    {
        var cells = GetCells(layout);
        List<PreloadedLevelData.Tile> tiles = new(cells.Count);
        foreach (var kind in ChooseKinds(kinds, cells.Count / 3, random))
        {
            var topLayerId = cells[0].Position.LayerId;
            Place(kind, random.Next(cells.TakeWhile(cell => cell.Position.LayerId == topLayerId).Count()));
            for (var i = 0; i < 2; i++) Place(kind, ChooseCellIndex(topLayerId, cells, random));
        }
        return new([.. tiles]);

        void Place(TileData kind, int index)
        {
            tiles.Add(new(cells[index].Position, kind, cells[index].Cell.Effect));
            cells.RemoveAt(index);
        }
    }

    /// <summary>Returns all positions that have a tile when the level begins.</summary>
    public static IEnumerable<ElementPosition> GetPositions(LevelData layout) => GetCells(layout).Select(cell => cell.Position);

    /// <summary>Returns the cells to fill, starting with the top layer. Their number is a multiple of three: an incomplete triple could never be
    /// removed.</summary>
    static List<(ElementPosition Position, CellData Cell)> GetCells(LevelData layout)
    {
        var cells = layout.GetTilePositions().OrderBy(cell => cell.Position.LayerId).ThenByDescending(cell => cell.Position.Y).ToList();
        cells.RemoveRange(cells.Count - cells.Count % 3, cells.Count % 3);
        return cells;
    }

    /// <summary>Returns a kind for each triple, in random order. All kinds are equally frequent, if possible.</summary>
    static TileData[] ChooseKinds(IReadOnlyList<TileData> availableKinds, int tripleCount, Random random)
    {
        TileData[] kinds = [.. availableKinds], chosen = new TileData[tripleCount];
        for (var i = 0; i < tripleCount; i++)
        {
            if (i % kinds.Length == 0) random.Shuffle(kinds);
            chosen[i] = kinds[i % kinds.Length];
        }
        random.Shuffle(chosen);
        return chosen;
    }

    /// <summary>Returns the index of a random cell, preferably on a layer close to the given one.</summary>
    static int ChooseCellIndex(int topLayerId, List<(ElementPosition Position, CellData Cell)> cells, Random random)
    {
        var remainingWeight = random.NextDouble() * cells.Sum(Weight);
        for (var i = 0; i < cells.Count; i++)
        {
            remainingWeight -= Weight(cells[i]);
            if (remainingWeight <= 0) return i;
        }
        return 0;

        int Weight((ElementPosition Position, CellData Cell) cell) => Math.Max(0, topLayerId + LayerRange - cell.Position.LayerId);
    }
}
