namespace Trillium.Events;

/// <summary>The player's progress in a season of the weekly challenge.</summary>
public sealed record UserProgress
{
    /// <summary>Number of animals found in won levels. They count twice while <see cref="WeeklyChallengeGameEvent.DoubleCollect"/> is
    /// running.</summary>
    public int Collected { get; init; }

    /// <summary>Number of checkpoints whose reward was claimed.</summary>
    public int Paid { get; init; }
}
