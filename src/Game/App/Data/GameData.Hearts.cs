using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    /// <summary>Hearts are added over time up to this number. Gifts can exceed it.</summary>
    public const int MaximumHeart = 5;
    public static readonly TimeSpan NextHeartTimeSpan = TimeSpan.FromMinutes(30);

    static readonly Stored<int> hearts = new("heart", MaximumHeart, StorageScope.Account);
    static readonly Stored<DateTime> heartTimerStart = new("getHeartDate", DateTime.MaxValue, StorageScope.Account);
    static readonly Stored<int> heartsSpentOnDay = new("heart_spend", 0, StorageScope.Account);
    static readonly Stored<int> lastSpendDay = new("heart_spend_date", 0, StorageScope.Account);
    static readonly Stored<DateTime> unlimitedHeartsEnd = new("UnlimitHeartExpiryDate", DateTime.MinValue, StorageScope.Account);

    static readonly int[] spentHeartMilestones = [3, 5, 7, 10];

    /// <summary>The device's time in UTC, so that daylight saving time does not affect hearts.</summary>
    public static DateTime UtcNow => Game.Current.Time.GetUtcNow().UtcDateTime;

    static int StoredHeartCount => Math.Max(0, hearts.Value);

    /// <summary>When the wait for the next heart began. A missing or future time is replaced by the current one.</summary>
    public static DateTime LastGetHeartDate
    {
        get => heartTimerStart.Value.ToUniversalTime() is var date && date <= UtcNow ? date : heartTimerStart.Value = UtcNow;
        set => heartTimerStart.Value = value;
    }

    /// <summary>Returns the number of hearts, after adding those that are due.</summary>
    public static int GetHeart()
    {
        var missingCount = MaximumHeart - StoredHeartCount;
        if (missingCount > 0 && (int)Math.Min(missingCount, Math.Ceiling((UtcNow - LastGetHeartDate) / NextHeartTimeSpan) - 1) is > 0 and var dueCount)
        {
            LastGetHeartDate += dueCount * NextHeartTimeSpan;
            IncreaseHeart(dueCount);
        }
        return StoredHeartCount;
    }

    /// <summary>Adds hearts, even beyond <see cref="MaximumHeart"/>. A negative amount removes hearts.</summary>
    public static void IncreaseHeart(int amount)
    {
        if (amount < 0) CountSpentHearts(-amount);
        hearts.Value = Math.Max(0, StoredHeartCount + amount);
        if (StoredHeartCount >= MaximumHeart) heartTimerStart.Delete();
    }

    /// <summary>Returns the time as minutes and seconds, such as "12:05", or "FULL" if no heart is missing.</summary>
    public static string TimeToNextHeart() =>
        GetHeart() >= MaximumHeart ? "FULL" : Day.FormatShortCountdown(LastGetHeartDate + NextHeartTimeSpan - UtcNow);

    public static DateTime UnlimitHeartExpiryDate { get => unlimitedHeartsEnd.Value.ToUniversalTime(); set => unlimitedHeartsEnd.Value = value; }

    public static void IncreaseUnlimitHeartTime(TimeSpan span) =>
        UnlimitHeartExpiryDate = (HasUnlimitedHearts() ? UnlimitHeartExpiryDate : UtcNow) + span;

    public static bool HasUnlimitedHearts() => UnlimitHeartExpiryDate > UtcNow;

    public static string FormatUnlimitedHeartTime() =>
        Day.FormatShortCountdown(HasUnlimitedHearts() ? UnlimitHeartExpiryDate - UtcNow : TimeSpan.Zero);

    static void CountSpentHearts(int amount)
    {
        var today = DateOnly.FromDateTime(Now).DayNumber;
        var previousCount = lastSpendDay.Value == today ? heartsSpentOnDay.Value : 0;
        lastSpendDay.Value = today;
        heartsSpentOnDay.Value = previousCount + amount;
        var nextMilestone = spentHeartMilestones.FirstOrDefault(milestone => milestone > previousCount);
        if (nextMilestone > 0 && previousCount + amount >= nextMilestone) ITracking.I?.TrackEvent($"lost_heart_{nextMilestone}");
    }
}
