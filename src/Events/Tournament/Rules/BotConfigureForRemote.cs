using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A kind of simulated opponent, as configured in the settings.</summary>
public sealed record BotConfigureForRemote
{
    /// <summary>Name for the readers of the settings. The game does not use it.</summary>
    public string? BotName { get; init; }
    /// <summary>Fraction of the played levels that the opponent wins.</summary>
    public float WinRate { get; init; }
    /// <summary>Average number of levels that the opponent plays per hour.</summary>
    public float AvgMatchesPerHour { get; init; }
    /// <summary>Minimum and maximum points for a won level.</summary>
    public float MinScore { get; init; }
    public float MaxScore { get; init; }
    /// <summary>Fraction of the opponents that are of this kind.</summary>
    public float ActiveRate { get; init; }
    /// <summary>Share of its levels that the opponent has played, at evenly spaced times until the end: 0, 0.2, 1 means a fifth at half time. Empty
    /// for a constant rate.</summary>
    public float[] GrowthCurve { get => field ?? []; init; }

    /// <summary>Reason why the kind is invalid, for the log; null if it is valid.</summary>
    [JsonIgnore]
    public string? ValidationError =>
        WinRate is not (> 0 and <= 1) ? "winRate must be above 0 and at most 1"
        : AvgMatchesPerHour is not (> 0 and <= 60) ? "avgMatchesPerHour must be above 0 and at most 60"
        : ActiveRate is not (> 0 and <= 1) ? "activeRate must be above 0 and at most 1"
        : !(MinScore >= 0 && MinScore <= MaxScore && MaxScore is >= 1 and <= 1000)
            ? "minScore must be from 0 to maxScore, and maxScore from 1 to 1000"
        : GrowthCurve.Zip(GrowthCurve.Skip(1)).Any(pair => !(pair.First <= pair.Second)) ? "growthCurve must not fall"
        : null;

    /// <summary>Returns when the opponent has played this fraction of its levels. The result is a fraction of the period: 0 is the start, 1 the
    /// end.</summary>
    public double GetTime(double playedFraction)
    {
        var lastIndex = GrowthCurve.Length - 1;
        if (lastIndex < 1) return playedFraction;
        var index = 1;
        while (index < lastIndex && playedFraction >= GrowthCurve[index]) index++;
        // The last value of the curve always counts as 1.
        double from = GrowthCurve[index - 1], to = index == lastIndex ? 1 : GrowthCurve[index];
        return playedFraction <= from ? (index - 1d) / lastIndex : (index - 1 + (playedFraction - from) / (to - from)) / lastIndex;
    }
}
