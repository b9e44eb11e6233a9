namespace Trillium.Board;

/// <summary>Drawing order in a level. Tiles on the board are drawn between <see cref="Slot"/> and <see cref="Dust"/>.</summary>
static class DrawOrder
{
    /// <summary>Background of the dock.</summary>
    public const int Tray = -30000;
    public const int Slot = Tray + 1;
    /// <summary>Trails and debris of tiles: above the board, below flying tiles.</summary>
    public const int Dust = Dock - 1;
    /// <summary>Tiles in the dock and beside it.</summary>
    public const int Dock = 0;
    public const int Flying = 10;
    /// <summary>Triples that leave the dock, above all other tiles.</summary>
    public const int Match = 300;
    public const int Sparks = 400;
}
