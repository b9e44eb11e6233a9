using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures how long one or more frames would take on an otherwise idle machine, where the rendering threads run in parallel.</summary>
readonly struct FrameTimer()
{
    readonly long start = Stopwatch.GetTimestamp();
    readonly TimeSpan threadTime = ProcessorTime.OfThread, processTime = ProcessorTime.OfProcess;

    public TimeSpan Estimate()
    {
        var (ownTime, totalTime) = (ProcessorTime.OfThread - threadTime, ProcessorTime.OfProcess - processTime);
        var estimate = ownTime + (totalTime - ownTime) / Screen.MaxRenderThreads;
        // The total also includes threads that no frame waits for, so the estimate may be too long.
        var elapsed = ProcessorTime.Speed * Stopwatch.GetElapsedTime(start);
        return elapsed < estimate ? elapsed : estimate;
    }
}
