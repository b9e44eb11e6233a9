namespace Trillium.Engine;

/// <summary>A device clock for tests: it stands still until it is moved.
/// Setting the date, as players do, leaves the time since the start alone.</summary>
public sealed class HandClock : TimeProvider
{
    TimeSpan running;

    public DateTime Date { get; set; } = new(2025, 3, 5, 10, 0, 0, DateTimeKind.Utc);

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => Date;
    public override long GetTimestamp() => running.Ticks;

    public void Pass(TimeSpan time)
    {
        Date += time;
        running += time;
    }
}
