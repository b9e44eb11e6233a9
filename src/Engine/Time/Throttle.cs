namespace Trillium.Engine;

/// <summary>Stores when an action, identified by a key, was last done, and decides whether it can be done again (cooldown). All dates are in
/// UTC.</summary>
/// <param name="getUtcNow">Returns the current time in UTC.</param>
/// <param name="isTimeKnown">Returns whether the current time is known. Null if it always is.</param>
public sealed class Throttle(Func<DateTime> getUtcNow, Func<bool>? isTimeKnown = null)
{
    DateTime Now => getUtcNow();

    /// <summary>Stores that the action is done now.</summary>
    public void RecordNow(string key)
    {
        GetStoredDate(key).Value = Now;
        Day.Record(Now);
    }

    /// <summary>Returns when the action was last done, or null. Corrects a future date if the current time is known.</summary>
    public DateTime? Last(string key)
    {
        var date = GetStoredDate(key);
        if (date.Value == default) return null;
        if (date.Value.ToUniversalTime() > Now && isTimeKnown?.Invoke() != false) date.Value = Now.AddTicks(-1);
        return date.Value.ToUniversalTime();
    }

    /// <summary>Returns the time since the action was last done. Zero if it was never done.</summary>
    public TimeSpan Since(string key) => Last(key) is { } last ? Now - last : TimeSpan.Zero;

    /// <summary>Returns the time until the last second of the day on which the action was last done. Negative after that, and zero if it was never
    /// done.</summary>
    public TimeSpan GetRestOfDay(string key) => Last(key) is { } last ? Day.GetEnd(last).AddSeconds(-1) - Now : TimeSpan.Zero;

    /// <summary>Whether the action was never done, or at least this many hours ago.</summary>
    public bool HasElapsed(string key, double hours) => Last(key) is not { } last || (Now - last).TotalHours >= hours;

    /// <summary>Whether the action was never done, or last done before today. Calls <paramref name="onSkip"/> if it was last done before
    /// yesterday.</summary>
    public bool IsNewDay(string key, Action? onSkip = null)
    {
        if (Last(key) is not { } last) return true;
        var days = Day.DaysSince(last, Now);
        if (days > 1) onSkip?.Invoke();
        return days > 0;
    }

    static Stored<DateTime> GetStoredDate(string key) => new(key, default, StorageScope.Account);
}
