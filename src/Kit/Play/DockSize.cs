namespace Trillium.Kit;

/// <summary>Number of slots in a dock.</summary>
public static class DockSize
{
    public const int Default = 7;
    /// <summary>Including the slot that a booster adds.</summary>
    public const int Max = Default + 1;

    /// <summary>Number of free slots after a revive.</summary>
    const int FreeAfterRevive = 3;

    /// <summary>Returns how many tiles a revive removes from a full dock. A pair can fill it with one tile more than there are slots.</summary>
    public static int GetReviveCount(int tileCount, int slotCount) => tileCount - slotCount + FreeAfterRevive;
}
