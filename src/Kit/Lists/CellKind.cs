namespace Trillium.Kit;

public enum CellKind
{
    Default,
    /// <summary>The current one.</summary>
    Chosen,
    /// <summary>A completed one.</summary>
    Done,
}
