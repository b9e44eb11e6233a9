using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>Rules for the seasons of a leaderboard.</summary>
/// <param name="SeasonLength">Length of a season: "monthly" or "quarterly".</param>
/// <param name="HistoryTopCount">Number of best entries that are all kept when a season closes. Below them, only real players' entries are kept, up
/// to rank 1000.</param>
public sealed record SeasonalInfo(string SeasonLength, int HistoryTopCount)
{
    public static SeasonalInfo? Read(Fields? fields) =>
        fields is null ? null : new(fields.GetString("lifeCycle"), (int)fields.GetLong("historyTopCount"));
}
