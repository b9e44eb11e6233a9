using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Detects whether the back buffer still contains the last frame, so that only changes have to be drawn. OpenGL does not guarantee that:
/// most software renderers keep the frame, but most graphics cards swap several buffers.</summary>
sealed unsafe class BackBuffer
{
    /// <summary>The number of successful trials needed. If a trial fails or none is made, passedTrials has the value Failed.</summary>
    const int RequiredTrials = 8, Failed = -1;
    /// <summary>The OpenGL constant GL_RENDERER.</summary>
    const uint Renderer = 0x1F01;
    /// <summary>Only software renderers are tested: graphics cards use any free buffer, so a test says nothing about the next frame.</summary>
    readonly bool isSoftware = OperatingSystem.IsLinux() && Marshal.PtrToStringAnsi(glGetString(Renderer)) is { } name
        && (name.Contains("llvmpipe") || name.Contains("softpipe"));
    int width, height, passedTrials;
    /// <summary>The blue value of the pixel marked in the last frame.</summary>
    byte markBlue;

    /// <summary>Whether all trials were successful, and a complete frame has since covered the marked pixel.</summary>
    public bool IsPreserved => passedTrials > RequiredTrials;

    /// <summary>Call it at the start of a frame. Checks whether the pixel marked in the last frame is still there. A new size restarts the
    /// trials.</summary>
    public void Begin(int width, int height, bool isResized)
    {
        if (isResized || (this.width, this.height) != (width, height)) passedTrials = isSoftware ? 0 : Failed;
        else if (passedTrials == RequiredTrials) passedTrials++;
        else if (passedTrials is not Failed and < RequiredTrials) passedTrials = ReadMark() == markBlue ? passedTrials + 1 : Failed;
        (this.width, this.height) = (width, height);
    }

    /// <summary>Call it at the end of a frame. During the trials, it marks one pixel in a corner with a colour close to the background.</summary>
    public void End()
    {
        if (passedTrials is Failed or >= RequiredTrials) return;
        markBlue = (byte)(0x6B + passedTrials * 2);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, 0, 1, 1);
        Rlgl.ClearColor(0x2F, 0x8F, markBlue, 0xFF);
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableScissorTest();
    }

    static byte ReadMark()
    {
        var pixel = Rlgl.ReadScreenPixels(1, 1);
        var blue = pixel[2];
        Raylib.MemFree(pixel);
        return blue;
    }

    [DllImport("libGL.so.1")]
    static extern nint glGetString(uint name);
}
