using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Reads leaderboards and sends the player's results. Answers are cached for a minute.</summary>
public sealed class LeaderboardManager
{
    public static LeaderboardManager I => Game.Current.Get(() => new LeaderboardManager());

    /// <summary>Cleared when a value is sent, so that the player's new rank is visible.</summary>
    public CachingManager Caching { get; } = new();

    public void GetInfo(string leaderboardId, Action<Answer<LeaderboardInfo>>? callback = null) => SendAndNotify(
        new() { ["leaderboardId"] = leaderboardId },
        answer => Caching.Get(Collection.Leaderboard, leaderboardId, LeaderboardInfo.Read, ErrorMessage.LeaderboardLoadFailed, answer),
        listener => listener.OnGetInfo, callback);

    /// <summary>Sends a value. The callback receives whether it has succeeded.</summary>
    /// <param name="customFields">Fields that others see with the value, such as "displayName". If the leaderboard adds up values, a "reportId" makes
    /// sure that a value counts once even if it is sent again.</param>
    /// <param name="filterValue">The country. If empty, the player's own.</param>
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

    /// <summary>Gets a rank, counted from 0. Negative if there is none.</summary>
    /// <param name="uid">The player. If empty, the signed-in one.</param>
    /// <param name="filtered">Whether to count only players of the same country.</param>
    public void GetRank(string leaderboardId, string uid = "", bool filtered = false, Action<Answer<int>>? callback = null) => Call(
        CloudFunction.GetRank, CreateRankRequest(leaderboardId, uid, filtered), answer => (int)answer.GetLong("currentRank", -1),
        listener => listener.OnGetCurrentRank, callback);

    /// <summary>Gets the entries around a player.</summary>
    public void GetAroundRanks(string leaderboardId, int count, string uid = "", bool filtered = false,
        Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null)
    {
        var request = CreateRankRequest(leaderboardId, uid, filtered);
        request["count"] = (long)count;
        Call(CloudFunction.GetAroundPlayers, request, answer => LeaderboardRank.ReadAll(answer.GetList("aroundPlayers")),
            listener => listener.OnGetAroundRanks, callback);
    }

    /// <param name="filter">A country, or "all".</param>
    public void GetTopRanks(string leaderboardId, string filter = "all", Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) => Call(
        CloudFunction.GetTopRanks, new() { ["leaderboardId"] = leaderboardId, ["filterValue"] = filter },
        answer => LeaderboardRank.ReadAll(answer.GetList("topRanks")), listener => listener.OnGetTopRanks, callback);

    /// <summary>Gets the closed seasons, latest first.</summary>
    /// <param name="limit">0 for all.</param>
    /// <param name="startAfter">The last season of the previous page.</param>
    public void LoadHistory(string leaderboardId, int limit = 0, SeasonalHistory? startAfter = null,
        Action<Answer<IReadOnlyList<SeasonalHistory>>>? callback = null) => SendAndNotify(
        new() { ["leaderboardId"] = leaderboardId, ["limit"] = (long)limit },
        answer => Caching.Find(new Query(Collection.LeaderboardHistory)
            .Where("leaderboardId", Comparison.Equal, leaderboardId).OrderBy("startTime", isDescending: true) with
        {
            Limit = limit > 0 ? limit : null,
            After = startAfter?.Document,
        }, SeasonalHistory.Read, ErrorMessage.LeaderboardLoadHistoryFailed, answer),
        listener => listener.OnLoadHistory, callback);

    /// <summary>Gets the best entries of a closed season.</summary>
    /// <param name="limit">0 for all that were kept.</param>
    public void LoadHistoryRanks(string leaderboardHistoryId, int limit = 0, Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) =>
        SendAndNotify(
            new() { ["leaderboardHistoryId"] = leaderboardHistoryId, ["limit"] = (long)limit },
            answer => Caching.Find(new Query(GetTopItemsPath(leaderboardHistoryId)).OrderBy("value", isDescending: true) with
            {
                Limit = limit > 0 ? limit : null,
            }, item => LeaderboardRank.Read(item.Fields), ErrorMessage.LeaderboardLoadHistoryRanksFailed, answer),
            listener => listener.OnLoadHistoryRanks, callback);

    /// <summary>Gets a player's entry in a closed season. Fails if none was kept.</summary>
    public void LoadHistoryRank(string leaderboardHistoryId, string uid, Action<Answer<LeaderboardRank>> callback) =>
        Caching.Get(GetTopItemsPath(leaderboardHistoryId), uid, item => LeaderboardRank.Read(item.Fields),
            ErrorMessage.LeaderboardLoadHistoryRanksFailed, callback);

    static string GetTopItemsPath(string leaderboardHistoryId) => $"{Collection.LeaderboardHistory}/{leaderboardHistoryId}/TopItems";

    static Fields CreateRankRequest(string leaderboardId, string uid, bool filtered)
    {
        Fields request = new() { ["leaderboardId"] = leaderboardId, ["filtered"] = filtered };
        if (uid.Length > 0) request["uid"] = uid;
        return request;
    }

    void Call<T>(string function, Fields request, Func<Fields, T> read,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> listeners, Action<Answer<T>>? callback) =>
        SendAndNotify(request, answer => CloudFunctionManager.I.Call(function, request, result => answer(result.Convert(read)), Caching), listeners,
            callback);

    /// <summary>Raises the event, then calls back.</summary>
    static void SendAndNotify<T>(Fields request, Action<Action<Answer<T>>> send,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> listeners, Action<Answer<T>>? callback) => send(answer =>
    {
        SafeCall.Raise("A listener to rankings", listeners(LeaderboardListener.I), handler => handler(request, answer));
        callback?.Invoke(answer);
    });
}
