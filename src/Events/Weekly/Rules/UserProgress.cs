namespace Trillium.Events;

/// <summary>The player's progress in a season. Doubled ladybirds count twice.</summary>
public sealed record UserProgress
{
    public int Collected { get; init; }

    /// <summary>Number of checkpoints whose reward was claimed.</summary>
    public int Paid { get; init; }
}
