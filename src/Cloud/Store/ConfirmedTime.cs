namespace Trillium.Cloud;

/// <summary>The latest time that has certainly been reached. It follows the clock. After a jump, however, it stands still until the clock has run
/// for a day, because the clock may be wrong for some minutes, for example before a server has synchronized it.</summary>
static class ConfirmedTime
{
    /// <summary>Minimum time between two updates.</summary>
    static readonly TimeSpan updateInterval = TimeSpan.FromMinutes(1);

    /// <summary>A longer step is a jump: the clock was set, or the cloud was off. The trial is how long the clock must then run.</summary>
    static readonly TimeSpan maxStep = TimeSpan.FromHours(1), trialPeriod = TimeSpan.FromDays(1);

    static readonly DocumentPath path = new(Collections.HostState, "housekeeping");

    /// <summary>1970 if no time has been confirmed.</summary>
    public static Timestamp Get(Store store) => store.Read(path).Fields.GetTimestamp("confirmed") ?? default;

    /// <summary>Whether the clock shows a time that has certainly passed.</summary>
    public static bool IsClockBehind(Store store) => Get(store) > store.Now;

    /// <summary>Compares the clock with the time of the last update. False if that was less than a minute ago.</summary>
    public static bool Update(Store store)
    {
        var (now, state) = (store.Now, store.Read(path).Fields);
        var (last, confirmed) = (state.GetTimestamp("at") ?? default, state.GetTimestamp("confirmed") ?? now);
        if (store.IsRecent(last, updateInterval)) return false;
        var hasJumped = (now.Time - last.Time).Duration() > maxStep;
        var trialStart = hasJumped ? now : state.GetTimestamp("since");
        if (!store.IsRecent(trialStart, trialPeriod)) confirmed = now;
        // The cloud of a game may never run for a day, so its next start confirms the time of the last one. If both are before the confirmed time,
        // that was wrong.
        else if (hasJumped && last < now && (last > confirmed || now < confirmed)) confirmed = last;
        store.Write(path, new() { ["at"] = now, ["since"] = trialStart, ["confirmed"] = confirmed });
        return true;
    }
}
