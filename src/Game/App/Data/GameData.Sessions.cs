using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> starts = new("QL_FirstSession", 0, StorageScope.Device);
    static readonly Stored<int> sessions = new("session", 0, StorageScope.Device);
    static readonly Stored<bool> firstSplash = new("firstSplash", true, StorageScope.Device);
    /// <summary>In ticks.</summary>
    static readonly Stored<long> installed = new("InstallDate", 0, StorageScope.Device);

    /// <summary>Counts the first two starts of the game.</summary>
    public static void EnterSession() => starts.Value = Math.Min(2, starts.Value + 1);
    public static bool IsFirstSession() => starts.Value < 2;

    /// <summary>Counts the returns to the game at which an ad was shown.</summary>
    public static void IncreaseSession() => GameEventLog.LogSession(++sessions.Value);

    /// <summary>Whether to show the terms: at the first start, before any level is won.</summary>
    public static bool IsFirstSplash() => firstSplash.Value && GetCurrentLevel() == 0;
    /// <summary>Remembers that the first splash screen was shown, so that the terms are not shown again.</summary>
    public static void FirstSplash() => firstSplash.Value = false;

    /// <summary>Returns when the game was installed, in UTC. Stored at the first call: players who already have won levels, on another device or in
    /// an earlier version, count as installed a week ago.</summary>
    public static DateTime InstallDate()
    {
        if (installed.Value is > 0 and var ticks && ticks <= DateTime.MaxValue.Ticks) return new(ticks, DateTimeKind.Utc);
        var date = Game.Current.Time.GetUtcNow().UtcDateTime;
        if (GetCurrentLevel() != 0) date -= TimeSpan.FromDays(7);
        installed.Value = date.Ticks;
        return date;
    }
}
