namespace Trillium.Engine;

/// <summary>The device's clock as if today were another day. Its time of day is the right one, and goes on as ever.</summary>
public sealed class ShiftedClock(DateTime day) : TimeProvider
{
    readonly TimeSpan shift = day.Date - DateTime.Today;

    public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + shift;
}
