using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Ranks players by the stars won this month. The cloud adds up the stars that it receives.</summary>
public sealed class StarBoard() : RankingBoard(Leaderboards.Stars)
{
    /// <summary>Stars won since the last report.</summary>
    static readonly Stored<int> newStars = new("SSVAStars", 0, StorageScope.Progress);

    /// <summary>The number of stars that have been sent, until the cloud has confirmed them.</summary>
    static readonly PendingOperation report = new("StarsReport");

    /// <summary>Month in which the new and the reported stars were won.</summary>
    static readonly Stored<string> month = new("StarsMonth", "", StorageScope.Progress);

    public override string OwnId => SocialAccountData.UserID;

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
    public void Collect(int stars)
    {
        if (month.Value != ThisMonth)
        {
            // Stars of a past month do not count for another one.
            newStars.Delete();
            report.Complete();
            month.Value = ThisMonth;
        }
        // Earlier versions could store a negative number at the end of a month.
        newStars.Value = Math.Max(0, newStars.Value) + stars;
    }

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

    protected override IEnumerator<Wait> Send(bool isForced)
    {
        while (month.Value == ThisMonth && (report.IsPending || newStars.Value > 0) && !Storage.I.IsClosed)
        {
            if (!report.IsPending)
            {
                var reported = newStars.Value;
                newStars.Delete();
                report.Begin($"{Guid.NewGuid():N}", $"{reported}");
            }
            yield return Wait.For(SendValue(int.Parse(report.Details), new() { ["reportId"] = report.Id }, onSent: report.Complete));
            // The next push sends the same report again.
            if (report.IsPending) yield break;
        }
    }
}
