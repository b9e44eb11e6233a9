namespace Trillium.Kit;

public enum CellKind
{
    Default,
    /// <summary>For an item that stands out: the current, selected or active one.</summary>
    Highlighted,
    /// <summary>For a completed item.</summary>
    Done,
}
