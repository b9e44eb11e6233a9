using System.Text.Json.Serialization;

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

    public bool HasPass { get; init; }

    /// <summary>All steps that ever came into the bank, and those of them that were paid.</summary>
    [JsonPropertyName("BonusBankLevel")] public int BankSteps { get; init; }
    public int BankPaid { get; init; }

    /// <summary>The steps in the bank.</summary>
    [JsonIgnore] public int BonusBankLevel => BankSteps - BankPaid;

    public PassGift[] Claimed { get => field ?? []; init; }
}
