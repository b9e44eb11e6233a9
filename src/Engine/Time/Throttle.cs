namespace Trillium.Engine;

/// <summary>Stores when an action, identified by a key, was last done, and decides whether it can be done again (cooldown). All dates are in
/// UTC.</summary>
/// <param name="getUtcNow">Returns the current time in UTC.</param>
/// <param name="isTimeKnown">Returns whether the current time is known. Null if it always is.</param>
public sealed class Throttle(Func<DateTime> getUtcNow, Func<bool>? isTimeKnown = null)
{
    DateTime Now => getUtcNow();

    /// <summary>Stores that the action is done now.</summary>
    public void RecordNow(string key) => Record(key, Now);

    /// <summary>Stores that the action is done today. The stored time is the beginning of the day, which is the same on all devices.</summary>
    public void RecordToday(string key) => Record(key, Day.GetStart(Now));

    /// <summary>Returns when the action was last done, or null. If that date is in the future because a clock was wrong, returns when this device
    /// noticed it.</summary>
    public DateTime? Last(string key)
    {
        if (GetStoredDate(key).Value is var storedDate && storedDate == default) return null;
        var date = storedDate.ToUniversalTime();
        // The shared date stays as it is: two devices that disagree about the date would correct each other forever.
        var wrongDate = GetWrongDate(key);
        var noticedAt = new Stored<DateTime>($"{key} noticed", default, StorageScope.LocalProgress);
        var last = wrongDate.Value == date ? noticedAt.Value : date;
        if (last > Now && isTimeKnown?.Invoke() != false) (wrongDate.Value, noticedAt.Value) = (date, last = Now.AddTicks(-1));
        return last;
    }

    /// <summary>Returns the time since the action was last done. Zero if it was never done.</summary>
    public TimeSpan Since(string key) => Last(key) is { } last ? Now - last : TimeSpan.Zero;

    /// <summary>Returns the time until the last second of the day on which the action was last done. Negative after that, and zero if it was never
    /// done.</summary>
    public TimeSpan GetRestOfDay(string key) => Last(key) is { } last ? Day.GetEnd(last).AddSeconds(-1) - Now : TimeSpan.Zero;

    /// <summary>Whether the action was never done, or at least this many hours ago. The latter is false until the time is known: a clock that is
    /// ahead would allow the action at each start.</summary>
    public bool HasElapsed(string key, double hours) =>
        Last(key) is not { } last || (isTimeKnown?.Invoke() != false && (Now - last).TotalHours >= hours);

    /// <summary>Whether the action was never done, or last done before today. Calls <paramref name="onSkip"/> if it was last done before
    /// yesterday.</summary>
    public bool IsNewDay(string key, Action? onSkip = null)
    {
        if (Last(key) is not { } last) return true;
        var days = Day.DaysSince(last, Now);
        if (days > 1) onSkip?.Invoke();
        return days > 0;
    }

    void Record(string key, DateTime date)
    {
        GetStoredDate(key).Value = date;
        GetWrongDate(key).Delete();
        Day.Record(Now);
    }

    static Stored<DateTime> GetStoredDate(string key) => new(key, default, StorageScope.Account);

    /// <summary>Returns the stored date that was in the future when this device last read it.</summary>
    static Stored<DateTime> GetWrongDate(string key) => new($"{key} ahead", default, StorageScope.LocalProgress);
}
