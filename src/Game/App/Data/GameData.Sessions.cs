using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> starts = new("QL_FirstSession", 0, Fate.Device);
    static readonly Stored<int> sessions = new("session", 0, Fate.Device);
    static readonly Stored<bool> firstSplash = new("firstSplash", true, Fate.Device);
    /// <summary>In ticks.</summary>
    static readonly Stored<long> installed = new("InstallDate", 0, Fate.Device);

    /// <summary>Counts the starts of the game, up to the second.</summary>
    public static void EnterSession() => starts.Value = Math.Min(2, starts.Value + 1);
    public static bool IsFirstSession() => starts.Value < 2;

    /// <summary>Counts the returns to the game that were met with an ad.</summary>
    public static void IncreaseSession() => GameEventLog.LogSession(++sessions.Value);

    /// <summary>Whether the terms are still to be shown: at the very first start, before any level is won.</summary>
    public static bool IsFirstSplash() => firstSplash.Value && GetCurrentLevel() == 0;
    public static void FirstSplash() => firstSplash.Value = false;

    /// <summary>When the game came to this device, in universal time; the first look writes it down.
    /// Who has won levels by then, on a second device or in an earlier version, counts as a week old.</summary>
    public static DateTime InstallDate()
    {
        if (installed.Value is > 0 and var ticks && ticks <= DateTime.MaxValue.Ticks) return new(ticks, DateTimeKind.Utc);
        var date = Game.Current.Time.GetUtcNow().UtcDateTime;
        if (GetCurrentLevel() != 0) date -= TimeSpan.FromDays(7);
        installed.Value = date.Ticks;
        return date;
    }
}
