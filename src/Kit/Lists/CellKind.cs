namespace Trillium.Kit;

public enum CellKind
{
    Default,
    /// <summary>For an item that stands out, such as the current or selected one.</summary>
    Highlighted,
    /// <summary>For a completed item.</summary>
    Done,
}
