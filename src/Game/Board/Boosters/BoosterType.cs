namespace Trillium.Board;

/// <summary>The helpers that players collect. The numbers are stored.</summary>
public enum BoosterType
{
    Shuffle = 0,
    Hint = 1,
    ExtraTime = 2,
    Thunder = 3,
    ExtraBox = 4,
    TileReturn = 5,
}
