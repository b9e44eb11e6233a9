using System.Globalization;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The road of a season with its checkpoints, built from the settings.</summary>
public sealed class PassPlan
{
    /// <summary>Maximum length of the road, in steps.</summary>
    const int MaxLength = 100_000;

    public static PassPlan Empty => new([]);

    public PassPlan(CheckPointEntry?[]? entries, MissionPassConfigData? data = null)
    {
        Data = data ?? new();
        Bank = new(Data.BonusBankValueNeededPerClaim, ParseRewards(Data.BonusBankRewards, "BonusBankRewards"));
        CheckPoints =
        [
            .. (entries ?? []).Select((entry, i) => entry?.Checkpoint is { } text ? ParseCheckPoint(text, $"checkpoints #{i + 1}") : null)
                .OfType<MissionPassCheckPoint>(),
        ];
        if (Bank.Content.Length == 0) ValidationError ??= $"BonusBankRewards must contain one of the rewards {Rewards.I.KnownCodes}";
        if (CheckPoints.Length == 0) ValidationError ??= "it has no checkpoints";
        else if (CheckPoints.Sum(point => (long)point.Target) is <= 0 or > MaxLength)
            ValidationError ??= $"all missions together must require from 1 to {MaxLength} steps";
    }

    public MissionPassCheckPoint[] CheckPoints { get; }

    /// <summary>Names, texts and bonus bank from the settings, with defaults for missing values.</summary>
    public MissionPassConfigData Data { get; }

    public BonusBank Bank { get; }

    /// <summary>Reason why the settings are invalid, for the log; null if they are valid.</summary>
    public string? ValidationError { get; private set; }

    /// <summary>Number of steps from the start to the end of the road.</summary>
    public int Length => CheckPoints.Sum(point => point.Target);

    /// <summary>All missions in order, each with the total number of steps at its end.</summary>
    public IEnumerable<(PassMission Mission, int End)> Missions
    {
        get
        {
            var end = 0;
            foreach (var mission in CheckPoints.SelectMany(point => point.Missions)) yield return (mission, end += mission.Count);
        }
    }

    /// <summary>Replaces the placeholders that <see cref="MissionPassConfigData"/> describes. Says "gifts" if the bank pays no coins.</summary>
    public string Format(string text) => (Bank.Coins > 0 ? text : text.Replace("X2 coins", "gifts"))
        .Replace("{0}", Data.RewardPassName).Replace("{1}", Data.BonusBankName).Replace("X1", $"{CheckPoints.Length - 1}")
        .Replace("X2", NumberLabel.GroupThousands(Bank.Coins)).Replace("X3", $"{Bank.RequiredSteps}");

    public RoadPosition GetPosition(int steps) => RoadPosition.After(steps, CheckPoints.Select(point => point.Target));

    /// <summary>Whether this road equals the other one, with additional checkpoints at its end.</summary>
    public bool Extends(PassPlan other) =>
        CheckPoints.Length > other.CheckPoints.Length && other.CheckPoints.Zip(CheckPoints).All(pair => pair.First.ContentEquals(pair.Second))
        && Bank.RequiredSteps == other.Bank.RequiredSteps && Bank.Content.SequenceEqual(other.Bank.Content);

    /// <summary>Returns the rewards of a gift; empty if there is no such gift.</summary>
    public Reward[] GetRewards(PassGift gift) => CheckPoints.ElementAtOrDefault(gift.CheckPoint) is not { } point ? []
        : gift.IsVip ? point.Vip : point.Free;

    /// <param name="place">Where the settings contain the text, for messages.</param>
    MissionPassCheckPoint ParseCheckPoint(CheckPointText text, string place)
    {
        if (text.Missions is not { Length: > 0 }) ValidationError ??= $"{place} has no missions such as [\"L,4\"]";
        var missions = (text.Missions ?? []).Select(mission => ParseMission(mission, place));
        return new([.. missions], ParseRewards(text.Free, place), ParseRewards(text.Vip, place));
    }

    /// <summary>Parses a mission, which requires either steps or stars.</summary>
    PassMission ParseMission(string? text, string place)
    {
        var (digits, item) = text?.Split(',') switch
        {
            ["L", var steps] => (steps, ""),
            ["C", var stars, PassMission.Star] => (stars, PassMission.Star),
            _ => ("", ""),
        };
        if (int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number <= MaxLength) return new(number, item);
        ValidationError ??= $"in {place}, the mission \"{text}\" must be written like \"L,4\" for steps or \"C,20,star\" for stars";
        return default;
    }

    /// <summary>Parses rewards. Skips kinds that only newer versions of the game know.</summary>
    Reward[] ParseRewards(string?[]? texts, string place)
    {
        if (texts is null) return [];
        (string?, int)?[] rewards = Array.ConvertAll(texts, RewardText.Read);
        if (rewards.Length == 0) ValidationError ??= $"{place} has an empty list of rewards";
        if (Array.IndexOf(rewards, null) is >= 0 and var index)
            ValidationError ??= $"in {place}, the reward \"{texts[index]}\" must be written like \"C,50\"";
        return Rewards.I.Read(rewards.OfType<(string?, int)>());
    }
}
