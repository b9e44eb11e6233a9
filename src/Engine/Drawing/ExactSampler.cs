using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Reads one texel for each pixel instead of mixing four. Where a texture lies on the window pixel by pixel both look the same, but a
/// processor draws it in less time.</summary>
sealed unsafe class ExactSampler : IDisposable
{
    const int Slot = 0;
    readonly uint sampler;

    public ExactSampler()
    {
        fixed (uint* first = &sampler) glGenSamplers(1, first);
        glSamplerParameteri(sampler, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_NEAREST);
        glSamplerParameteri(sampler, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_NEAREST);
        glSamplerParameteri(sampler, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        glSamplerParameteri(sampler, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    /// <summary>Without it each texture is read as it says itself.</summary>
    public void Use(bool isUsed) => glBindSampler(Slot, isUsed ? sampler : 0);

    public void Dispose()
    {
        fixed (uint* first = &sampler) glDeleteSamplers(1, first);
    }

    [DllImport("libGL.so.1")]
    static extern void glGenSamplers(int count, uint* samplers);

    [DllImport("libGL.so.1")]
    static extern void glDeleteSamplers(int count, uint* samplers);

    [DllImport("libGL.so.1")]
    static extern void glSamplerParameteri(uint sampler, int name, int value);

    [DllImport("libGL.so.1")]
    static extern void glBindSampler(uint slot, uint sampler);
}
