using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Schedule of an event: between two dates or without end, as a whole or in seasons with a pause after each. Events derive from it to add
/// their own settings. All dates are local. Only call its methods while the date is known.</summary>
public record DefaultEventConfig
{
    /// <summary>Latest start of a season, so that all dates stay within the range of <see cref="DateTime"/>.</summary>
    static readonly DateTime maxStartDate = new(9000, 1, 1);

    /// <summary>The name of the setting that it was read from.</summary>
    public string Key { get; set; } = "";

    public bool Enable { get; init; }
    public DateTime? StartDate { get; init; }
    /// <summary>End of the event (exclusive).</summary>
    public DateTime? EndDate { get; init; }
    public EventLoopConfig? Loop { get; init; }

    [JsonIgnore] public bool IsLoop => Loop is { Type: not EventLoopType.None };
    [JsonIgnore] public bool IsLoopForever => IsLoop && EndDate is null;
    [JsonIgnore] public bool IsValid => ValidationError is null;

    /// <summary>Reason why the configuration is invalid, for the log; null if it is valid.</summary>
    [JsonIgnore]
    public virtual string? ValidationError =>
        StartDate is null ? "startDate is required"
        : Loop is null ? "loop is required"
        : EndDate is null && !IsLoop ? "endDate is required"
        : !Loop.IsValid ? "loop has an invalid value or delay"
        : null;

    public bool IsPreEvent(DateTime now) => !(now >= StartDate);
    public bool IsEndEvent(DateTime now) => now >= EndDate;
    public bool IsInEvent(DateTime now) => !IsPreEvent(now) && !IsEndEvent(now);

    public bool IsInSeason(DateTime now) =>
        IsInEvent(now) && (!IsLoop || GetTicksOrMonthsSinceStart(now) % CycleLength < ToTicksOrMonths(Loop!.Value));

    /// <summary>Whether the event is in the pause after a season.</summary>
    public bool IsInDelayTime(DateTime now) => IsInEvent(now) && !IsInSeason(now);

    /// <summary>Returns the season's number, from 1. In a pause returns that of the previous season, outside of the event -1.</summary>
    public int GetSeason(DateTime now) => !IsInEvent(now) ? -1 : IsLoop ? (int)(GetTicksOrMonthsSinceStart(now) / CycleLength) + 1 : 1;

    /// <summary>Whether the season has ended. False before its start, even if a wrong clock has already begun it.</summary>
    public bool IsSeasonOver(int season, DateTime now) =>
        IsEndEvent(now) || GetSeason(now) is var current && (current > season || current == season && !IsInSeason(now));

    /// <summary>Returns null if there is no such season.</summary>
    public DateTime? GetSeasonStartDate(int season)
    {
        if (StartDate is not { } first || first > maxStartDate || season < 1) return null;
        if (!IsLoop) return season == 1 ? first : null;
        if (season - 1 > GetTicksOrMonthsSinceStart(maxStartDate) / CycleLength) return null;
        var start = Add(first, (season - 1) * CycleLength);
        if (start < first) start = first;
        return start >= EndDate ? null : start;
    }

    /// <summary>Returns the end of the season (exclusive). Seasons counted in months end one second earlier.</summary>
    public DateTime? GetSeasonEndDate(int season)
    {
        if (GetSeasonStartDate(season) is not { } start) return null;
        if (!IsLoop) return EndDate;
        var end = Add(start, ToTicksOrMonths(Loop!.Value));
        if (Loop.Type == EventLoopType.Month) end = end.AddSeconds(-1);
        return end > EndDate ? EndDate : end;
    }

    /// <summary>Time from the start of a season to the start of the next. Without a length no season ever runs or ends.</summary>
    long CycleLength => ToTicksOrMonths(Loop!.CycleLength) is > 0 and var cycle ? cycle : long.MaxValue;

    /// <summary>Converts a length from the settings: months stay calendar months, all other units become ticks.</summary>
    long ToTicksOrMonths(int units) => Loop!.Type switch
    {
        EventLoopType.Hour => units * TimeSpan.TicksPerHour,
        EventLoopType.Day => units * TimeSpan.TicksPerDay,
        _ => units,
    };

    long GetTicksOrMonthsSinceStart(DateTime now)
    {
        var first = StartDate!.Value;
        return Loop!.Type == EventLoopType.Month ? (now.Year - first.Year) * 12 + now.Month - first.Month : (now - first).Ticks;
    }

    DateTime Add(DateTime date, long ticksOrMonths) =>
        Loop!.Type == EventLoopType.Month ? new DateTime(date.Year, date.Month, 1).AddMonths((int)ticksOrMonths) : date.AddTicks(ticksOrMonths);
}
