namespace Trillium.Kit;

public enum RowKind
{
    Usual,
    /// <summary>The player's own.</summary>
    Own,
    /// <summary>Done, or open to be claimed.</summary>
    Leaf,
}
