using System.Globalization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The road of a season, built from its settings. One without a <see cref="Fault"/> can be walked to its end.</summary>
public sealed class PassPlan
{
    /// <summary>More steps than anybody takes in a season.</summary>
    const int Most = 100_000;

    public static readonly PassPlan Nothing = new([]);

    public PassPlan(CheckPointEntry?[]? entries)
    {
        CheckPoints = [.. (entries ?? []).Select(entry => entry?.Checkpoint).OfType<CheckPointText>().Select(Build)];
        if (CheckPoints.Length == 0) Fault ??= "it has no checkpoints";
        else if (CheckPoints.Sum(point => (long)point.Target) is <= 0 or > Most) Fault ??= "its missions ask for too little or too much";
    }

    public MissionPassCheckPoint[] CheckPoints { get; }

    /// <summary>Why it cannot be used, for whoever wrote the settings; null when all is well.</summary>
    public string? Fault { get; private set; }

    /// <summary>How many steps lead to its end.</summary>
    public int Length => CheckPoints.Sum(point => point.Target);

    public RoadPosition PositionAfter(int steps) => RoadPosition.After(steps, CheckPoints.Select(point => point.Target));

    /// <summary>What a gift holds; nothing where there is none.</summary>
    public Reward[] ContentOf(PassGift gift) => CheckPoints.ElementAtOrDefault(gift.CheckPoint) is not { } point ? []
        : gift.IsVip ? point.Vip : point.Free;

    MissionPassCheckPoint Build(CheckPointText text)
    {
        if (text.Missions is not { Length: > 0 }) Fault ??= "a checkpoint has no missions";
        return new((text.Missions ?? []).Sum(StepsOf), RewardsOf(text.Free), RewardsOf(text.Vip));
    }

    /// <summary>Only won levels are counted: whatever else a mission asks for, nobody could fulfil it.</summary>
    int StepsOf(string? mission)
    {
        if (mission?.Split(',') is ["L", var count] && int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out var steps)
            && steps <= Most) return steps;
        Fault ??= $"nobody can fulfil the mission \"{mission}\"";
        return 0;
    }

    /// <summary>A newer version may know more kinds of rewards; those that this one does not are left out.</summary>
    Reward[] RewardsOf(string?[]? texts)
    {
        if (texts is null) return [];
        (string?, int)?[] rewards = Array.ConvertAll(texts, RewardText.Read);
        if (rewards.Length == 0 || Array.Exists(rewards, reward => reward is null)) Fault ??= "a checkpoint has rewards that cannot be read";
        return Rewards.I.Read(rewards.OfType<(string?, int)>());
    }
}
