namespace Trillium.Engine;

/// <summary>The device's clock with another date. The time of day is not changed.</summary>
public sealed class ShiftedClock(DateTime day) : DeviceClock
{
    readonly TimeSpan shift = (day.Date + DateTime.Now.TimeOfDay).ToUniversalTime() - DateTime.UtcNow;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + shift;
}
