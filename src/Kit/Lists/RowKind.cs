namespace Trillium.Kit;

public enum RowKind
{
    Default,
    /// <summary>The player's own.</summary>
    Own,
    /// <summary>Completed, or ready to be claimed.</summary>
    Leaf,
}
