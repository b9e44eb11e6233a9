using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Sends mouse events through the X server, so that measurements include the delay of real input.</summary>
static class Mouse
{
    static readonly nint display = XOpenDisplay(0);

    /// <summary>Moves the pointer to this point of the canvas, and presses or releases the left button.</summary>
    public static void SetLeftButton(Vector2 point, bool isDown)
    {
        var size = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var scale = MathF.Min(size.X / Canvas.DesignSize.X, size.Y / Canvas.DesignSize.Y);
        var pixel = Raylib.GetWindowPosition() + (size - Canvas.DesignSize * scale) / 2 + point * scale;
        XTestFakeMotionEvent(display, -1, (int)pixel.X, (int)pixel.Y, 0);
        XTestFakeButtonEvent(display, 1, isDown ? 1 : 0, 0);
        XFlush(display);
    }

    [DllImport("libX11.so.6")]
    static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    static extern int XFlush(nint display);

    [DllImport("libXtst.so.6")]
    static extern int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);

    [DllImport("libXtst.so.6")]
    static extern int XTestFakeButtonEvent(nint display, uint button, int isPress, nuint delay);
}
