using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>How opponents follow the player's last places: whoever ends far in front meets faster ones next time.</summary>
public sealed record DDASetting
{
    const int UsualLeastScore = 20;

    /// <summary>The share of the places, from the first, that makes the next race harder, and the one from which on it is made easier.</summary>
    public float MinStable { get; init; }
    public float MaxStable { get; init; }
    /// <summary>The share from which on it is made easier by two levels at once; null for none.</summary>
    public float? FarBehind { get; init; }
    /// <summary>What a level of difficulty adds to the share of levels that opponents win, and to how many they play in an hour.</summary>
    public float WinRateAdjustStep { get; init; }
    public float MatchRateAdjustStep { get; init; }
    public int LimitLevel { get; init; }
    /// <summary>Below this score a race says nothing about the player.</summary>
    public int LeastScore { get => field > 0 ? field : UsualLeastScore; init; }

    [JsonIgnore] public bool IsValid => float.IsFinite(WinRateAdjustStep) && float.IsFinite(MatchRateAdjustStep);

    /// <summary>What a level of difficulty changes, as "[10%:50%]".</summary>
    public string Write(int level) => $"[{MathF.Round(100 * WinRateAdjustStep * level)}%:{MathF.Round(100 * MatchRateAdjustStep * level)}%]";

    /// <summary>The difficulty after a race.</summary>
    public int Next(int level, int place, int runners, int score)
    {
        if (score < LeastScore) return level;
        var share = (float)place / runners;
        var next = place == 1 || share <= MinStable ? level + 1 : share >= FarBehind ? level - 2 : share >= MaxStable ? level - 1 : level;
        return Math.Max(-LimitLevel, Math.Min(LimitLevel, next));
    }
}
