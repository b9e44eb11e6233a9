using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Dynamic difficulty adjustment: players who finish far in front meet faster opponents in the next race.</summary>
public sealed record DDASetting
{
    const int DefaultLeastScore = 20;

    /// <summary>Places as fractions of all places: up to the first value the next race becomes harder, from the second value on easier.</summary>
    public float MinStable { get; init; }
    public float MaxStable { get; init; }
    /// <summary>Fraction from which on the difficulty drops by two levels; null to disable this.</summary>
    public float? FarBehind { get; init; }
    /// <summary>Increase per difficulty level of the opponents' win rate and of their levels per hour.</summary>
    public float WinRateAdjustStep { get; init; }
    public float MatchRateAdjustStep { get; init; }
    public int LimitLevel { get; init; }
    /// <summary>Minimum score for adjusting the difficulty. A race with a lower one says nothing about the player's skill.</summary>
    public int LeastScore { get => field > 0 ? field : DefaultLeastScore; init; }

    [JsonIgnore] public bool IsValid => float.IsFinite(WinRateAdjustStep) && float.IsFinite(MatchRateAdjustStep);

    /// <summary>Formats the effect of a difficulty level for tracking, such as "[10%:50%]".</summary>
    public string Format(int level) => $"[{MathF.Round(100 * WinRateAdjustStep * level)}%:{MathF.Round(100 * MatchRateAdjustStep * level)}%]";

    /// <summary>Returns the difficulty level after a race.</summary>
    public int GetNextLevel(int level, int place, int runners, int score)
    {
        if (score < LeastScore) return level;
        var share = (float)place / runners;
        var next = place == 1 || share <= MinStable ? level + 1 : share >= FarBehind ? level - 2 : share >= MaxStable ? level - 1 : level;
        return Math.Max(-LimitLevel, Math.Min(LimitLevel, next));
    }
}
