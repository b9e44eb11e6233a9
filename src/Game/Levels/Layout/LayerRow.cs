namespace Trillium.Levels;

public sealed record LayerRow(CellData[] Cells)
{
    public int AmountOfCells => Cells.Length;

    public int GetAmountOfFilledCells() => Cells.Sum(cell => cell.AmountOfTiles);
}
