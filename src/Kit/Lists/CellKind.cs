namespace Trillium.Kit;

public enum CellKind
{
    Default,
    /// <summary>The current or a reached one.</summary>
    Highlighted,
    /// <summary>A completed one.</summary>
    Done,
}
