using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    public const int MaximumHeart = 5;
    public static readonly TimeSpan NextHeartTimeSpan = TimeSpan.FromMinutes(30);

    static readonly Stored<int> hearts = new("heart", MaximumHeart, StorageScope.Account);
    static readonly Stored<DateTime> lastHeartDate = new("getHeartDate", DateTime.MaxValue, StorageScope.Account);
    static readonly Stored<int> heartsSpent = new("heart_spend", 0, StorageScope.Account);
    static readonly Stored<int> heartSpendDay = new("heart_spend_date", 0, StorageScope.Account);
    static readonly Stored<DateTime> unlimitedHearts = new("UnlimitHeartExpiryDate", DateTime.MinValue, StorageScope.Account);

    static readonly int[] heartSpendCheckPoints = [3, 5, 7, 10];

    /// <summary>The device's time in UTC, so that daylight saving time does not affect hearts.</summary>
    public static DateTime UtcNow => Game.Current.Time.GetUtcNow().UtcDateTime;

    static int HeartCount => Math.Max(0, hearts.Value);

    /// <summary>When the wait for the next heart began. It begins again if the device's clock was set back.</summary>
    public static DateTime LastGetHeartDate
    {
        get => lastHeartDate.Value.ToUniversalTime() is var date && date <= UtcNow ? date : lastHeartDate.Value = UtcNow;
        set => lastHeartDate.Value = value;
    }

    /// <summary>Returns the number of hearts, after adding those that are due.</summary>
    public static int GetHeart()
    {
        while (HeartCount < MaximumHeart && UtcNow - LastGetHeartDate > NextHeartTimeSpan)
        {
            LastGetHeartDate += NextHeartTimeSpan;
            IncreaseHeart(1);
        }
        return HeartCount;
    }

    /// <summary>Adds hearts, even beyond <see cref="MaximumHeart"/>, or removes them.</summary>
    public static void IncreaseHeart(int amount)
    {
        if (amount < 0) CountSpentHearts(-amount);
        hearts.Value = Math.Max(0, HeartCount + amount);
        if (HeartCount >= MaximumHeart) lastHeartDate.Delete();
    }

    /// <summary>Returns the time as minutes and seconds, such as "12:05", or "FULL" if no heart is missing.</summary>
    public static string TimeToNextHeart()
    {
        if (HeartCount >= MaximumHeart) return "FULL";
        var left = LastGetHeartDate + NextHeartTimeSpan - UtcNow;
        return $"{left.Minutes:D2}:{left.Seconds:D2}";
    }

    public static DateTime UnlimitHeartExpiryDate { get => unlimitedHearts.Value.ToUniversalTime(); set => unlimitedHearts.Value = value; }

    public static void IncreaseUnlimitHeartTime(TimeSpan span) =>
        UnlimitHeartExpiryDate = (IsUnlimitHeartTime() ? UnlimitHeartExpiryDate : UtcNow) + span;

    public static bool IsUnlimitHeartTime() => UnlimitHeartExpiryDate > UtcNow;

    public static string GetUnlimitHeartTime()
    {
        if (!IsUnlimitHeartTime()) return "00:00";
        var left = UnlimitHeartExpiryDate - UtcNow;
        var minutes = $"{left.Minutes:D2}:{left.Seconds:D2}";
        return left.TotalHours < 1 ? minutes : $"{(int)left.TotalHours:D2}:{minutes}";
    }

    static void CountSpentHearts(int amount)
    {
        var today = DateOnly.FromDateTime(Now).DayNumber;
        var before = heartSpendDay.Value == today ? heartsSpent.Value : 0;
        heartSpendDay.Value = today;
        heartsSpent.Value = before + amount;
        var next = heartSpendCheckPoints.FirstOrDefault(point => point > before);
        if (next > 0 && before + amount >= next) ITracking.I?.TrackEvent($"lost_heart_{next}");
    }
}
