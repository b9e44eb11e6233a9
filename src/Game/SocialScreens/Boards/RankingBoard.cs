using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A leaderboard in the cloud. Sends the result of the player or their team to it, and loads the places to show.</summary>
/// <param name="id">Id of the leaderboard in the cloud.</param>
public abstract class RankingBoard(string id)
{
    /// <summary>Number of places to load around the player or team, including their own.</summary>
    const int AroundCount = 11;

    bool isSending;

    public string Id => id;

    /// <summary>Id of the player, or of their team in the ranking of teams. Empty if there is none.</summary>
    public abstract string OwnId { get; }

    /// <summary>Sends the result of the player or their team if the cloud does not know it yet.</summary>
    /// <param name="isForced">Whether to send a score that has not changed.</param>
    protected abstract IEnumerator<Wait> Send(bool isForced);

    /// <param name="onSent">Called when the cloud has received the value.</param>
    protected virtual IEnumerator<Wait> SendValue(int value, Fields details, Action onSent)
    {
        bool? isSent = null;
        LeaderboardManager.I.PushToLeaderboard(id, value, details, callback: success => isSent = success);
        yield return Wait.Until(() => isSent is not null);
        if (isSent == true) onSent();
    }

    /// <summary>Sends the result of the player or their team if the cloud does not know it yet. A request in progress continues even if the caller is
    /// cancelled.</summary>
    /// <param name="isForced">Whether to send a score that has not changed.</param>
    public IEnumerator<Wait> Push(bool isForced = false)
    {
        yield return Wait.Until(() => !isSending);
        yield return Game.Current.Scope.Run(SendIfAvailable(isForced), $"push {id}");
    }

    IEnumerator<Wait> SendIfAvailable(bool isForced)
    {
        // The cloud shows the level in the player's team, too. Members may have chosen a less advanced garden.
        if (SocialAccountData.FindObstacle(SocialAccountData.HasGuild ? 0 : FirebaseRemoteConfigMgr.LeaderboardUnlockLevel) is not null) yield break;
        isSending = true;
        try
        {
            yield return Wait.For(Send(isForced));
        }
        finally
        {
            isSending = false;
        }
    }

    /// <summary>Loads the top of the ranking, followed by the places around the player or their team if the top does not include them. The callback
    /// receives null after a failure.</summary>
    /// <param name="country">Country whose places are included; empty for all countries.</param>
    public IEnumerator<Wait> Load(string country, Action<IReadOnlyList<RankingRow>?> callback)
    {
        yield return Wait.For(Push());
        var isCountryOnly = country.Length > 0;
        var topRequest = new Request<IReadOnlyList<LeaderboardRank>>(onAnswer =>
            LeaderboardManager.I.GetTopRanks(id, isCountryOnly ? country : "all", onAnswer));
        var aroundRequest = OwnId.Length == 0 ? null
            : new Request<IReadOnlyList<LeaderboardRank>>(onAnswer =>
                LeaderboardManager.I.GetAroundRanks(id, AroundCount, OwnId, isCountryOnly, onAnswer));
        yield return topRequest;
        if (aroundRequest is not null) yield return aroundRequest;
        if (!topRequest.Succeeded || aroundRequest is { Succeeded: false })
        {
            callback(null);
            yield break;
        }
        // Leave out places of other countries, because the player's team may be from another country.
        var around = aroundRequest?.Value!.Where(entry => !isCountryOnly || entry.FilterValue == country).ToArray() ?? [];
        callback(CreateRows(topRequest.Value!, around));
    }

    protected RankingRow[] CreateRows(IReadOnlyList<LeaderboardRank> loadedTop, IReadOnlyList<LeaderboardRank> loadedAround)
    {
        var (top, around) = RankMerger.MergeRanks(loadedTop, loadedAround);
        RankingRow[] rows = [.. top.Select((entry, placeIndex) => CreateRow(entry, placeIndex))];
        if (around.Count == 0 || rows.Any(row => row.IsOwn)) return rows;
        return [.. rows, new(rows.Length, null), .. around.Select(entry => CreateRow(entry, entry.CurrentRank ?? 0))];
    }

    RankingRow CreateRow(LeaderboardRank entry, int placeIndex) => new(placeIndex + 1, entry) { IsOwn = entry.Uid == OwnId };
}
