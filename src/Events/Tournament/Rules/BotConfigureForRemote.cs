using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A kind of opponent.</summary>
public sealed record BotConfigureForRemote
{
    /// <summary>The share of its levels that it wins.</summary>
    public float WinRate { get; init; }
    public float AvgMatchesPerHour { get; init; }
    /// <summary>The least and the most that a won level brings it.</summary>
    public float MinScore { get; init; }
    public float MaxScore { get; init; }
    /// <summary>The share of the opponents that are of this kind.</summary>
    public float ActiveRate { get; init; }
    /// <summary>Which share of its levels it has played by evenly spaced moments of the race; empty for one that never slackens.</summary>
    public float[] GrowthCurve { get => field ?? []; init; }

    [JsonIgnore]
    public bool IsValid =>
        WinRate is > 0 and <= 1 && AvgMatchesPerHour is > 0 and <= 60 && ActiveRate is > 0 and <= 1
        && MinScore >= 0 && MinScore <= MaxScore && MaxScore is >= 1 and <= 1000
        && GrowthCurve.Zip(GrowthCurve.Skip(1)).All(points => points.First <= points.Second);

    /// <summary>By when it has played this share of its levels, as a share of the race.</summary>
    public double MomentOf(double share)
    {
        var last = GrowthCurve.Length - 1;
        if (last < 1) return share;
        var next = 1;
        while (next < last && share >= GrowthCurve[next]) next++;
        // Whatever the curve says, all is played at the end.
        double from = GrowthCurve[next - 1], to = next == last ? 1 : GrowthCurve[next];
        return share <= from ? (next - 1d) / last : (next - 1 + (share - from) / (to - from)) / last;
    }
}
