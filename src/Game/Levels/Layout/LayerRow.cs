namespace Trillium.Levels;

public sealed record LayerRow(CellData[] Cells)
{
    public int AmountOfCells => Cells.Length;

    public bool this[int x] => Cells[x].IsFilled;

    public int GetAmountOfFilledCells() => Cells.Sum(cell => cell.AmountOfTiles);
}
