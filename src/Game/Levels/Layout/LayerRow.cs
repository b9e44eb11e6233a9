namespace Trillium.Levels;

public sealed record LayerRow(CellData[] Cells)
{
    public int AmountOfCells => Cells.Length;

    /// <summary>Returns the number of tiles, including those in stacks.</summary>
    public int GetAmountOfFilledCells() => Cells.Sum(cell => cell.AmountOfTiles);
}
