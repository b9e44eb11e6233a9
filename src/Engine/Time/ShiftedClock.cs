namespace Trillium.Engine;

/// <summary>The device's clock as if today were another day. Its time of day is the right one, and goes on as ever.</summary>
public sealed class ShiftedClock(DateTime day) : DeviceClock
{
    readonly TimeSpan shift = (day.Date + DateTime.Now.TimeOfDay).ToUniversalTime() - DateTime.UtcNow;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + shift;
}
