using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A leaderboard in the cloud. Sends the player's results, and loads the ranking.</summary>
/// <param name="id">Id of the leaderboard in the cloud.</param>
public abstract class RankingBoard(string id)
{
    /// <summary>Number of places loaded around the player.</summary>
    const int AroundCount = 11;

    bool isPushing;

    public string Id => id;

    /// <summary>Id of the player's own entry; empty if there is none.</summary>
    public abstract string OwnId { get; }

    /// <summary>Sends the player's result if the cloud does not know it yet.</summary>
    /// <param name="isForced">See <see cref="Push"/>.</param>
    protected abstract IEnumerator<Wait> Send(bool isForced);

    /// <param name="onSent">Called when the cloud has received the value.</param>
    protected IEnumerator<Wait> SendValue(int value, Fields details, Action onSent)
    {
        bool? isSent = null;
        LeaderboardManager.I.PushToLeaderboard(id, value, details, callback: success => isSent = success);
        yield return Wait.Until(() => isSent is not null);
        if (isSent == true) onSent();
    }

    /// <summary>Sends the player's result if the cloud does not know it yet. Continues even if the caller is cancelled. A second call waits for the
    /// first.</summary>
    /// <param name="isForced">Sends a score even if it has not changed, for example with a new name.</param>
    public IEnumerator<Wait> Push(bool isForced = false)
    {
        yield return Wait.Until(() => !isPushing);
        yield return Game.Current.Scope.Run(SendIfAvailable(isForced), $"push {id}");
    }

    IEnumerator<Wait> SendIfAvailable(bool isForced)
    {
        if (SocialAccountData.FindObstacle(FirebaseRemoteConfigMgr.LeaderboardEnable) is not null) yield break;
        isPushing = true;
        try
        {
            yield return Wait.For(Send(isForced));
        }
        finally
        {
            isPushing = false;
        }
    }

    /// <summary>Loads the top of the ranking and, if the player is not in it, the places around the player. The callback receives null if the cloud
    /// does not respond.</summary>
    /// <param name="country">Includes only this country; empty for all.</param>
    public IEnumerator<Wait> Load(string country, Action<IReadOnlyList<RankingRow>?> callback)
    {
        yield return Wait.For(Push());
        var isCountryOnly = country.Length > 0;
        var best = new Reply<IReadOnlyList<LeaderboardRank>>(reply => LeaderboardManager.I.GetTopRanks(id, isCountryOnly ? country : "all", reply));
        var near = OwnId.Length == 0 ? null
            : new Reply<IReadOnlyList<LeaderboardRank>>(reply => LeaderboardManager.I.GetAroundRanks(id, AroundCount, OwnId, isCountryOnly, reply));
        yield return best;
        if (near is not null) yield return near;
        if (!best.Succeeded || near is { Succeeded: false })
        {
            callback(null);
            yield break;
        }
        // The player's team may belong to another country.
        var around = near?.Value!.Where(entry => !isCountryOnly || entry.FilterValue == country).ToArray() ?? [];
        callback(CreateRows(best.Value!, around));
    }

    protected RankingRow[] CreateRows(IReadOnlyList<LeaderboardRank> best, IReadOnlyList<LeaderboardRank> near)
    {
        var (top, around) = DemoExtension.MergeRanks(best, near);
        RankingRow[] rows = [.. top.Select((entry, place) => CreateRow(entry, place))];
        if (around.Count == 0 || rows.Any(row => row.IsOwn)) return rows;
        return [.. rows, new(rows.Length, null), .. around.Select(entry => CreateRow(entry, entry.CurrentRank ?? 0))];
    }

    RankingRow CreateRow(LeaderboardRank entry, int place) => new(place + 1, entry) { IsOwn = entry.Uid == OwnId };
}
