using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>The rules of a leaderboard.</summary>
/// <param name="Aggregation">How a new value changes the old one: "last", "minimum", "maximum" or "sum".</param>
/// <param name="Sorting">"desc" if the highest value comes first, otherwise "asc".</param>
public sealed record LeaderboardInfo(string Id, string Name, string Aggregation, string Sorting, int MaxTopRanks)
{
    /// <summary>Rules for the leaderboard's seasons; null if it has none.</summary>
    public SeasonalInfo? Seasonal { get; init; }

    public static LeaderboardInfo Read(Document board)
    {
        var fields = board.Fields;
        return new(board.Id, fields.GetString("name"), fields.GetString("aggregation"), fields.GetString("sorting"),
            (int)fields.GetLong("topItemsLimit"))
        {
            Seasonal = SeasonalInfo.Read(fields.GetFields("seasonal")),
        };
    }
}
