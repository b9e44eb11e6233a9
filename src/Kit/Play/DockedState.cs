namespace Trillium.Kit;

public enum DockedState
{
    /// <summary>Moving into the dock.</summary>
    Flying,
    /// <summary>Moving within the dock.</summary>
    Sliding,
    Resting,
    /// <summary>Part of a match that is being removed.</summary>
    Leaving,
}
