namespace Trillium.Engine;

/// <summary>Remembers when things were last done and tells whether they may be done again. Each has a key, under which its date is stored.
/// All dates are universal.</summary>
/// <param name="clock">Tells the universal time.</param>
/// <param name="isTrusted">Whether the clock can be relied on by now; it always can unless this is given.</param>
public sealed class Throttle(Func<DateTime> clock, Func<bool>? isTrusted = null)
{
    DateTime Now => clock();

    /// <summary>It is done now.</summary>
    public void Mark(string key)
    {
        Date(key).Value = Now;
        Day.Note(Now);
    }

    /// <summary>Null for what was never done. A date in the future was marked by a wrong clock: once the right time is known, it counts as
    /// done a moment ago.</summary>
    public DateTime? Last(string key)
    {
        var date = Date(key);
        if (date.Value == default) return null;
        if (date.Value.ToUniversalTime() > Now && isTrusted?.Invoke() != false) date.Value = Now.AddTicks(-1);
        return date.Value.ToUniversalTime();
    }

    /// <summary>Zero for what was never done.</summary>
    public TimeSpan Since(string key) => Last(key) is { } last ? Now - last : TimeSpan.Zero;

    /// <summary>What is left of the day on which it was last done, up to its last second.</summary>
    public TimeSpan LeftOfDay(string key) => Last(key) is { } last ? Day.End(last).AddSeconds(-1) - Now : TimeSpan.Zero;

    /// <summary>Whether it was never done, or this many hours ago.</summary>
    public bool IsOver(string key, double hours) => Last(key) is not { } last || (Now - last).TotalHours >= hours;

    /// <summary>Whether it was not done today yet; tells <paramref name="onSkip"/> when whole days went by without it.</summary>
    public bool IsNewDay(string key, Action? onSkip = null)
    {
        if (Last(key) is not { } last) return true;
        var days = Day.Since(last, Now);
        if (days > 1) onSkip?.Invoke();
        return days > 0;
    }

    static Stored<DateTime> Date(string key) => new(key, default, Fate.Account);
}
