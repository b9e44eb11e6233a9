using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A ranking as the game uses it: it is told what was reached when that has changed, and then asked who stands where.</summary>
/// <param name="id">The cloud's name for it.</param>
public abstract class RankingBoard(string id)
{
    const int Around = 11;

    readonly Stored<int> lastPush = new($"SSVA{id}", -1, Fate.Progress);

    bool isPushing;

    /// <summary>What the cloud was told last; below 0 for nothing.</summary>
    protected int Told { get => lastPush.Value; set => lastPush.Value = value; }

    public string Id => id;

    /// <summary>Whose place is the player's own; empty for nobody's.</summary>
    public abstract string OwnId { get; }

    /// <summary>Finds out what was reached; null where there is nothing to tell.</summary>
    protected abstract IEnumerator<Wait> Measure(Action<int?> answer);

    public void Forget() => lastPush.Delete();

    /// <summary>Whether a new number is worth telling.</summary>
    protected abstract bool IsNews(int score, int last);

    protected virtual void OnTold(int score) => Told = score;

    /// <summary>What others see beside it.</summary>
    protected virtual Fields Describe() => [];

    /// <summary>Tells the cloud what was reached, if that is news. Once begun it goes on without whoever asked, and those who ask meanwhile
    /// wait for it.</summary>
    /// <param name="isForced">Tells it in any case, as when the player has a new name.</param>
    public IEnumerator<Wait> Push(bool isForced = false)
    {
        yield return Wait.Until(() => !isPushing);
        yield return Game.Current.Scope.Run(Tell(isForced), $"push {id}");
    }

    IEnumerator<Wait> Tell(bool isForced)
    {
        if (SocialAccountData.SituationFrom(FirebaseRemoteConfigMgr.LeaderboardEnable) is not null) yield break;
        isPushing = true;
        try
        {
            int? score = null;
            yield return Wait.For(Measure(measured => score = measured));
            if (score is not { } reached || !isForced && !IsNews(reached, Told)) yield break;
            bool? isTold = null;
            LeaderboardManager.I.PushToLeaderboard(id, reached, Describe(), callback: success => isTold = success);
            yield return Wait.Until(() => isTold is not null);
            if (isTold == true) OnTold(reached);
        }
        finally
        {
            isPushing = false;
        }
    }

    /// <summary>Answers the best and, where the player is not among them, those around the player; null when the cloud did not answer.</summary>
    /// <param name="country">Only those from there; empty for all.</param>
    public IEnumerator<Wait> Load(string country, Action<IReadOnlyList<RankingRow>?> answer)
    {
        yield return Wait.For(Push());
        var isNarrow = country.Length > 0;
        var best = new Reply<IReadOnlyList<LeaderboardRank>>(told => LeaderboardManager.I.GetTopRanks(id, isNarrow ? country : "all", told));
        var near = OwnId.Length == 0 ? null
            : new Reply<IReadOnlyList<LeaderboardRank>>(told => LeaderboardManager.I.GetAroundRanks(id, Around, OwnId, isNarrow, told));
        yield return best;
        if (near is not null) yield return near;
        if (!best.Succeeded || near is { Succeeded: false })
        {
            answer(null);
            yield break;
        }
        // A team may count for another country than the player.
        var around = near?.Value!.Where(entry => !isNarrow || entry.FilterValue == country).ToArray() ?? [];
        answer(Join(best.Value!, around));
    }

    protected RankingRow[] Join(IReadOnlyList<LeaderboardRank> best, IReadOnlyList<LeaderboardRank> near)
    {
        var (top, around) = DemoExtension.MergeRanks(best, near);
        RankingRow[] rows = [.. top.Select((entry, place) => RowOf(entry, place))];
        if (around.Count == 0 || rows.Any(row => row.IsOwn)) return rows;
        return [.. rows, new(rows.Length, null), .. around.Select(entry => RowOf(entry, entry.CurrentRank ?? 0))];
    }

    RankingRow RowOf(LeaderboardRank entry, int place) => new(place + 1, entry) { IsOwn = entry.Uid == OwnId };
}
