using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>What a Linux must bring along, as every desktop does.</summary>
public static class SystemLibraries
{
    static readonly string[] needed = ["libX11.so.6", "libGL.so.1", "libssl.so.3"];

    /// <summary>Throws when some are missing: the game would end in the middle, without a word that a player understands.</summary>
    public static void Check()
    {
        if (!OperatingSystem.IsLinux()) return;
        var missing = needed.Where(name => !NativeLibrary.TryLoad(name, out _)).ToList();
        if (missing.Count > 0) throw new IOException($"this system lacks {string.Join(", ", missing)}");
    }
}
