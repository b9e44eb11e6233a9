namespace Trillium.Cloud;

/// <summary>Compares stored times with the clock, which may have been wrong when they were stored.</summary>
public static class ClockExtensions
{
    /// <summary>How far the clocks of two servers with one database may differ.</summary>
    static readonly TimeSpan tolerance = TimeSpan.FromMinutes(1);

    /// <summary>Whether the time lies within the last <paramref name="period"/>. A time in the future does not: the clock was ahead when it was
    /// stored.</summary>
    public static bool IsRecent(this TimeProvider clock, DateTimeOffset? time, TimeSpan period) =>
        clock.GetUtcNow() is var now && time <= now + tolerance && time > now - period;
}
