using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>How long the cloud has worked for somebody lately: of what is a second old half counts, a second later a quarter.</summary>
sealed class Effort
{
    /// <summary>Whoever has the lower one has had less. All fades alike, so it changes only with new work.</summary>
    public double Level { get; private set; } = double.NegativeInfinity;

    /// <param name="start">When the work began.</param>
    public void AddSince(long start)
    {
        var now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        Level = now + Math.Log2(Math.Pow(2, Level - now) + Stopwatch.GetElapsedTime(start).TotalSeconds);
    }
}
