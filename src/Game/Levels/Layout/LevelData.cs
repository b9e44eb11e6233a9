using System.Numerics;

namespace Trillium.Levels;

/// <summary>The layout of a level: its cells with tiles and obstacles, and the number of tile kinds.</summary>
public sealed class LevelData
{
    /// <summary>The layers of the board, from top to bottom.</summary>
    public required Layer[] Layers { get; init; }

    /// <summary>Whether layers are drawn further apart than usual, so that towers of tiles can be recognized.</summary>
    public bool AutoMoveUp { get; init; }

    public int BottomLayerWidth { get; init; } = 10;

    public int BottomLayerHeight { get; init; } = 10;

    /// <summary>Usual number of tile kinds in the level.</summary>
    public int ElementsPerLevel { get; init; } = 8;

    /// <summary>Names of tile kinds that the level should use, even if they are locked.</summary>
    public string[] ObjectID { get; init; } = [];

    /// <summary>Names of packs whose kinds the level should use. Locked kinds are used only if <see cref="ObjectID"/> is empty.</summary>
    public string[] PackID { get; init; } = [];

    public int AmountOfLayers => Layers.Length;

    /// <summary>Whether a layer is aligned with the bottom one. The others are shifted by half a cell.</summary>
    public bool IsEvenLayer(int index) => Layers[index].AmountOfRows == BottomLayerHeight;

    /// <summary>Returns the number of tiles, including those in stacks.</summary>
    public int GetAmountOfFilledCells() => Layers.Sum(layer => layer.GetAmountOfFilledCells());

    /// <summary>Returns the position and cell of each tile, starting with the top layer.</summary>
    public IEnumerable<(ElementPosition Position, CellData Cell)> GetTilePositions() =>
        from layer in Enumerable.Range(0, AmountOfLayers)
        from y in Enumerable.Range(0, Layers[layer].AmountOfRows)
        from x in Enumerable.Range(0, Layers[layer][y].AmountOfCells)
        let cell = Layers[layer][y].Cells[x]
        let stackStep = cell.EffectDirection.Step()
        from stackIndex in Enumerable.Range(0, cell.AmountOfTiles)
        select (new ElementPosition(x, y, layer, new(stackIndex, new Vector2(stackStep.X, stackStep.Y) * stackIndex), cell.Offset), cell);

    /// <summary>Returns the position on the bottom layer's grid, so that positions on different layers can be compared.</summary>
    public Vector2 GetGridPosition(ElementPosition position)
    {
        var gridPosition = new Vector2(position.X, position.Y) + position.Offset;
        if (IsEvenLayer(position.LayerId)) return gridPosition;
        return gridPosition + new Vector2(Layers[position.LayerId].AmountOfColumns < BottomLayerWidth ? 0.5f : -0.5f);
    }
}
