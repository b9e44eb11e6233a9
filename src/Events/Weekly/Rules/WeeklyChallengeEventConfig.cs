using System.Text.Json.Serialization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Configuration of the weekly challenge: its animals, checkpoints and rewards.</summary>
public sealed record WeeklyChallengeEventConfig : DefaultEventConfig
{
    /// <summary>Upper limit of the animals to find in a season.</summary>
    const int MaxAnimals = 100_000;

    /// <summary>Animals that the seasons use in turn, as positions in <see cref="WeeklyAnimal.All"/>, from 1.</summary>
    public int[] Objects { get => field ?? []; init; }

    public CheckPointData[] Checkpoints { get => field ?? []; init; }

    [JsonIgnore]
    public override string? ValidationError =>
        base.ValidationError
        ?? (Objects is not { Length: > 0 } || Array.Exists(Objects, number => number < 1 || number > WeeklyAnimal.All.Count)
            ? "objects must be a list such as [1], with 1 for ladybirds and 2 for butterflies"
            : Checkpoints is not { Length: > 0 } ? "it has no checkpoints"
            : FindError("checkpoints", Checkpoints, point => point.Mission is <= 0 or > MaxAnimals ? $"mission must be from 1 to {MaxAnimals}"
                : point.RewardData.Validate("reward"))
            ?? (Checkpoints.Sum(point => (long)point.Mission) > MaxAnimals ? $"all missions together must be at most {MaxAnimals}" : null));

    public WeeklyAnimal GetAnimal(int turnNumber) => WeeklyAnimal.All[Objects[Math.Max(0, turnNumber - 1) % Objects.Length] - 1];

    /// <summary>Number of animals needed to complete all checkpoints.</summary>
    [JsonIgnore] public int TotalAnimals => Checkpoints.Sum(point => point.Mission);

    /// <summary>Returns the reward of the checkpoint with this index.</summary>
    public Reward GetReward(int index) => RewardData.ToRewards([Checkpoints[index].RewardData])[0];

    /// <summary>Returns the position after finding this number of animals.</summary>
    public RoadPosition GetPosition(int foundCount) => RoadPosition.After(foundCount, Checkpoints.Select(point => point.Mission));
}
