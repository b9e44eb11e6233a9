using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A season of a ranking that is over.</summary>
/// <param name="Document">Where a further page of seasons goes on.</param>
public sealed record SeasonalHistory(string Id, string LeaderboardId, DateTimeOffset StartTime, DateTimeOffset EndTime, Document Document)
{
    public static SeasonalHistory Read(Document season) => new(season.Id, season.Fields.Text("leaderboardId"),
        (season.Fields.Stamp("startTime") ?? default).Date, (season.Fields.Stamp("endTime") ?? default).Date, season);
}
