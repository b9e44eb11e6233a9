using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> cappedStartCount = new("QL_FirstSession", 0, StorageScope.Device);
    static readonly Stored<int> returnCount = new("session", 0, StorageScope.Device);
    static readonly Stored<bool> isFirstSplash = new("firstSplash", true, StorageScope.Device);
    static readonly Stored<long> installTicks = new("InstallDate", 0, StorageScope.Device);

    /// <summary>Counts the starts of the game, but only up to two, which is enough to recognize the first one.</summary>
    public static void EnterSession() => cappedStartCount.Value = Math.Min(2, cappedStartCount.Value + 1);
    public static bool IsFirstSession() => cappedStartCount.Value < 2;

    /// <summary>Counts a return to the game at which an ad may be shown.</summary>
    public static void IncreaseSession() => GameEventLog.LogSession(++returnCount.Value);

    /// <summary>Whether to show the terms: until the player has confirmed them, and only before any level is won.</summary>
    public static bool IsFirstSplash() => isFirstSplash.Value && GetCurrentLevel() == 0;
    /// <summary>Called after the terms were confirmed or skipped, so that they are not shown again.</summary>
    public static void FirstSplash() => isFirstSplash.Value = false;

    /// <summary>Approximate installation time in UTC: the first call, or a week earlier if the player had already won levels.</summary>
    public static DateTime InstallDate()
    {
        if (installTicks.Value is > 0 and var ticks && ticks <= DateTime.MaxValue.Ticks) return new(ticks, DateTimeKind.Utc);
        var date = Game.Current.Time.GetUtcNow().UtcDateTime;
        if (GetCurrentLevel() != 0) date -= TimeSpan.FromDays(7);
        installTicks.Value = date.Ticks;
        return date;
    }
}
