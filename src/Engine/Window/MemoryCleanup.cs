using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Gives memory back to the system that was only needed to get pictures and sounds ready. Left alone the runtime would keep it for
/// good, because a game at rest asks for no more.</summary>
static class Housekeeping
{
    /// <summary>This many bytes must have been asked for or given back since the last time to make it worthwhile.</summary>
    const long Worthwhile = 8 << 20;
    static long formerly, unused;

    /// <summary>Has all threads share their free memory, and what is as large as a picture go back at once. Left alone the C library keeps some
    /// for each, and never gives all of it back.</summary>
    public static void Begin()
    {
        const int mostArenas = -8, largestBlock = -3, mostUnused = -1;
        InLibrary(() => mallopt(mostArenas, 1));
        InLibrary(() => mallopt(largestBlock, 1 << 20));
        // Some of it stays, or it would go back and forth in each frame.
        InLibrary(() => mallopt(mostUnused, 4 << 20));
    }

    /// <summary>Textures were given back, which lie in this program's memory where there is no graphics card.</summary>
    public static void OnDropped(long bytes) => unused += bytes;

    /// <summary>Takes about as long as a frame at rest stays, so it is for moments in which nobody does anything.</summary>
    public static void Tidy()
    {
        if (GC.GetTotalAllocatedBytes() - formerly + unused < Worthwhile) return;
        SKGraphics.PurgeAllCaches();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        // Most of what pictures are drawn with lies outside of the runtime, and is freed only now.
        GC.WaitForPendingFinalizers();
        (formerly, unused) = (GC.GetTotalAllocatedBytes(), 0);
        InLibrary(() => malloc_trim(0));
    }

    static void InLibrary(Func<int> call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            call();
        }
        catch (EntryPointNotFoundException)
        {
            // Not every Linux has it.
        }
    }

    [DllImport("libc")]
    static extern int malloc_trim(nuint kept);

    [DllImport("libc")]
    static extern int mallopt(int option, int value);
}
