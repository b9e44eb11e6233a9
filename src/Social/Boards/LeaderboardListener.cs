using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events for the answers that <see cref="LeaderboardManager"/> receives. Handlers get the fields of the request and its answer.</summary>
public sealed class LeaderboardListener
{
    public static LeaderboardListener I => Game.Current.Get(() => new LeaderboardListener());

    public Action<Fields, Answer<LeaderboardInfo>>? OnGetInfo { get; set; }
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnGetTopRanks { get; set; }
    /// <summary>The answer contains a rank counted from 0. Negative if there is no entry.</summary>
    public Action<Fields, Answer<int>>? OnGetCurrentRank { get; set; }
    /// <summary>The answer contains the entry of a player or team, and those around it.</summary>
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnGetAroundRanks { get; set; }
    public Action<Fields, Answer<IReadOnlyList<SeasonalHistory>>>? OnLoadHistory { get; set; }

    /// <summary>The request contains the "leaderboardHistoryId" of a closed season, instead of a "leaderboardId".</summary>
    public Action<Fields, Answer<IReadOnlyList<LeaderboardRank>>>? OnLoadHistoryRanks { get; set; }
}
