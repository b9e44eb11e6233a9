using System.Text.Json.Serialization;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Schedule of a live event: a single season between two dates, or repeated seasons with optional pauses. All dates are in local
/// time.</summary>
public record DefaultEventConfig
{
    const string LoopExample = """{ "type": "day", "value": 7, "delay": 0 }""";

    /// <summary>Latest start of a season, so that all dates stay within the range of <see cref="DateTime"/>.</summary>
    static readonly DateTime maxStartDate = new(9000, 1, 1);

    /// <summary>Name of the setting that contains this configuration.</summary>
    public string Key { get; set; } = "";

    [JsonRequired] public bool Enable { get; init; }
    public DateTime? StartDate { get; init; }
    /// <summary>First moment after the event; null if it repeats without end.</summary>
    public DateTime? EndDate { get; init; }
    public EventLoopConfig? Loop { get; init; }

    [JsonIgnore] public bool IsLoop => Loop is { Type: not EventLoopType.None };
    [JsonIgnore] public bool IsLoopForever => IsLoop && EndDate is null;
    [JsonIgnore] public bool IsValid => ValidationError is null;

    /// <summary>Reason why the configuration is invalid, for the log; null if it is valid.</summary>
    [JsonIgnore]
    public virtual string? ValidationError =>
        StartDate is null ? $"startDate is missing, such as {ConfigLoader.DateExamples}"
        : Loop is null ? $"loop is missing, such as {LoopExample}"
        : EndDate is null && !IsLoop ? "endDate is missing, which an event needs unless it repeats"
        : EndDate <= StartDate ? "endDate must be after startDate, because it is the first moment after the event"
        : !Loop.IsValid ? $"in loop, value must be from 1 to {EventLoopConfig.MaxLength} and delay from 0, such as {LoopExample}"
        : null;

    /// <summary>Returns why the first invalid item of a list is invalid; null if all are valid.</summary>
    /// <param name="name">Name of the list in the settings.</param>
    internal static string? FindError<T>(string name, IEnumerable<T> items, Func<T, string?> validate) =>
        items.Select((item, i) => validate(item) is { } error ? $"in {name} #{i + 1}, {error}" : null).FirstOrDefault(error => error is not null);

    /// <summary>Whether this event begins before the other one and leaves it no time. If both begin together, one is meant to replace the
    /// other.</summary>
    internal bool Covers(DefaultEventConfig other) => Enable && other.Enable && StartDate < other.StartDate
        && (EndDate is null || EndDate >= other.EndDate) && Loop is { Type: EventLoopType.None } or { Delay: 0 };

    /// <summary>Whether the other event begins during a season of this one, which players finish first, and has no season when that
    /// ends.</summary>
    internal bool Encloses(DefaultEventConfig other) => Enable && other is { Enable: true, StartDate: { } start } && IsInSeason(start)
        && GetSeason(start) is var season && GetSeasonStartDate(season) < start
        // A season of months ends a second early.
        && GetSeasonEndDate(season)?.AddSeconds(1) is { } end && !other.IsInSeason(end);

    /// <summary>Whether the event has not begun yet.</summary>
    public bool IsPreEvent(DateTime now) => !(now >= StartDate);
    /// <summary>Whether the event is over.</summary>
    public bool IsEndEvent(DateTime now) => now >= EndDate;
    public bool IsInEvent(DateTime now) => !IsPreEvent(now) && !IsEndEvent(now);

    public bool IsInSeason(DateTime now) =>
        IsInEvent(now) && (!IsLoop || GetTicksOrMonthsSinceStart(now) % CycleLength < ToTicksOrMonths(Loop!.Value));

    /// <summary>Whether the event is in the pause after a season.</summary>
    public bool IsInDelayTime(DateTime now) => IsInEvent(now) && !IsInSeason(now);

    /// <summary>Returns the number of the running season, from 1; in a pause, that of the previous season. Returns -1 before and after the
    /// event.</summary>
    public int GetSeason(DateTime now) => !IsInEvent(now) ? -1 : IsLoop ? (int)(GetTicksOrMonthsSinceStart(now) / CycleLength) + 1 : 1;

    /// <summary>Whether a season has ended. False before its start.</summary>
    public bool IsSeasonOver(int season, DateTime now) =>
        IsEndEvent(now) || GetSeason(now) is var currentSeason && (currentSeason > season || currentSeason == season && !IsInSeason(now));

    /// <summary>Returns the first moment of a season; null if there is no such season.</summary>
    public DateTime? GetSeasonStartDate(int season)
    {
        if (StartDate is not { } eventStart || eventStart > maxStartDate || season < 1) return null;
        if (!IsLoop) return season == 1 ? eventStart : null;
        if (season - 1 > GetTicksOrMonthsSinceStart(maxStartDate) / CycleLength) return null;
        var start = Add(eventStart, (season - 1) * CycleLength);
        if (start < eventStart) start = eventStart;
        return start >= EndDate ? null : start;
    }

    /// <summary>Returns the end of a season; null if there is no such season.</summary>
    public DateTime? GetSeasonEndDate(int season)
    {
        if (GetSeasonStartDate(season) is not { } start) return null;
        if (!IsLoop) return EndDate;
        var end = Add(start, ToTicksOrMonths(Loop!.Value));
        if (Loop.Type == EventLoopType.Month) end = end.AddSeconds(-1);
        return end > EndDate ? EndDate : end;
    }

    /// <summary>Time from the start of a season to the start of the next, in ticks or months. Never 0, because it is used as a divisor.</summary>
    long CycleLength => ToTicksOrMonths(Loop!.CycleLength) is > 0 and var length ? length : long.MaxValue;

    /// <summary>Converts hours and days to ticks. A number of months stays the same.</summary>
    long ToTicksOrMonths(int length) => Loop!.Type switch
    {
        EventLoopType.Hour => length * TimeSpan.TicksPerHour,
        EventLoopType.Day => length * TimeSpan.TicksPerDay,
        _ => length,
    };

    long GetTicksOrMonthsSinceStart(DateTime date)
    {
        var start = StartDate!.Value;
        return Loop!.Type == EventLoopType.Month ? (date.Year - start.Year) * 12 + date.Month - start.Month : (date - start).Ticks;
    }

    DateTime Add(DateTime date, long ticksOrMonths) =>
        Loop!.Type == EventLoopType.Month ? new DateTime(date.Year, date.Month, 1).AddMonths((int)ticksOrMonths) : date.AddTicks(ticksOrMonths);
}
