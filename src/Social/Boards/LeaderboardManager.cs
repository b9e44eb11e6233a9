using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Reads leaderboards and sends the player's results. Caches what it reads for up to a minute.</summary>
public sealed class LeaderboardManager
{
    public static LeaderboardManager I => Game.Current.Get(() => new LeaderboardManager());

    /// <summary>Cleared after a value was sent, so that the player's new rank is visible.</summary>
    public CachingManager Caching { get; } = new();

    public void GetInfo(string leaderboardId, Action<Answer<LeaderboardInfo>>? callback = null) => SendAndNotify(
        new() { ["leaderboardId"] = leaderboardId },
        onAnswer => Caching.Get(Collection.Leaderboard, leaderboardId, LeaderboardInfo.Read, ErrorMessage.LeaderboardLoadFailed, onAnswer),
        listener => listener.OnGetInfo, callback);

    /// <summary>Sends a value of the player, or of their team, to a leaderboard.</summary>
    /// <param name="value">For a leaderboard that sums values, such as the stars, only the increase.</param>
    /// <param name="customFields">Further fields of the request, such as a "reportId", by which the cloud detects a repeated request.</param>
    /// <param name="filterValue">Country of the entry, by which others can filter. If empty, the player's own.</param>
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

    /// <summary>Gets the rank of a player or team, counted from 0. Negative if they have no entry.</summary>
    /// <param name="uid">Id of the player or team. If empty, the signed-in player or their team.</param>
    /// <param name="isCountryOnly">Whether to count only entries of the same country.</param>
    public void GetRank(string leaderboardId, string uid = "", bool isCountryOnly = false, Action<Answer<int>>? callback = null) => Call(
        CloudFunction.GetRank, CreateRankRequest(leaderboardId, uid, isCountryOnly), fields => (int)fields.GetLong("currentRank", -1),
        listener => listener.OnGetCurrentRank, callback);

    /// <summary>Gets the entry of a player or team and those around it, at most <paramref name="count"/> in total.</summary>
    public void GetAroundRanks(string leaderboardId, int count, string uid = "", bool isCountryOnly = false,
        Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null)
    {
        var request = CreateRankRequest(leaderboardId, uid, isCountryOnly);
        request["count"] = (long)count;
        Call(CloudFunction.GetAroundPlayers, request, fields => LeaderboardRank.ReadAll(fields.GetList("aroundPlayers")),
            listener => listener.OnGetAroundRanks, callback);
    }

    /// <param name="filter">Country whose entries are returned, or "all".</param>
    public void GetTopRanks(string leaderboardId, string filter = "all", Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) => Call(
        CloudFunction.GetTopRanks, new() { ["leaderboardId"] = leaderboardId, ["filterValue"] = filter },
        fields => LeaderboardRank.ReadAll(fields.GetList("topRanks")), listener => listener.OnGetTopRanks, callback);

    /// <summary>Gets the closed seasons, latest first.</summary>
    /// <param name="limit">Maximum number of seasons; 0 for the cloud's own limit.</param>
    /// <param name="startAfter">Last season of the previous page; null for the first page.</param>
    public void LoadHistory(string leaderboardId, int limit = 0, SeasonalHistory? startAfter = null,
        Action<Answer<IReadOnlyList<SeasonalHistory>>>? callback = null) => SendAndNotify(
        new() { ["leaderboardId"] = leaderboardId, ["limit"] = (long)limit },
        onAnswer => Caching.Find(new Query(Collection.LeaderboardHistory)
            .Where("leaderboardId", Comparison.Equal, leaderboardId).OrderBy("startTime", isDescending: true) with
        {
            Limit = limit > 0 ? limit : null,
            After = startAfter?.Document,
        }, SeasonalHistory.Read, ErrorMessage.LeaderboardLoadHistoryFailed, onAnswer),
        listener => listener.OnLoadHistory, callback);

    /// <summary>Gets the entries with the highest values in a closed season.</summary>
    /// <param name="limit">Maximum number of entries; 0 for the cloud's own limit.</param>
    public void LoadHistoryRanks(string leaderboardHistoryId, int limit = 0, Action<Answer<IReadOnlyList<LeaderboardRank>>>? callback = null) =>
        SendAndNotify(
            new() { ["leaderboardHistoryId"] = leaderboardHistoryId, ["limit"] = (long)limit },
            onAnswer => Caching.Find(new Query(GetTopItemsPath(leaderboardHistoryId)).OrderBy("value", isDescending: true) with
            {
                Limit = limit > 0 ? limit : null,
            }, item => LeaderboardRank.Read(item.Fields), ErrorMessage.LeaderboardLoadHistoryRanksFailed, onAnswer),
            listener => listener.OnLoadHistoryRanks, callback);

    /// <summary>Gets a player's entry in a closed season. Fails if none was kept.</summary>
    public void LoadHistoryRank(string leaderboardHistoryId, string uid, Action<Answer<LeaderboardRank>> callback) =>
        Caching.Get(GetTopItemsPath(leaderboardHistoryId), uid, item => LeaderboardRank.Read(item.Fields),
            ErrorMessage.LeaderboardLoadHistoryRanksFailed, callback);

    static string GetTopItemsPath(string leaderboardHistoryId) => $"{Collection.LeaderboardHistory}/{leaderboardHistoryId}/TopItems";

    static Fields CreateRankRequest(string leaderboardId, string uid, bool isCountryOnly)
    {
        Fields request = new() { ["leaderboardId"] = leaderboardId, ["filtered"] = isCountryOnly };
        if (uid.Length > 0) request["uid"] = uid;
        return request;
    }

    void Call<T>(string function, Fields request, Func<Fields, T> read,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> getEvent, Action<Answer<T>>? callback) =>
        SendAndNotify(
            request, onAnswer => CloudFunctionManager.I.Call(function, request, result => onAnswer(result.Convert(read)), Caching),
            getEvent, callback);

    /// <summary>Sends a request. When the answer arrives, raises the event of <see cref="LeaderboardListener"/>, then calls back.</summary>
    static void SendAndNotify<T>(Fields request, Action<Action<Answer<T>>> send,
        Func<LeaderboardListener, Action<Fields, Answer<T>>?> getEvent, Action<Answer<T>>? callback) => send(answer =>
    {
        SafeCall.Raise("A listener to rankings", getEvent(LeaderboardListener.I), handler => handler(request, answer));
        callback?.Invoke(answer);
    });
}
