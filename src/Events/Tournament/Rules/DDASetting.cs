using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Dynamic difficulty adjustment: the result of a race determines how strong the opponents in the next race are.</summary>
public sealed record DDASetting
{
    const int DefaultLeastScore = 20;

    /// <summary>The next race becomes harder if the player's place, divided by the number of participants, is at most this, or if the player was
    /// first.</summary>
    public float MinStable { get; init; }
    /// <summary>The next race becomes easier if the player's place, divided by the number of participants, is at least this.</summary>
    public float MaxStable { get; init; }
    /// <summary>Like <see cref="MaxStable"/>, but the difficulty drops by two levels instead of one. Null to disable this.</summary>
    public float? FarBehind { get; init; }
    /// <summary>Amount by which each difficulty level raises the opponents' win rate.</summary>
    public float WinRateAdjustStep { get; init; }
    /// <summary>Amount by which each difficulty level raises the number of levels that the opponents play per hour.</summary>
    public float MatchRateAdjustStep { get; init; }
    /// <summary>The difficulty level stays between minus this number and this number.</summary>
    public int LimitLevel { get; init; }
    /// <summary>Minimum score in a race for adjusting the difficulty.</summary>
    public int LeastScore { get => field > 0 ? field : DefaultLeastScore; init; }

    [JsonIgnore] public bool IsValid => float.IsFinite(WinRateAdjustStep) && float.IsFinite(MatchRateAdjustStep);

    /// <summary>Formats the effect of a difficulty level for tracking, such as "[10%:50%]".</summary>
    public string Format(int difficulty) =>
        $"[{MathF.Round(100 * WinRateAdjustStep * difficulty)}%:{MathF.Round(100 * MatchRateAdjustStep * difficulty)}%]";

    /// <summary>Returns the difficulty level for the next race, from the current one and the player's result.</summary>
    public int GetNextDifficulty(int current, int place, int participantCount, int score)
    {
        if (score < LeastScore) return current;
        var relativePlace = (float)place / participantCount;
        var next = place == 1 || relativePlace <= MinStable ? current + 1
            : relativePlace >= FarBehind ? current - 2
            : relativePlace >= MaxStable ? current - 1
            : current;
        return Math.Max(-LimitLevel, Math.Min(LimitLevel, next));
    }
}
