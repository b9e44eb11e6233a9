using System.Globalization;

namespace Trillium.Events;

/// <summary>Notes how players race.</summary>
/// <param name="Season">The date on which it began, by which a race is known.</param>
/// <param name="Item">What a hunt looks for; null in any other race.</param>
/// <param name="Group">Against whom a hunt goes, and how much harder than usual; nothing where opponents are in no group.</param>
readonly record struct RaceLog(DateTime Season, string? Item, params (string, object?)[] Group)
{
    /// <summary>Those of hunts are counted from 0.</summary>
    int Level => IGameEventManager.I.GetCurrentLevel() - (Item is null ? 0 : 1);

    string Id => Season.ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    public void Show() => Note("show", [], ("level", Level), ("id", Id));

    public void View(Standing own, bool isByHand) => Note("view", Group,
        ("level", Level), ("rank", own.Place), ("score", own.Score), ("id", Id), ("param_sources", isByHand ? "manual" : "auto"));

    /// <param name="isByHand">Else a won level joined: it counts, though the player's level is the next one by now.</param>
    public void Join(bool isByHand) =>
        Note("join", Group, ("level", isByHand ? Level : Level - 1), ("id", Id), ("type", isByHand ? "manual" : "auto"));

    public void Finish(Standing own) => Note("finish", Group, ("rank", own.Place), ("score", own.Score), ("id", Id), ("level", Level));

    void Note(string what, (string, object?)[] group, params ReadOnlySpan<(string Key, object? Value)> parameters)
    {
        if (Item is null) IGameEventManager.I.TrackEvent($"star_race_{what}", parameters);
        else IGameEventManager.I.TrackEvent($"element_hunt_{what}", [.. parameters, ("item", Item), .. group]);
    }
}
