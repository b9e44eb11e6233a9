using System.Globalization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The road of a season, built from its settings. One without a <see cref="Fault"/> can be walked to its end.</summary>
public sealed class PassPlan
{
    /// <summary>More steps than anybody takes in a season.</summary>
    const int Most = 100_000;

    public static PassPlan Nothing => new([]);

    public PassPlan(CheckPointEntry?[]? entries, MissionPassConfigData? data = null)
    {
        Data = data ?? new();
        Bank = new(Data.BonusBankValueNeededPerClaim, RewardsOf(Data.BonusBankRewards));
        CheckPoints = [.. (entries ?? []).Select(entry => entry?.Checkpoint).OfType<CheckPointText>().Select(Build)];
        if (Bank.Content.Length == 0) Fault ??= "its bank pays nothing";
        if (CheckPoints.Length == 0) Fault ??= "it has no checkpoints";
        else if (CheckPoints.Sum(point => (long)point.Target) is <= 0 or > Most) Fault ??= "its missions ask for too little or too much";
    }

    public MissionPassCheckPoint[] CheckPoints { get; }

    public MissionPassConfigData Data { get; }

    public BonusBank Bank { get; }

    /// <summary>Why it cannot be used, for whoever wrote the settings; null when all is well.</summary>
    public string? Fault { get; private set; }

    /// <summary>How many steps lead to its end.</summary>
    public int Length => CheckPoints.Sum(point => point.Target);

    /// <summary>All missions in their order, each with the steps that lead to its end.</summary>
    public IEnumerable<(PassMission Mission, int End)> Missions
    {
        get
        {
            var end = 0;
            foreach (var mission in CheckPoints.SelectMany(point => point.Missions)) yield return (mission, end += mission.Count);
        }
    }

    /// <summary>Fills names and numbers into words of the <see cref="Data"/>.</summary>
    public string Write(string text) => text.Replace("{0}", Data.RewardPassName).Replace("{1}", Data.BonusBankName)
        .Replace("X1", $"{CheckPoints.Length - 1}")
        .Replace("X2", $"{Bank.Content.Sum(reward => reward.Quantity)}").Replace("X3", $"{Bank.Steps}");

    public RoadPosition PositionAfter(int steps) => RoadPosition.After(steps, CheckPoints.Select(point => point.Target));

    /// <summary>Whether it is the same road, with more check points at its end.</summary>
    public bool GoesOnAfter(PassPlan other) =>
        CheckPoints.Length > other.CheckPoints.Length && other.CheckPoints.Zip(CheckPoints).All(pair => pair.First.IsLike(pair.Second))
        && Bank.Steps == other.Bank.Steps && Bank.Content.SequenceEqual(other.Bank.Content);

    /// <summary>What a gift holds; nothing where there is none.</summary>
    public Reward[] ContentOf(PassGift gift) => CheckPoints.ElementAtOrDefault(gift.CheckPoint) is not { } point ? []
        : gift.IsVip ? point.Vip : point.Free;

    MissionPassCheckPoint Build(CheckPointText text)
    {
        if (text.Missions is not { Length: > 0 }) Fault ??= "a checkpoint has no missions";
        return new([.. (text.Missions ?? []).Select(Read)], RewardsOf(text.Free), RewardsOf(text.Vip));
    }

    /// <summary>Levels bring steps and stars: whatever else a mission asks for, nobody could fulfil it.</summary>
    PassMission Read(string? mission)
    {
        var (count, item) = mission?.Split(',') switch
        {
            ["L", var steps] => (steps, ""),
            ["C", var things, PassMission.Star] => (things, PassMission.Star),
            _ => ("", ""),
        };
        if (int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number <= Most) return new(number, item);
        Fault ??= $"nobody can fulfil the mission \"{mission}\"";
        return default;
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
