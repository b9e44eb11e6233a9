using System.Globalization;

namespace Trillium.Events;

/// <summary>Notes how players race. A race is known by the date on which its season began.</summary>
static class RaceLog
{
    public static void Show(DateTime season) => Note("star_race_show", ("level", Level), ("id", Id(season)));

    public static void View(DateTime season, Standing own, bool isByHand) => Note("star_race_view",
        ("level", Level), ("rank", own.Place), ("score", own.Score), ("id", Id(season)), ("param_sources", isByHand ? "manual" : "auto"));

    /// <param name="isByHand">Else a won level joined: it counts, though the player's level is the next one by now.</param>
    public static void Join(DateTime season, bool isByHand) =>
        Note("star_race_join", ("level", isByHand ? Level : Level - 1), ("id", Id(season)), ("type", isByHand ? "manual" : "auto"));

    public static void Finish(DateTime season, Standing own) =>
        Note("star_race_finish", ("rank", own.Place), ("score", own.Score), ("id", Id(season)), ("level", Level));

    static int Level => IGameEventManager.I.GetCurrentLevel();

    static string Id(DateTime season) => season.ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    static void Note(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) => IGameEventManager.I.TrackEvent(name, parameters);
}
