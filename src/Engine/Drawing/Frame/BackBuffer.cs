using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Finds out whether what was drawn is still there in the next frame, so that only changes need to be drawn. Graphics libraries
/// promise nothing: most of those that draw without a graphics card keep it, most cards have several pictures and swap them.</summary>
sealed unsafe class BackBuffer
{
    const int Trials = 8, Failed = -1;
    const uint Renderer = 0x1F01;
    /// <summary>Graphics cards choose a picture by which of them is free at the moment, so no trial tells about the next frame.</summary>
    readonly bool isSoftware = OperatingSystem.IsLinux() && Marshal.PtrToStringAnsi(glGetString(Renderer)) is { } name
        && (name.Contains("llvmpipe") || name.Contains("softpipe"));
    int width, height, passed;
    byte mark;

    /// <summary>Whether it has passed all trials, and a whole frame has painted over their marks.</summary>
    public bool IsKept => passed > Trials;

    /// <summary>At the start of a frame of this size: looks for the last one's mark, if it left any. Another size begins the trials anew.</summary>
    public void Begin(int width, int height, bool isResized)
    {
        if (isResized || (this.width, this.height) != (width, height)) passed = isSoftware ? 0 : Failed;
        else if (passed == Trials) passed++;
        else if (passed is not Failed and < Trials) passed = ReadMark() == mark ? passed + 1 : Failed;
        (this.width, this.height) = (width, height);
    }

    /// <summary>At the end of a frame: leaves a mark in one corner, while that is still needed: one pixel, nearly as green as the ground.</summary>
    public void End()
    {
        if (passed is Failed or >= Trials) return;
        mark = (byte)(0x6B + passed * 2);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, 0, 1, 1);
        Rlgl.ClearColor(0x2F, 0x8F, mark, 0xFF);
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
    static extern nint glGetString(uint what);
}
