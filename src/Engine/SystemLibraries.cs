using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The system libraries that the game needs on Linux.</summary>
public static class SystemLibraries
{
    static readonly string[] required = ["libX11.so.6", "libGL.so.1", "libssl.so.3"];

    /// <summary>Throws an exception if one is missing. Otherwise the game would crash later without a clear message.</summary>
    public static void Check()
    {
        if (!OperatingSystem.IsLinux()) return;
        var missing = required.Where(name => !NativeLibrary.TryLoad(name, out _)).ToList();
        if (missing.Count > 0) throw new IOException($"this system lacks {string.Join(", ", missing)}");
    }
}
