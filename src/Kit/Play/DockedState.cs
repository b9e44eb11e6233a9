namespace Trillium.Kit;

public enum DockedState
{
    /// <summary>On its way from the board.</summary>
    Flying,
    /// <summary>On its way from one place to another.</summary>
    Sliding,
    Resting,
    /// <summary>One of a triple that is being removed.</summary>
    Leaving,
}
