using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>When an event runs: from one date to another or for ever, as a whole or in seasons with a pause after each. An event adds settings
/// of its own. All dates are local, and whoever asks has to know the time: while it is not known there is nothing to ask.</summary>
public record DefaultEventConfig
{
    /// <summary>No season begins later, so that all their dates lie within the calendar.</summary>
    static readonly DateTime farthest = new(9000, 1, 1);

    /// <summary>The name of the setting that it was read from.</summary>
    public string Key { get; set; } = "";

    public bool Enable { get; init; }
    public DateTime? StartDate { get; init; }
    /// <summary>The first moment after the event.</summary>
    public DateTime? EndDate { get; init; }
    public EventLoopConfig? Loop { get; init; }

    [JsonIgnore] public bool IsLoop => Loop is { Type: not EventLoopType.None };
    [JsonIgnore] public bool IsLoopForever => IsLoop && EndDate is null;
    [JsonIgnore] public bool IsValid => Fault is null;

    /// <summary>What keeps it from being used, for whoever wrote the setting; null when all is well.</summary>
    [JsonIgnore]
    public virtual string? Fault =>
        StartDate is null ? "startDate is required"
        : Loop is null ? "loop is required"
        : EndDate is null && !IsLoop ? "endDate is required"
        : !Loop.IsValid ? "value and delay of the loop make no season"
        : null;

    public bool IsPreEvent(DateTime now) => !(now >= StartDate);
    public bool IsEndEvent(DateTime now) => now >= EndDate;
    public bool IsInEvent(DateTime now) => !IsPreEvent(now) && !IsEndEvent(now);

    public bool IsInSeason(DateTime now) => IsInEvent(now) && (!IsLoop || SinceStart(now) % Cycle < Steps(Loop!.Value));

    /// <summary>In the pause after a season.</summary>
    public bool IsInDelayTime(DateTime now) => IsInEvent(now) && !IsInSeason(now);

    /// <summary>The season's number, counted from 1; in a pause that of the season before, and -1 outside of the event.</summary>
    public int GetSeason(DateTime now) => !IsInEvent(now) ? -1 : IsLoop ? (int)(SinceStart(now) / Cycle) + 1 : 1;

    /// <summary>Never true before the season has begun, whatever a clock says.</summary>
    public bool IsSeasonOver(int season, DateTime now) =>
        IsEndEvent(now) || GetSeason(now) is var current && (current > season || current == season && !IsInSeason(now));

    /// <summary>Null for a season that there is not.</summary>
    public DateTime? GetSeasonStartDate(int season)
    {
        if (StartDate is not { } first || first > farthest || season < 1) return null;
        if (!IsLoop) return season == 1 ? first : null;
        if (season - 1 > SinceStart(farthest) / Cycle) return null;
        var start = Later(first, (season - 1) * Cycle);
        if (start < first) start = first;
        return start >= EndDate ? null : start;
    }

    /// <summary>The first moment after the season; for one that is counted in months, its last second.</summary>
    public DateTime? GetSeasonEndDate(int season)
    {
        if (GetSeasonStartDate(season) is not { } start) return null;
        if (!IsLoop) return EndDate;
        var end = Later(start, Steps(Loop!.Value));
        if (Loop.Type == EventLoopType.Month) end = end.AddSeconds(-1);
        return end > EndDate ? EndDate : end;
    }

    /// <summary>From the beginning of a season to that of the next. One without a length is never over, and never runs.</summary>
    long Cycle => Steps(Loop!.Cycle) is > 0 and var cycle ? cycle : long.MaxValue;

    /// <summary>Months are counted as they stand in the calendar, whatever the day; all else in ticks.</summary>
    long Steps(int units) => Loop!.Type switch
    {
        EventLoopType.Hour => units * TimeSpan.TicksPerHour,
        EventLoopType.Day => units * TimeSpan.TicksPerDay,
        _ => units,
    };

    long SinceStart(DateTime now)
    {
        var first = StartDate!.Value;
        return Loop!.Type == EventLoopType.Month ? (now.Year - first.Year) * 12 + now.Month - first.Month : (now - first).Ticks;
    }

    DateTime Later(DateTime date, long steps) =>
        Loop!.Type == EventLoopType.Month ? new DateTime(date.Year, date.Month, 1).AddMonths((int)steps) : date.AddTicks(steps);
}
