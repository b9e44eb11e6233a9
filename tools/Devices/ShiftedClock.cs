namespace Trillium.Tools;

/// <summary>The clock of one device, which can be in another time zone than the others, or wrong.</summary>
/// <param name="error">Time by which it is ahead of <paramref name="clock"/>.</param>
sealed class ShiftedClock(TimeProvider clock, TimeSpan error, TimeZoneInfo zone) : TimeProvider
{
    public override TimeZoneInfo LocalTimeZone => zone;
    public override long TimestampFrequency => clock.TimestampFrequency;

    public override DateTimeOffset GetUtcNow() => clock.GetUtcNow() + error;
    public override long GetTimestamp() => clock.GetTimestamp();
}
