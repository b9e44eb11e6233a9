using System.Text.Json.Serialization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>What a week asks for and pays.</summary>
public sealed record WeeklyChallengeEventConfig : DefaultEventConfig
{
    /// <summary>More than anybody finds in a season.</summary>
    const int Most = 100_000;

    /// <summary>The guests that seasons take in turn, by their numbers in <see cref="WeekLook.All"/>, from 1.</summary>
    public int[] Objects { get => field ?? []; init; }

    public CheckPointData[] Checkpoints { get => field ?? []; init; }

    [JsonIgnore]
    public override string? Fault =>
        base.Fault
        ?? (Objects is not { Length: > 0 } || Array.Exists(Objects, look => look < 1 || look > WeekLook.All.Count)
            ? "there is no such look in objects"
            : Checkpoints is not { Length: > 0 } ? "it has no checkpoints"
            : Array.Exists(Checkpoints, point => point.Mission is <= 0 or > Most) || Checkpoints.Sum(point => (long)point.Mission) > Most
                ? "a checkpoint asks for too little or too much"
            : Array.Exists(Checkpoints, point => RewardData.Read([point.Pays]) is []) ? "a checkpoint has no reward"
            : null);

    public WeekLook LookOf(int season) => WeekLook.All[Objects[Math.Max(0, season - 1) % Objects.Length] - 1];

    /// <summary>How many guests fill all check points.</summary>
    [JsonIgnore] public int Total => Checkpoints.Sum(point => point.Mission);

    /// <summary>What a check point pays.</summary>
    public Reward RewardOf(int checkPoint) => RewardData.Read([Checkpoints[checkPoint].Pays])[0];

    /// <summary>Where somebody stands who has found this many.</summary>
    public RoadPosition PositionAfter(int found) => RoadPosition.After(found, Checkpoints.Select(point => point.Mission));
}
