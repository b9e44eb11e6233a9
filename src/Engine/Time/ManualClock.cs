namespace Trillium.Engine;

/// <summary>A clock for tests and simulations that does not run by itself. Setting the date does not change the timestamps.</summary>
public sealed class ManualClock : TimeProvider
{
    TimeSpan elapsed;

    /// <summary>In UTC.</summary>
    public DateTime UtcNow { get; set; } = new(2025, 3, 5, 10, 0, 0, DateTimeKind.Utc);

    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public override TimeZoneInfo LocalTimeZone => Zone;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => new(UtcNow.Ticks, TimeSpan.Zero);
    public override long GetTimestamp() => elapsed.Ticks;

    public void Advance(TimeSpan time)
    {
        UtcNow += time;
        elapsed += time;
    }
}
