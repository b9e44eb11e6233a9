namespace Trillium.Kit;

/// <summary>Background of a <see cref="PaperRow{T}"/>.</summary>
public enum RowStyle
{
    Default,
    /// <summary>For a row that stands out, such as the player's own.</summary>
    Highlighted,
    /// <summary>For something that is completed or can be claimed.</summary>
    Completed,
}
