namespace Trillium.Kit;

/// <summary>Number of slots in a dock.</summary>
public static class DockSize
{
    public const int Default = 7;
    /// <summary>Including the slot that a booster adds.</summary>
    public const int Max = Default + 1;
}
