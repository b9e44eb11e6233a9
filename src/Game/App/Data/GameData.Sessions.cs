using System.Globalization;
using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    const string FirstSession = "QL_FirstSession";
    const string Installed = "InstallDate";

    /// <summary>Counts the starts of the game, up to the second.</summary>
    public static void EnterSession() => Set(FirstSession, Math.Min(2, Get(FirstSession) + 1));
    public static bool IsFirstSession() => Get(FirstSession) < 2;

    /// <summary>Counts the returns to the game that were met with an ad.</summary>
    public static void IncreaseSession() => GameEventLog.LogSession(Count("session"));

    /// <summary>Whether the terms are still to be shown: at the very first start, before any level is won.</summary>
    public static bool IsFirstSplash() => IsSet("firstSplash", otherwise: true) && GetCurrentLevel() == 0;
    public static void FirstSplash() => Set("firstSplash", false);

    /// <summary>When the game came to this device, in universal time; the first look writes it down.
    /// Players who had won levels before that was done count as a week old.</summary>
    public static DateTime InstallDate()
    {
        var stored = Preferences.I.Get(Installed, "");
        if (long.TryParse(stored, CultureInfo.InvariantCulture, out var ticks) && ticks > 0 && ticks <= DateTime.MaxValue.Ticks)
            return new(ticks, DateTimeKind.Utc);
        var date = Game.Current.Time.GetUtcNow().UtcDateTime;
        if (GetCurrentLevel() != 0) date -= TimeSpan.FromDays(7);
        Preferences.I.Set(Installed, date.Ticks.ToString(CultureInfo.InvariantCulture));
        return date;
    }
}
