namespace Trillium.Board;

/// <summary>What lies over what while a level is played. The tiles on the board have orders of their own, all below these.</summary>
static class DrawOrder
{
    public const int Tray = -30000;
    public const int Slot = Tray + 1;
    /// <summary>What tiles leave behind in the air and what falls off them: over the board, below the tiles themselves.</summary>
    public const int Dust = Dock - 1;
    public const int Dock = 0;
    public const int Flying = 10;
    /// <summary>Triples on their way out, above every other tile.</summary>
    public const int Match = 300;
    public const int Sparks = 400;
}
