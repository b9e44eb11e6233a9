using System.Numerics;

namespace Trillium.Levels;

/// <summary>The layout of one level: which cells get tiles, what lies on them, and how many kinds are dealt.</summary>
public sealed class LevelData
{
    /// <summary>Layer 0 is the top one, the last one lies on the ground.</summary>
    public required Layer[] Layers { get; init; }

    /// <summary>Each layer is drawn a little higher than the one below it, which shows straight towers as towers.</summary>
    public bool AutoMoveUp { get; init; }

    public int BottomLayerWidth { get; init; } = 10;

    public int BottomLayerHeight { get; init; } = 10;

    /// <summary>Tile kinds the level is dealt with.</summary>
    public int ElementsPerLevel { get; init; } = 8;

    /// <summary>Names of tile kinds the level must use.</summary>
    public string[] ObjectID { get; init; } = [];

    /// <summary>Names of packs whose kinds the level must use.</summary>
    public string[] PackID { get; init; } = [];

    public int AmountOfLayers => Layers.Length;

    /// <summary>Even layers lie on the ground's grid, the others half a cell aside.</summary>
    public bool IsEvenLayer(int index) => Layers[index].AmountOfRows == BottomLayerHeight;

    /// <summary>All tiles of the level, those in piles included.</summary>
    public int GetAmountOfFilledCells() => Layers.Sum(layer => layer.GetAmountOfFilledCells());

    /// <summary>All places for tiles with their cells, the uppermost layer first, each pile from its lowest tile to its top.</summary>
    public IEnumerable<(ElementPosition Position, CellData Cell)> GetPlaces() =>
        from layer in Enumerable.Range(0, AmountOfLayers)
        from y in Enumerable.Range(0, Layers[layer].AmountOfRows)
        from x in Enumerable.Range(0, Layers[layer][y].AmountOfCells)
        let cell = Layers[layer][y].Cells[x]
        let side = cell.EffectDirection.Step()
        from inPile in Enumerable.Range(0, cell.AmountOfTiles)
        select (new ElementPosition(x, y, layer, new(inPile, new Vector2(side.X, side.Y) * inPile), cell.Offset), cell);

    /// <summary>Where a tile stands on the ground's grid, in cells. A tile covers each deeper one that is less than a cell away both across
    /// and up.</summary>
    public Vector2 PlaceOnGround(ElementPosition position)
    {
        var place = new Vector2(position.X, position.Y) + position.Offset;
        if (IsEvenLayer(position.LayerId)) return place;
        return place + new Vector2(Layers[position.LayerId].AmountOfColumns < BottomLayerWidth ? 0.5f : -0.5f);
    }
}
