using System.Globalization;
using Trillium.Events;

namespace Trillium.Tests;

public sealed class ScheduleTests
{
    static DefaultEventConfig CreateEvent(string start, string end, EventLoopType type = EventLoopType.None, int length = -1, int pause = -1) => new()
    {
        StartDate = ParseDate(start),
        EndDate = ParseDate(end),
        Loop = new(type, length, pause),
    };

    static DateTime? ParseDate(string text) => text.Length > 0 ? DateTime.Parse(text, CultureInfo.InvariantCulture) : null;

    /// <summary>Returns the event's phase and season number, such as "pause 1".</summary>
    static string GetPhase(DefaultEventConfig config, string now)
    {
        var date = ParseDate(now)!.Value;
        var phases = new[]
        {
            (config.IsPreEvent(date), "before"), (config.IsInSeason(date), "season"),
            (config.IsInDelayTime(date), "pause"), (config.IsEndEvent(date), "over"),
        };
        return $"{phases.Single(phase => phase.Item1).Item2} {config.GetSeason(date)}";
    }

    [Theory]
    [InlineData("2024-04-30 23:59:59", "before -1")]
    [InlineData("2024-05-01 00:00:00", "season 1")]
    [InlineData("2024-05-01 01:59:59", "season 1")]
    [InlineData("2024-05-01 02:00:00", "pause 1")]
    [InlineData("2024-05-01 02:59:59", "pause 1")]
    [InlineData("2024-05-01 03:00:00", "season 2")]
    [InlineData("2024-05-01 04:30:00", "season 2")]
    [InlineData("2034-05-01 00:00:00", "season 29217")]
    public void Seasons_of_two_hours_alternate_with_pauses(string now, string expected) =>
        Assert.Equal(expected, GetPhase(CreateEvent("2024-05-01", "", EventLoopType.Hour, 2, 1), now));

    [Theory]
    [InlineData("2024-05-07 23:59:59", "season 1")]
    [InlineData("2024-05-08 00:00:00", "season 2")]
    [InlineData("2024-05-09 23:59:59", "season 2")]
    [InlineData("2024-05-10 00:00:00", "over -1")]
    public void Weekly_seasons_follow_each_other_until_the_event_ends(string now, string expected) =>
        Assert.Equal(expected, GetPhase(CreateEvent("2024-05-01", "2024-05-10", EventLoopType.Day, 7, 0), now));

    [Theory]
    [InlineData("2024-01-14 23:59:59", "before -1")]
    [InlineData("2024-01-15 00:00:00", "season 1")]
    [InlineData("2024-01-31 23:59:59", "season 1")]
    [InlineData("2024-02-10 00:00:00", "pause 1")]
    [InlineData("2024-03-01 00:00:00", "season 2")]
    [InlineData("2025-01-01 00:00:00", "season 7")]
    public void Monthly_seasons_follow_the_calendar_months(string now, string expected) =>
        Assert.Equal(expected, GetPhase(CreateEvent("2024-01-15", "", EventLoopType.Month, 1, 1), now));

    [Theory]
    [InlineData("2024-05-01", "2024-06-01", EventLoopType.None, -1, -1, "2024-05-31 23:59:59", "season 1")]
    [InlineData("2024-05-01", "2024-06-01", EventLoopType.None, -1, -1, "2024-06-01", "over -1")]
    [InlineData("2024-05-01", "", EventLoopType.Month, 0, 1, "2024-05-01", "pause 1")]
    [InlineData("2024-05-01", "", EventLoopType.Month, 0, 0, "2024-06-01", "pause 1")]
    [InlineData("2024-05-01", "", EventLoopType.Hour, 0, 0, "2024-06-01", "pause 1")]
    public void Event_without_a_loop_is_one_season_and_a_loop_of_zero_length_has_none(string start, string end, EventLoopType type, int length,
        int pause, string now, string expected) =>
        Assert.Equal(expected, GetPhase(CreateEvent(start, end, type, length, pause), now));

    [Theory]
    [InlineData(EventLoopType.Hour, 2, 1, "", 2, "2024-05-15 03:00:00", "2024-05-15 05:00:00")]
    [InlineData(EventLoopType.Day, 7, 0, "2024-05-24", 2, "2024-05-22", "2024-05-24")]
    [InlineData(EventLoopType.Day, 7, 0, "2024-05-24", 3, "", "")]
    [InlineData(EventLoopType.Month, 1, 1, "", 1, "2024-05-15", "2024-05-31 23:59:59")]
    [InlineData(EventLoopType.Month, 2, 0, "", 5, "2025-01-01", "2025-02-28 23:59:59")]
    [InlineData(EventLoopType.Month, 1, 0, "2024-06-10", 2, "2024-06-01", "2024-06-10")]
    [InlineData(EventLoopType.None, -1, -1, "2024-06-01", 1, "2024-05-15", "2024-06-01")]
    [InlineData(EventLoopType.None, -1, -1, "2024-06-01", 2, "", "")]
    [InlineData(EventLoopType.Day, 7, 0, "", 0, "", "")]
    [InlineData(EventLoopType.Day, 7, 0, "", -1, "", "")]
    [InlineData(EventLoopType.Day, 10_000, 10_000, "", int.MaxValue, "", "")]
    [InlineData(EventLoopType.Month, 10_000, 10_000, "", int.MaxValue, "", "")]
    public void Start_and_end_of_a_season_follow_the_loop_and_the_end_of_the_event(EventLoopType type, int length, int pause, string end, int season,
        string expectedStart, string expectedEnd)
    {
        var config = CreateEvent("2024-05-15", end, type, length, pause);
        Assert.Equal((ParseDate(expectedStart), ParseDate(expectedEnd)), (config.GetSeasonStartDate(season), config.GetSeasonEndDate(season)));
    }
}
