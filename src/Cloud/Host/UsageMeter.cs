using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Processing time used by one connection or by all from the same network, with a half-life of one second.</summary>
sealed class UsageMeter
{
    /// <summary>Higher for a client that has used more processing time lately. Use it only for comparisons: all usage decays at the same rate, so the
    /// value changes only with new work.</summary>
    public double RecentUsage { get; private set; } = double.NegativeInfinity;

    /// <param name="start">Timestamp at which the work began.</param>
    public void AddTimeSince(long start)
    {
        var now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        RecentUsage = now + Math.Log2(Math.Pow(2, RecentUsage - now) + Stopwatch.GetElapsedTime(start).TotalSeconds);
    }
}
