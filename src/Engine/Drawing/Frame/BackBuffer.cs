using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Detects whether the back buffer still contains the last frame, which OpenGL does not guarantee. If so, only changes need to be
/// drawn.</summary>
sealed unsafe class BackBuffer
{
    /// <summary>The number of trials that must pass, and the value of passedTrials if one has failed or none are made.</summary>
    const int RequiredTrials = 8, Failed = -1;
    /// <summary>The OpenGL constant GL_RENDERER.</summary>
    const uint Renderer = 0x1F01;
    int width, height, passedTrials;
    /// <summary>The blue value of the pixel marked in the last frame.</summary>
    byte markBlue;

    /// <summary>Whether Mesa renders in software on Linux. Only then are trials made, because graphics cards may use any free buffer.</summary>
    public bool IsSoftwareRenderer { get; } = OperatingSystem.IsLinux() && Marshal.PtrToStringAnsi(glGetString(Renderer)) is { } name
        && (name.Contains("llvmpipe") || name.Contains("softpipe"));

    /// <summary>Whether the back buffer is known to keep the last frame: all trials were successful, and a complete frame has covered the marked
    /// pixel.</summary>
    public bool IsPreserved => passedTrials > RequiredTrials;

    /// <summary>During the trials, checks whether the pixel marked in the last frame is still there. A new size restarts the trials.</summary>
    public void Begin(int width, int height, bool isResized)
    {
        if (isResized || (this.width, this.height) != (width, height)) passedTrials = IsSoftwareRenderer ? 0 : Failed;
        else if (passedTrials == RequiredTrials) passedTrials++;
        else if (passedTrials is not Failed and < RequiredTrials) passedTrials = ReadPixel().Blue == markBlue ? passedTrials + 1 : Failed;
        // Let the driver read the window's size now. It does so before the first pixel, and could otherwise find another size than the frame has.
        if (passedTrials == 0) ReadPixel();
        (this.width, this.height) = (width, height);
    }

    /// <summary>Returns whether the driver has replaced the preserved back buffer, because the window has a new size. The new one is black, which no
    /// frame is.</summary>
    public bool IsReplaced() => IsPreserved && ReadPixel() is (0, 0, 0);

    /// <summary>If the size has just changed, waits until a software renderer has drawn the frame. Otherwise it would draw while the frame is being
    /// shown, and the window could grow meanwhile.</summary>
    public void Finish()
    {
        if (IsSoftwareRenderer && !IsPreserved) glFinish();
    }

    /// <summary>During the trials, marks one pixel in a corner with a colour close to that of an empty window.</summary>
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

    static (byte Red, byte Green, byte Blue) ReadPixel()
    {
        var pixel = Rlgl.ReadScreenPixels(1, 1);
        var color = (pixel[0], pixel[1], pixel[2]);
        Raylib.MemFree(pixel);
        return color;
    }

    [DllImport("libGL.so.1")]
    static extern nint glGetString(uint name);

    [DllImport("libGL.so.1")]
    static extern void glFinish();
}
