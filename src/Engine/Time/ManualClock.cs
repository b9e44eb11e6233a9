namespace Trillium.Engine;

/// <summary>A device clock for tests: it stands still until it is moved.
/// Setting the date, as players do, leaves the time since the start alone.</summary>
public sealed class HandClock : TimeProvider
{
    TimeSpan running;

    /// <summary>In universal time.</summary>
    public DateTime Date { get; set; } = new(2025, 3, 5, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>Where the device thinks it is.</summary>
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public override TimeZoneInfo LocalTimeZone => Zone;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => new(Date.Ticks, TimeSpan.Zero);
    public override long GetTimestamp() => running.Ticks;

    public void Pass(TimeSpan time)
    {
        Date += time;
        running += time;
    }
}
