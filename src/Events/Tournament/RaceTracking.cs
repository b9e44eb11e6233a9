using System.Globalization;

namespace Trillium.Events;

/// <summary>Sends the tracking events of a race.</summary>
/// <param name="SeasonStart">Start of the season, reported as the id of the race.</param>
/// <param name="Item">Item that a hunt looks for; null for other races.</param>
/// <param name="HuntParameters">Parameters for the group and difficulty of the opponents, only sent for hunts.</param>
readonly record struct RaceTracking(DateTime SeasonStart, string? Item, params (string, object?)[] HuntParameters)
{
    /// <summary>Number of the player's next level. Reports count it from 0 for hunts and from 1 for other races.</summary>
    int Level => IGameEventManager.I.GetCurrentLevel() - (Item is null ? 0 : 1);

    string Id => SeasonStart.ToString("yyyyMMdd", CultureInfo.InvariantCulture);

    /// <summary>Reports that the player was invited to the race.</summary>
    public void TrackShow() => Track("show", [], ("level", Level), ("id", Id));

    /// <summary>Reports the player's place and score, usually when the standings or the result open.</summary>
    public void TrackView(Standing own, bool isManual) => Track("view", HuntParameters,
        ("level", Level), ("rank", own.Place), ("score", own.Score), ("id", Id), ("param_sources", isManual ? "manual" : "auto"));

    /// <param name="isManual">False if the player has joined by winning a level. Then the last completed level is reported, not the next one.</param>
    public void TrackJoin(bool isManual) =>
        Track("join", HuntParameters, ("level", isManual ? Level : Level - 1), ("id", Id), ("type", isManual ? "manual" : "auto"));

    public void TrackFinish(Standing own) => Track("finish", HuntParameters, ("rank", own.Place), ("score", own.Score), ("id", Id), ("level", Level));

    void Track(string action, (string, object?)[] huntParameters, params ReadOnlySpan<(string Key, object? Value)> parameters)
    {
        if (Item is null) IGameEventManager.I.TrackEvent($"star_race_{action}", parameters);
        else IGameEventManager.I.TrackEvent($"element_hunt_{action}", [.. parameters, ("item", Item), .. huntParameters]);
    }
}
