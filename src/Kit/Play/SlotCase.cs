namespace Trillium.Kit;

/// <summary>One tile of the dock: the place it has, and how far its picture has come.</summary>
public sealed class SlotCase<TTile>(TTile tile)
{
    public TTile Tile { get; } = tile;

    public DockedState State { get; set; } = DockedState.Flying;

    /// <summary>The place its picture stands on or is on its way to; -1 before it is sent anywhere.</summary>
    public int Slot { get; set; } = -1;
}
