using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Players by the stars that they have won this month. What was won is collected here until the cloud has taken it.</summary>
public sealed class StarBoard() : RankingBoard(Leaderboards.Stars)
{
    /// <summary>In which month the collected stars were won.</summary>
    static readonly Stored<string> month = new("StarsMonth", "", Fate.Progress);

    public override string OwnId => SocialAccountData.UserID;

    /// <summary>What the cloud does not know yet. Stars of a month that is over count for no other.</summary>
    int Collected => month.Value == ThisMonth ? Math.Max(0, Told) : 0;

    static string ThisMonth => NameOf(Game.Current.Time.GetUtcNow());

    /// <summary>Seasons end at midnight where the cloud is at home.</summary>
    static TimeSpan Zone => CloudSettings.Default.SeasonUtcOffset;

    /// <summary>The month that counts at this moment.</summary>
    static DateTimeOffset Month(DateTimeOffset now)
    {
        var there = now.ToOffset(Zone);
        return new(there.Year, there.Month, 1, 0, 0, 0, Zone);
    }

    public static DateTimeOffset End(DateTimeOffset now) => Month(now).AddMonths(1);

    /// <summary>How a season is called: "Dec 2026".</summary>
    public static string NameOf(DateTimeOffset start) => start.ToOffset(Zone).ToString("MMM yyyy", CultureInfo.InvariantCulture);

    /// <summary>Adds what a level has brought.</summary>
    public void Collect(int stars) => (Told, month.Value) = (Collected + stars, ThisMonth);

    /// <summary>Answers the best of a month that is over, and the player where they are not among them; null when the cloud did not answer.</summary>
    public IEnumerator<Wait> Load(SeasonalHistory season, Action<IReadOnlyList<RankingRow>?> answer)
    {
        var best = new Reply<IReadOnlyList<LeaderboardRank>>(told => LeaderboardManager.I.LoadHistoryRanks(season.Id, callback: told));
        var own = new Reply<LeaderboardRank>(told => LeaderboardManager.I.LoadHistoryRank(season.Id, OwnId, told));
        yield return best;
        yield return own;
        // Of those further down the cloud remembers the players alone.
        answer(best.Value is null ? null
            : Join([.. best.Value.TakeWhile((entry, place) => (entry.CurrentRank ?? place) == place)], own.Value is { } entry ? [entry] : []));
    }

    protected override IEnumerator<Wait> Measure(Action<int?> answer)
    {
        answer(Collected);
        yield break;
    }

    protected override bool IsNews(int score, int last) => score > 0;

    /// <summary>More may have been won meanwhile.</summary>
    protected override void OnTold(int score) => Told -= score;
}
