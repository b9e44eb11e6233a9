namespace Trillium.Levels;

/// <summary>A layer of cells. Row 0 is the lowest on the screen.</summary>
public sealed record Layer(LayerRow[] Rows)
{
    public int AmountOfRows => Rows.Length;

    /// <summary>Number of cells in a row.</summary>
    public int AmountOfColumns => Rows.Length == 0 ? 0 : Rows[0].AmountOfCells;

    public LayerRow this[int y] => Rows[y];

    /// <summary>Returns the number of tiles, including those in stacks.</summary>
    public int GetAmountOfFilledCells() => Rows.Sum(row => row.GetAmountOfFilledCells());
}
