using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A kind of opponent.</summary>
public sealed record BotConfigureForRemote
{
    /// <summary>Fraction of its levels that it wins.</summary>
    public float WinRate { get; init; }
    public float AvgMatchesPerHour { get; init; }
    /// <summary>Minimum and maximum points for a won level.</summary>
    public float MinScore { get; init; }
    public float MaxScore { get; init; }
    /// <summary>Fraction of the opponents that are of this kind.</summary>
    public float ActiveRate { get; init; }
    /// <summary>Fractions of its levels that it has played at evenly spaced times of the race. Empty for a constant rate.</summary>
    public float[] GrowthCurve { get => field ?? []; init; }

    [JsonIgnore]
    public bool IsValid =>
        WinRate is > 0 and <= 1 && AvgMatchesPerHour is > 0 and <= 60 && ActiveRate is > 0 and <= 1
        && MinScore >= 0 && MinScore <= MaxScore && MaxScore is >= 1 and <= 1000
        && GrowthCurve.Zip(GrowthCurve.Skip(1)).All(points => points.First <= points.Second);

    /// <summary>Returns when it has played a fraction of its levels, as a fraction of the race.</summary>
    public double GetTime(double playedFraction)
    {
        var last = GrowthCurve.Length - 1;
        if (last < 1) return playedFraction;
        var next = 1;
        while (next < last && playedFraction >= GrowthCurve[next]) next++;
        // All levels are played by the end, even if the curve ends below 1.
        double from = GrowthCurve[next - 1], to = next == last ? 1 : GrowthCurve[next];
        return playedFraction <= from ? (next - 1d) / last : (next - 1 + (playedFraction - from) / (to - from)) / last;
    }
}
