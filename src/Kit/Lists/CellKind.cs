namespace Trillium.Kit;

public enum CellKind
{
    Default,
    /// <summary>For the current item, or one that the player has reached.</summary>
    Highlighted,
    /// <summary>For a completed item.</summary>
    Done,
}
