using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>The length of a leaderboard's seasons.</summary>
/// <param name="LifeCycle">"monthly" or "quarterly".</param>
/// <param name="HistoryTopCount">Number of top entries that are kept.</param>
public sealed record SeasonalInfo(string LifeCycle, int HistoryTopCount)
{
    public static SeasonalInfo? Read(Fields? fields) =>
        fields is null ? null : new(fields.GetString("lifeCycle"), (int)fields.GetLong("historyTopCount"));
}
