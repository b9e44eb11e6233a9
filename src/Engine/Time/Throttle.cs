namespace Trillium.Engine;

/// <summary>Remembers when things were last done and tells whether they may be done again. Each has a key, under which its date is kept:
/// in the preferences unless another store is given.</summary>
public sealed class Throttle(Func<DateTime> clock, Func<string, string>? read = null, Action<string, string>? write = null)
{
    readonly Func<string, string> read = read ?? (key => Preferences.I.Get(key, ""));
    readonly Action<string, string> write = write ?? ((key, date) => Preferences.I.Set(key, date));

    public DateTime Now => clock();

    /// <summary>It is done now.</summary>
    public void Mark(string key) => write(key, StoredDate.Write(Now));

    /// <summary>Null for what was never done.</summary>
    public DateTime? Last(string key) => StoredDate.Read(read(key));

    /// <summary>Zero for what was never done.</summary>
    public TimeSpan Since(string key) => Last(key) is { } last ? Now - last : TimeSpan.Zero;

    /// <summary>What is left of the day on which it was last done, up to its last second.</summary>
    public TimeSpan LeftOfDay(string key) => Last(key) is { } last ? last.Date.AddDays(1).AddSeconds(-1) - Now : TimeSpan.Zero;

    /// <summary>Whether it was never done, or so many hours ago. A date in the future allows nothing.</summary>
    public bool IsOver(string key, double hours) => Last(key) is not { } last || Now == last || (Now - last).TotalHours >= hours;

    /// <summary>Whether it was not done today yet; tells <paramref name="onSkip"/> when whole days went by without it.</summary>
    public bool IsNewDay(string key, Action? onSkip = null)
    {
        if (Last(key) is not { } last) return true;
        var days = (Now.Date - last.Date).Days;
        if (days > 1) onSkip?.Invoke();
        return days > 0;
    }
}
