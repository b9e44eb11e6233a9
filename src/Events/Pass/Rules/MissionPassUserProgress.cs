using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>The player's progress in one season of the mission pass.</summary>
public sealed record MissionPassUserProgress
{
    /// <summary>Number of steps that the player has walked from the start of the road.</summary>
    public int Steps { get; init; }

    /// <summary>Value of <see cref="Steps"/> when the player last opened the road.</summary>
    public int SeenSteps { get; init; }

    /// <summary>Steps won while the current mission required stars. They count as soon as a mission requires steps.</summary>
    public int WaitingSteps { get; init; }

    /// <summary>How often the player has opened the road.</summary>
    public int OpenCount { get; init; }

    public bool HasPass { get; init; }

    /// <summary>Number of steps that the player has put into the bonus bank in this season.</summary>
    [JsonPropertyName("BonusBankLevel")] public int BankSteps { get; init; }
    /// <summary>The part of <see cref="BankSteps"/> for which the player has already received the rewards.</summary>
    public int BankPaid { get; init; }

    /// <summary>Number of steps in the bonus bank now.</summary>
    [JsonIgnore] public int BonusBankLevel => BankSteps - BankPaid;

    public PassGift[] Claimed { get => field ?? []; init; }
}
