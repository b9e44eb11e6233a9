using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>What a ranking is about.</summary>
/// <param name="Aggregation">What becomes of a new value: "last", "minimum", "maximum" or "sum".</param>
/// <param name="Sorting">"desc" where the highest value comes first, else "asc".</param>
public sealed record LeaderboardInfo(string Id, string Name, string Aggregation, string Sorting, int TopItemsLimit)
{
    /// <summary>Null where it never ends.</summary>
    public SeasonalInfo? Seasonal { get; init; }

    /// <summary>A season is being closed just now: what is read of it may not last.</summary>
    public bool OnProcessing { get; init; }

    public static LeaderboardInfo Read(Document board)
    {
        var fields = board.Fields;
        return new(board.Id, fields.Text("name"), fields.Text("aggregation"), fields.Text("sorting"), (int)fields.Whole("topItemsLimit"))
        {
            Seasonal = SeasonalInfo.Read(fields.Map("seasonal")),
            OnProcessing = fields.Flag("onProcessing"),
        };
    }
}
