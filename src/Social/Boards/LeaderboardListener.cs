using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Hears whatever rankings answer, whoever asked. The first value is what was asked, always with its "leaderboardId".</summary>
public sealed class LeaderboardListener
{
    public static LeaderboardListener I => Game.Current.Get(() => new LeaderboardListener());

    public Action<Fields, Answer<LeaderboardInfo>>? OnGetInfo { get; set; }
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnGetTopRanks { get; set; }
    public Action<Fields, Answer<int>>? OnGetCurrentRank { get; set; }
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnGetAroundRanks { get; set; }
    public Action<Fields, Answer<IReadOnlyList<SeasonalHistory>>>? OnLoadHistory { get; set; }

    /// <summary>Asked with a "leaderboardHistoryId".</summary>
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnLoadHistoryRanks { get; set; }
}
