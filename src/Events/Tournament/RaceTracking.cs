using System.Globalization;

namespace Trillium.Events;

/// <summary>Sends the tracking events of a race.</summary>
/// <param name="Season">Start date, which identifies the race.</param>
/// <param name="Item">Item that a hunt looks for; null for other races.</param>
/// <param name="Group">Parameters for the group and difficulty of the opponents, only sent for hunts; empty if there are no groups.</param>
readonly record struct RaceTracking(DateTime Season, string? Item, params (string, object?)[] Group)
{
    /// <summary>Level number, counted from 0 for hunts and from 1 for other races.</summary>
    int Level => IGameEventManager.I.GetCurrentLevel() - (Item is null ? 0 : 1);

    string Id => Season.ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    public void TrackShow() => Track("show", [], ("level", Level), ("id", Id));

    public void TrackView(Standing own, bool isByHand) => Track("view", Group,
        ("level", Level), ("rank", own.Place), ("score", own.Score), ("id", Id), ("param_sources", isByHand ? "manual" : "auto"));

    /// <param name="isByHand">False if the player has joined by winning a level. That level is reported, although the player is already at the next
    /// one.</param>
    public void TrackJoin(bool isByHand) =>
        Track("join", Group, ("level", isByHand ? Level : Level - 1), ("id", Id), ("type", isByHand ? "manual" : "auto"));

    public void TrackFinish(Standing own) => Track("finish", Group, ("rank", own.Place), ("score", own.Score), ("id", Id), ("level", Level));

    void Track(string action, (string, object?)[] group, params ReadOnlySpan<(string Key, object? Value)> parameters)
    {
        if (Item is null) IGameEventManager.I.TrackEvent($"star_race_{action}", parameters);
        else IGameEventManager.I.TrackEvent($"element_hunt_{action}", [.. parameters, ("item", Item), .. group]);
    }
}
