using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>How long the seasons of a ranking are.</summary>
/// <param name="LifeCycle">"monthly" or "quarterly".</param>
/// <param name="HistoryTopCount">How many of the best are remembered.</param>
public sealed record SeasonalInfo(string LifeCycle, int HistoryTopCount)
{
    public static SeasonalInfo? Read(Fields? fields) =>
        fields is null ? null : new(fields.Text("lifeCycle"), (int)fields.Whole("historyTopCount"));
}
