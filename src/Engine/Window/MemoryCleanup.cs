using System.Diagnostics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Returns unused memory to the operating system. The runtime would keep it, because a game at rest triggers no garbage
/// collection.</summary>
static class MemoryCleanup
{
    /// <summary>A cleanup is only worth its time when this many bytes were allocated or freed since the last one.</summary>
    const long MinBytes = 8 << 20;
    /// <summary>A cleanup is repeated once after this time, because background work, such as rendering music, may still have used memory.</summary>
    static readonly TimeSpan repeatDelay = TimeSpan.FromSeconds(5);
    static long allocatedBytesAtLastRun, freedTextureBytes, lastRun;
    static bool isRepetitionPending;

    /// <summary>Makes the C library return large freed blocks to the system at once. By default, it keeps free memory for each thread.</summary>
    public static void ConfigureAllocator()
    {
        const int maxArenasOption = -8, mmapThresholdOption = -3, trimThresholdOption = -1;
        CallOnLinux(() => mallopt(maxArenasOption, 1));
        CallOnLinux(() => mallopt(mmapThresholdOption, 128 << 10));
        // Keep the memory needed to draw a frame without a graphics card, instead of returning and requesting it in each frame.
        CallOnLinux(() => mallopt(trimThresholdOption, 8 << 20));
    }

    /// <summary>Counts the bytes of freed textures. Without a graphics card they are in the memory of this process.</summary>
    public static void OnTextureFreed(long bytes) => freedTextureBytes += bytes;

    /// <summary>Can delay a frame: call it only while the player does nothing.</summary>
    public static void RunIfDue()
    {
        var isWorthwhile = GC.GetTotalAllocatedBytes() - allocatedBytesAtLastRun + freedTextureBytes >= MinBytes;
        if (!isWorthwhile && !(isRepetitionPending && Stopwatch.GetElapsedTime(lastRun) > repeatDelay)) return;
        isRepetitionPending = isWorthwhile;
        SKGraphics.PurgeAllCaches();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        // Finalizers free the native memory that belongs to collected objects.
        GC.WaitForPendingFinalizers();
        (allocatedBytesAtLastRun, freedTextureBytes, lastRun) = (GC.GetTotalAllocatedBytes(), 0, Stopwatch.GetTimestamp());
        CallOnLinux(() => malloc_trim(0));
    }

    static void CallOnLinux(Func<int> call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            call();
        }
        catch (EntryPointNotFoundException)
        {
            // Not every C library has these functions.
        }
    }

    [DllImport("libc")]
    static extern int malloc_trim(nuint keptBytes);

    [DllImport("libc")]
    static extern int mallopt(int option, int value);
}
