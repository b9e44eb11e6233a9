namespace Trillium.Kit;

/// <summary>Background of a <see cref="PaperRow{T}"/>.</summary>
public enum RowStyle
{
    Default,
    /// <summary>Highlighted, such as the player's own row.</summary>
    Own,
    /// <summary>For something that is completed or can be claimed.</summary>
    Completed,
}
