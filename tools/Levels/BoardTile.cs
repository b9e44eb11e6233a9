using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>One tile of a level as it is drawn: its place on the ground's grid, in cells, a pile's tiles spread out.</summary>
readonly record struct BoardTile(int Layer, CellData Cell, Vector2 Place)
{
    /// <summary>How far the tiles of a pile lie apart.</summary>
    static readonly Vector2 PileStep = new(0.15f, 0.2f);

    public static IEnumerable<BoardTile> AllOf(LevelData level) =>
        from layer in Enumerable.Range(0, level.AmountOfLayers)
        from y in Enumerable.Range(0, level.Layers[layer].AmountOfRows)
        from x in Enumerable.Range(0, level.Layers[layer][y].AmountOfCells)
        let cell = level.Layers[layer][y].Cells[x]
        from index in Enumerable.Range(0, cell.AmountOfTiles)
        let side = cell.EffectDirection.Step()
        select new BoardTile(layer, cell, level.PlaceOnGround(new(x, y, layer, default, cell.Offset)) + index * PileStep * new Vector2(side.X, side.Y));
}
