using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A closed season of a leaderboard.</summary>
/// <param name="Document">The season's document in the cloud, by which the next page of seasons can be requested.</param>
public sealed record SeasonalHistory(string Id, string LeaderboardId, DateTimeOffset StartTime, DateTimeOffset EndTime, Document Document)
{
    public static SeasonalHistory Read(Document season) => new(season.Id, season.Fields.GetString("leaderboardId"),
        (season.Fields.GetTimestamp("startTime") ?? default).Time, (season.Fields.GetTimestamp("endTime") ?? default).Time, season);
}
