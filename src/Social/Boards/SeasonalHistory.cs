using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A closed season of a leaderboard.</summary>
/// <param name="Document">The season's document in the cloud. If it is the last one of a page, the next page begins after it.</param>
public sealed record SeasonalHistory(string Id, string LeaderboardId, DateTimeOffset StartTime, DateTimeOffset EndTime, Document Document)
{
    public static SeasonalHistory Read(Document season) => new(season.Id, season.Fields.GetString("leaderboardId"),
        (season.Fields.GetTimestamp("startTime") ?? default).Time, (season.Fields.GetTimestamp("endTime") ?? default).Time, season);
}
