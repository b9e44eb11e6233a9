using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Gives memory back to the system that was only needed to get pictures and sounds ready. Left alone the runtime would keep it for
/// good, because a game at rest asks for no more.</summary>
static class Housekeeping
{
    /// <summary>So many bytes must have been asked for since the last time to make it worthwhile.</summary>
    const long Worthwhile = 48 << 20;
    static long formerly;

    /// <summary>Takes about as long as a frame at rest stays, so it is for moments in which nobody does anything.</summary>
    public static void Tidy()
    {
        if (GC.GetTotalAllocatedBytes() - formerly < Worthwhile) return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        formerly = GC.GetTotalAllocatedBytes();
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = malloc_trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // Not every Linux has it.
        }
    }

    [DllImport("libc")]
    static extern int malloc_trim(nuint kept);
}
