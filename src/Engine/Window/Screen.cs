using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The connection to the X11 display on Linux. Dispose it only when the window is open: a virtual X server may restart when its last client
/// disconnects.</summary>
sealed class Screen : IDisposable
{
    /// <summary>Maximum number of threads that draw if there is no graphics card.</summary>
    public static readonly int MaxRenderThreads = Math.Min(Environment.ProcessorCount, 6);

    Screen(nint display) => Display = display;

    /// <summary>The X11 display, or 0 on other systems.</summary>
    public nint Display { get; }

    /// <summary>On Linux, sets options of the graphics driver, and checks that there is a screen and OpenGL: raylib would crash without
    /// them.</summary>
    public static Screen Connect()
    {
        if (!OperatingSystem.IsLinux()) return new(0);
        // Let the graphics driver Mesa draw on its own thread, and suppress its messages.
        setenv("mesa_glthread", "true", 0);
        setenv("MESA_DEBUG", "silent", 0);
        // Without a graphics card, Mesa draws with one thread per core. Limit their number, because waking many threads in every frame costs time.
        setenv("LP_NUM_THREADS", $"{MaxRenderThreads}", 0);
        var display = XOpenDisplay(0);
        if (display == 0) throw new IOException("there is no screen to open a window on");
        var screen = new Screen(display);
        if (glXQueryExtension(display, out _, out _)) return screen;
        screen.Dispose();
        throw new IOException("the graphics driver does not support OpenGL");
    }

    /// <summary>Opens raylib's window. Exits with a message for the player if OpenGL is too old or missing.</summary>
    public static unsafe void OpenWindow(int width, int height, string title)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&ExitIfOpenGLUnavailable);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
    }

    public void Dispose()
    {
        if (Display != 0) XCloseDisplay(Display);
    }

    /// <summary>Receives raylib's log lines. If OpenGL is too old or missing, raylib logs an error and then crashes: exit before that, with a
    /// message.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void ExitIfOpenGLUnavailable(int level, sbyte* text, sbyte* arguments)
    {
        if (!IsOpenGLError(Logging.GetLogMessage((nint)text, (nint)arguments))) return;
        StartFailure.Show("the graphics driver does not support OpenGL 3.3. " + (OperatingSystem.IsLinux()
            ? $"To play without it, type in a terminal: LIBGL_ALWAYS_SOFTWARE=1 \"{Environment.ProcessPath}\""
            : "Install the latest driver for the graphics card."));
        Environment.Exit(1);
    }

    /// <summary>Returns whether a line of raylib's log means that OpenGL is too old or missing. The error codes differ, but if it is missing, the
    /// description begins with the system's interface to OpenGL.</summary>
    internal static bool IsOpenGLError(string line)
    {
        const string versionUnavailable = "Error: 65543";
        return line.Contains(versionUnavailable) || line.Contains("Description: WGL:") || line.Contains("Description: GLX:");
    }

    /// <summary>Native libraries do not see the variables set by <c>Environment.SetEnvironmentVariable</c>.</summary>
    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrites);

    [DllImport("libX11.so.6")]
    static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    static extern int XCloseDisplay(nint display);

    [DllImport("libGL.so.1")]
    static extern bool glXQueryExtension(nint display, out int errorBase, out int eventBase);
}
