namespace Trillium.Kit;

/// <summary>A tile in the dock, and the movement of its picture.</summary>
public sealed class SlotCase<TTile>(TTile tile)
{
    public TTile Tile { get; } = tile;

    public DockedState State { get; set; } = DockedState.Flying;

    /// <summary>Position in the dock where the picture is or to which it is moving; -1 before it moves.</summary>
    public int Slot { get; set; } = -1;
}
