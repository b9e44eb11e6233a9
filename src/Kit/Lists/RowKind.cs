namespace Trillium.Kit;

public enum RowKind
{
    Default,
    /// <summary>Highlighted, such as the player's own row.</summary>
    Own,
    /// <summary>For something that is completed or can be claimed.</summary>
    Completed,
}
