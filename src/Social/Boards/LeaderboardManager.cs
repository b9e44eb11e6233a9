using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Asks rankings, and tells them what the player has reached. Answers stay fresh for a minute.</summary>
public sealed class LeaderboardManager
{
    public static LeaderboardManager I => Game.Current.Get(() => new LeaderboardManager());

    /// <summary>A push clears it, so that the player's new place is seen.</summary>
    public CachingManager Caching { get; } = new();

    public void GetInfo(string leaderboardId, Action<Answer<LeaderboardInfo>>? callback = null) => Ask(
        new() { ["leaderboardId"] = leaderboardId },
        answer => Caching.Get(Collection.Leaderboard, leaderboardId, LeaderboardInfo.Read, ErrorMessage.LeaderboardLoadFailed, answer),
        listener => listener.OnGetInfo, callback);

    /// <summary>Answers whether it went well.</summary>
    /// <param name="customFields">What others see beside the value: "displayName" and the like.</param>
    /// <param name="filterValue">The country; the player's own when empty.</param>
    public void PushToLeaderboard(string leaderboardId, int value, Fields? customFields = null, string filterValue = "",
        Action<bool>? callback = null)
    {
        var request = customFields?.Copy() ?? [];
        request["leaderboardId"] = leaderboardId;
        request["value"] = (long)value;
        if (filterValue.Length > 0) request["filterValue"] = filterValue;
        CloudFunctionManager.I.Call(CloudFunction.PushLeaderboard, request, answer =>
        {
            if (answer.Succeeded) Caching.Clear();
            callback?.Invoke(answer.Succeeded);
        });
    }

    /// <summary>Answers the place, counted from 0; below 0 for who has none.</summary>
    /// <param name="uid">Whose place; the player's own when empty.</param>
    /// <param name="filtered">Among those of the same country.</param>
    public void GetRank(string leaderboardId, string uid = "", bool filtered = false, Action<Answer<int>>? callback = null) => Call(
        CloudFunction.GetRank, Place(leaderboardId, uid, filtered), answer => (int)answer.Whole("currentRank", -1),
        listener => listener.OnGetCurrentRank, callback);

    /// <summary>Answers whose places are around one.</summary>
    public void GetAroundRanks(string leaderboardId, int count, string uid = "", bool filtered = false,
        Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null)
    {
        var request = Place(leaderboardId, uid, filtered);
        request["count"] = (long)count;
        Call(CloudFunction.GetAroundPlayers, request, answer => LeaderboardRank.ReadAll(answer.List("aroundPlayers")),
            listener => listener.OnGetAroundRanks, callback);
    }

    /// <param name="filter">A country, or "all".</param>
    public void GetTopRanks(string leaderboardId, string filter = "all", Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) => Call(
        CloudFunction.GetTopRanks, new() { ["leaderboardId"] = leaderboardId, ["filterValue"] = filter },
        answer => LeaderboardRank.ReadAll(answer.List("topRanks")), listener => listener.OnGetTopRanks, callback);

    /// <summary>Answers the seasons that are over, the latest first.</summary>
    /// <param name="limit">0 for all.</param>
    /// <param name="startAfter">The last one of the page before.</param>
    public void LoadHistory(string leaderboardId, int limit = 0, SeasonalHistory? startAfter = null,
        Action<Answer<IReadOnlyList<SeasonalHistory>>>? callback = null) => Ask(
        new() { ["leaderboardId"] = leaderboardId, ["limit"] = (long)limit },
        answer => Caching.Find(new Query(Collection.LeaderboardHistory)
            .Where("leaderboardId", Comparison.Equal, leaderboardId).OrderBy("startTime", isDescending: true) with
        {
            Limit = limit > 0 ? limit : null,
            After = startAfter?.Document,
        }, SeasonalHistory.Read, ErrorMessage.LeaderboardLoadHistoryFailed, answer),
        listener => listener.OnLoadHistory, callback);

    /// <summary>Answers who was best in a season that is over.</summary>
    /// <param name="limit">0 for all that are remembered.</param>
    public void LoadHistoryRanks(string leaderboardHistoryId, int limit = 0, Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) => Ask(
        new() { ["leaderboardHistoryId"] = leaderboardHistoryId, ["limit"] = (long)limit },
        answer => Caching.Find(new Query(TopItemsOf(leaderboardHistoryId)).OrderBy("value", isDescending: true) with
        {
            Limit = limit > 0 ? limit : null,
        }, item => LeaderboardRank.Read(item.Fields), ErrorMessage.LeaderboardLoadHistoryRanksFailed, answer),
        listener => listener.OnLoadHistoryRanks, callback);

    /// <summary>Answers the place that somebody had in a season that is over; fails for who had none, or none that is remembered.</summary>
    public void LoadHistoryRank(string leaderboardHistoryId, string uid, Action<Answer<LeaderboardRank>> callback) =>
        Caching.Get(TopItemsOf(leaderboardHistoryId), uid, item => LeaderboardRank.Read(item.Fields),
            ErrorMessage.LeaderboardLoadHistoryRanksFailed, callback);

    static string TopItemsOf(string leaderboardHistoryId) => $"{Collection.LeaderboardHistory}/{leaderboardHistoryId}/TopItems";

    static Fields Place(string leaderboardId, string uid, bool filtered)
    {
        Fields request = new() { ["leaderboardId"] = leaderboardId, ["filtered"] = filtered };
        if (uid.Length > 0) request["uid"] = uid;
        return request;
    }

    void Call<T>(string function, Fields request, Func<Fields, T> read,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> listeners, Action<Answer<T>>? callback) =>
        Ask(request, answer => CloudFunctionManager.I.Call(function, request, result => answer(result.As(read)), Caching), listeners, callback);

    /// <summary>Tells all who listen, and then who asked.</summary>
    static void Ask<T>(Fields request, Action<Action<Answer<T>>> send,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> listeners, Action<Answer<T>>? callback) => send(answer =>
    {
        Guard.Tell("A listener to rankings", listeners(LeaderboardListener.I), told => told(request, answer));
        callback?.Invoke(answer);
    });
}
