using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Spreads tile kinds over the cells of a level, three of a kind at a time and close together in depth: the first always on the
/// uppermost layer that has room, so that every triple can be begun early.</summary>
public static class TileDealer
{
    /// <summary>How many layers the others of a triple are drawn from: the first one's, which is preferred, and those below it.</summary>
    const int Reach = 3;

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
            dealt.Add(new(cells[index].Position, kind, cells[index].Cell.Effect));
            cells.RemoveAt(index);
        }
    }

    /// <summary>All places on which a level has tiles when it begins.</summary>
    public static IEnumerable<ElementPosition> PlacesOf(LevelData level) => CellsOf(level).Select(cell => cell.Position);

    /// <summary>All places for tiles, the uppermost layer first and each from its highest row. They are always enough for whole triples: an
    /// incomplete one could never be removed, so cells beyond the last stay empty.</summary>
    static List<(ElementPosition Position, CellData Cell)> CellsOf(LevelData level)
    {
        var cells = level.GetPlaces().OrderBy(place => place.Position.LayerId).ThenByDescending(place => place.Position.Y).ToList();
        cells.RemoveRange(cells.Count - cells.Count % 3, cells.Count % 3);
        return cells;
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

    static int ChooseNear(int top, List<(ElementPosition Position, CellData Cell)> cells, Random random)
    {
        var left = random.NextDouble() * cells.Sum(Weight);
        for (var i = 0; i < cells.Count; i++)
        {
            left -= Weight(cells[i]);
            if (left <= 0) return i;
        }
        return 0;

        int Weight((ElementPosition Position, CellData Cell) place) => Math.Max(0, top + Reach - place.Position.LayerId);
    }
}
