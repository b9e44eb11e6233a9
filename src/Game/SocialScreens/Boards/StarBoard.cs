using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Ranks players by the stars won this month. The cloud adds up the stars that it receives.</summary>
public sealed class StarBoard() : RankingBoard(Leaderboards.Stars)
{
    /// <summary>Number of stars won since the last report to the cloud.</summary>
    static readonly Stored<int> newStarCount = new("SSVAStars", 0, StorageScope.LocalProgress);

    /// <summary>Report of won stars that the cloud has not confirmed yet. Its details contain the number of stars and, after a slash, the month.
    /// Earlier versions stored no month.</summary>
    static readonly PendingOperation report = new("StarsReport");

    /// <summary>Month in which the new stars were won, and those in a report without a month.</summary>
    static readonly Stored<string> month = new("StarsMonth", "", StorageScope.LocalProgress);

    public override string OwnId => SocialAccountData.UserID;

    static string ThisMonth => GetName(Game.Current.Time.GetUtcNow());

    /// <summary>Returns the end of the current season, which lasts a calendar month.</summary>
    public static DateTimeOffset GetSeasonEnd(DateTimeOffset now) => CloudSettings.Default.GetSeasonStart(now).AddMonths(1);

    /// <summary>Returns a season's name, such as "Dec 2026".</summary>
    public static string GetName(DateTimeOffset date) =>
        CloudSettings.Default.GetSeasonStart(date).ToString("MMM yyyy", CultureInfo.InvariantCulture);

    /// <summary>Adds the stars won in a level to the next report.</summary>
    public void Collect(int stars)
    {
        if (month.Value != ThisMonth)
        {
            // Stars won in a past month do not count for the new one.
            newStarCount.Delete();
            report.Complete();
            month.Value = ThisMonth;
        }
        // Earlier versions could store a negative number at the end of a month.
        newStarCount.Value = Math.Max(0, newStarCount.Value) + stars;
    }

    /// <summary>Loads the top of a past month, and the player's own place if it is not included. The callback receives null after a
    /// failure.</summary>
    public IEnumerator<Wait> Load(SeasonalHistory season, Action<IReadOnlyList<RankingRow>?> callback)
    {
        var top = new Request<IReadOnlyList<LeaderboardRank>>(onAnswer => LeaderboardManager.I.LoadHistoryRanks(season.Id, callback: onAnswer));
        var own = new Request<LeaderboardRank>(onAnswer => LeaderboardManager.I.LoadHistoryRank(season.Id, OwnId, onAnswer));
        yield return top;
        yield return own;
        var bestCount = SeasonalInfo.Read(season.Document.Fields.GetFields("seasonal"))?.HistoryTopCount ?? 0;
        callback(top.Value is null ? null : CreateRows(TakeTop(top.Value, bestCount), own.Value is { } entry ? [entry] : []));
    }

    /// <summary>Returns the top of a past month, sorted by rank. After the first <paramref name="bestCount"/> places, the cloud has kept only real
    /// players, so the result ends at the first missing place there. Earlier missing places belonged to deleted players.</summary>
    internal static IReadOnlyList<LeaderboardRank> TakeTop(IEnumerable<LeaderboardRank> entries, int bestCount)
    {
        var sorted = entries.OrderBy(entry => entry.CurrentRank).ToList();
        return [.. sorted.TakeWhile((entry, i) =>
            i == 0 || entry.CurrentRank is not { } rank || rank < bestCount || rank == sorted[i - 1].CurrentRank + 1)];
    }

    protected override IEnumerator<Wait> Send(bool isForced)
    {
        // At the turn of the month, the game may have been connected to another cloud, which has a report of its own.
        if (report.Details.Split('/') is [_, var reportMonth] && reportMonth != ThisMonth) report.Complete();
        while (month.Value == ThisMonth && (report.IsPending || newStarCount.Value > 0) && !Storage.I.IsClosed)
        {
            if (!report.IsPending)
            {
                var starCount = newStarCount.Value;
                newStarCount.Delete();
                report.Begin($"{Guid.NewGuid():N}", $"{starCount}/{ThisMonth}");
            }
            yield return Wait.For(SendValue(int.Parse(report.Details.Split('/')[0]), new() { ["reportId"] = report.Id }, onSent: report.Complete));
            // Without a confirmation, the next call sends the same report again.
            if (report.IsPending) yield break;
        }
    }
}
