using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Ranks players by the stars won this month. Won stars are collected here until the cloud has received them.</summary>
public sealed class StarBoard() : RankingBoard(Leaderboards.Stars)
{
    /// <summary>Month in which the collected stars were won.</summary>
    static readonly Stored<string> month = new("StarsMonth", "", StorageScope.Progress);

    public override string OwnId => SocialAccountData.UserID;

    /// <summary>Stars that have not been sent yet. Stars of a past month do not count for another one.</summary>
    int Collected => month.Value == ThisMonth ? Math.Max(0, StoredScore) : 0;

    static string ThisMonth => GetName(Game.Current.Time.GetUtcNow());

    /// <summary>Seasons end at midnight in the cloud's time zone.</summary>
    static TimeSpan UtcOffset => CloudSettings.Default.SeasonUtcOffset;

    /// <summary>Returns the start of the current season.</summary>
    static DateTimeOffset GetStart(DateTimeOffset now)
    {
        var cloudTime = now.ToOffset(UtcOffset);
        return new(cloudTime.Year, cloudTime.Month, 1, 0, 0, 0, UtcOffset);
    }

    public static DateTimeOffset GetEnd(DateTimeOffset now) => GetStart(now).AddMonths(1);

    /// <summary>Returns a season's name, such as "Dec 2026".</summary>
    public static string GetName(DateTimeOffset start) => start.ToOffset(UtcOffset).ToString("MMM yyyy", CultureInfo.InvariantCulture);

    /// <summary>Adds the stars won in a level.</summary>
    public void Collect(int stars) => (StoredScore, month.Value) = (Collected + stars, ThisMonth);

    /// <summary>Loads the top of a past month, and the player's own place if it is not included. The callback receives null if the cloud does not
    /// respond.</summary>
    public IEnumerator<Wait> Load(SeasonalHistory season, Action<IReadOnlyList<RankingRow>?> callback)
    {
        var best = new Reply<IReadOnlyList<LeaderboardRank>>(reply => LeaderboardManager.I.LoadHistoryRanks(season.Id, callback: reply));
        var own = new Reply<LeaderboardRank>(reply => LeaderboardManager.I.LoadHistoryRank(season.Id, OwnId, reply));
        yield return best;
        yield return own;
        // Below the top, the cloud only keeps the places of real players, so the list ends at the first gap.
        callback(best.Value is null ? null
            : CreateRows([.. best.Value.TakeWhile((entry, place) => (entry.CurrentRank ?? place) == place)], own.Value is { } entry ? [entry] : []));
    }

    protected override IEnumerator<Wait> FindScore(Action<int?> callback)
    {
        callback(Collected);
        yield break;
    }

    protected override bool HasChanged(int score, int stored) => score > 0;

    /// <summary>Keeps the stars won since they were sent.</summary>
    protected override void OnSent(int score) => StoredScore -= score;
}
