namespace Trillium.Events;

/// <summary>What the player has found in this season; doubled ones count twice.</summary>
public sealed record UserProgress
{
    public int Collected { get; init; }

    /// <summary>How many check points were paid.</summary>
    public int Paid { get; init; }
}
