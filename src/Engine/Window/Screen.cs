using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>What windows open on. raylib crashes where there is none or nothing can be drawn on it, so it is looked for before. Hold on to
/// it until the window is open: a screen that exists in memory only starts anew when its last guest leaves, and nobody can enter
/// meanwhile.</summary>
sealed class Screen : IDisposable
{
    /// <summary>So many threads draw at once where there is no graphics card.</summary>
    public static readonly int MostPainters = Math.Min(Environment.ProcessorCount, 6);

    Screen(nint display) => Display = display;

    /// <summary>That of X11; 0 elsewhere.</summary>
    public nint Display { get; }

    public static Screen Find()
    {
        if (!OperatingSystem.IsLinux()) return new(0);
        // Mesa then draws on a thread of its own, beside the game's, and need not tell the player so. What they have set themselves stays.
        setenv("mesa_glthread", "true", 0);
        setenv("MESA_DEBUG", "silent", 0);
        // Without a graphics card it wakes a thread for each core in every frame, however little has changed. More than these cost more than
        // they bring.
        setenv("LP_NUM_THREADS", $"{MostPainters}", 0);
        var display = XOpenDisplay(0);
        if (display == 0) throw new IOException("there is no screen to open a window on");
        var screen = new Screen(display);
        if (glXQueryExtension(display, out _, out _)) return screen;
        screen.Dispose();
        throw new IOException("the screen does not know OpenGL");
    }

    /// <summary>Opens raylib's window.</summary>
    public static unsafe void Open(int width, int height, string title)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&EndWithoutOpenGL);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
    }

    public void Dispose()
    {
        if (Display != 0) XCloseDisplay(Display);
    }

    /// <summary>Where a window's OpenGL is too old, raylib says so and then crashes: the game ends in between.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void EndWithoutOpenGL(int level, sbyte* text, sbyte* arguments)
    {
        const string versionUnavailable = "Error: 65543";
        if (!Logging.GetLogMessage((nint)text, (nint)arguments).Contains(versionUnavailable)) return;
        StartFailure.Tell("the screen does not know OpenGL 3.3");
        Environment.Exit(1);
    }

    /// <summary><c>Environment.SetEnvironmentVariable</c> does not reach native libraries.</summary>
    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrites);

    [DllImport("libX11.so.6")]
    static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    static extern int XCloseDisplay(nint display);

    [DllImport("libGL.so.1")]
    static extern bool glXQueryExtension(nint display, out int error, out int signal);
}
