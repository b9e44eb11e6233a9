namespace Trillium.Events;

/// <summary>What the player has done on the road of this season.</summary>
public sealed record MissionPassUserProgress
{
    /// <summary>How far they have come, counted from the start.</summary>
    public int Steps { get; init; }

    /// <summary>How far they had come when they last looked at the road.</summary>
    public int SeenSteps { get; init; }

    /// <summary>Steps that were won while the road asked for something else. They lead on as soon as it does not any more.</summary>
    public int WaitingSteps { get; init; }

    public int OpenCount { get; init; }

    /// <summary>The steps in the bank.</summary>
    public int BonusBankLevel { get; init; }

    public PassGift[] Claimed { get => field ?? []; init; }
}
