using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>A texture on the graphics card that contains one large picture, or many small ones.</summary>
sealed unsafe class TextureAtlas : IDisposable
{
    public const int BytesPerPixel = 4;
    const int WhiteSquareSide = 4;

    public TextureAtlas(int width, int height)
    {
        (Width, Height) = (width, height);
        Texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    public uint Texture { get; }
    public int Width { get; }
    public int Height { get; }
    public long Bytes => (long)Width * Height * BytesPerPixel;

    /// <summary>A white point for areas without a picture, as fractions of the atlas's size. Null in an atlas for a single picture.</summary>
    public Vector2? WhitePoint { get; private init; }

    /// <summary>Allocates areas. Null in an atlas for a single picture.</summary>
    public AtlasPacker? Packer { get; private init; }

    /// <summary>Whether a picture fits on an empty shared atlas of this size, below the white point.</summary>
    public static bool Fits(int side, Raster raster) => raster.Width <= side && raster.Height <= side - WhiteSquareSide;

    public static TextureAtlas CreateShared(int side)
    {
        var packer = new AtlasPacker(side, side);
        var slot = packer.TryAllocate(WhiteSquareSide, WhiteSquareSide)!.Value;
        var middle = new Vector2(slot.X + WhiteSquareSide / 2f, slot.Y + WhiteSquareSide / 2f);
        var atlas = new TextureAtlas(side, side) { Packer = packer, WhitePoint = middle / side };
        var whitePixels = stackalloc uint[WhiteSquareSide * WhiteSquareSide];
        new Span<uint>(whitePixels, WhiteSquareSide * WhiteSquareSide).Fill(uint.MaxValue);
        atlas.Write(slot.X, slot.Y, WhiteSquareSide, WhiteSquareSide, (nint)whitePixels);
        return atlas;
    }

    public void Write(int x, int y, int width, int height, nint pixels) =>
        Rlgl.UpdateTexture(Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, (void*)pixels);

    /// <summary>Copies areas from another atlas, within the graphics card.</summary>
    public void Copy(TextureAtlas from, ReadOnlySpan<(AtlasSlot From, AtlasSlot To)> slots)
    {
        const uint readFramebuffer = 0x8CA8, drawFramebuffer = 0x8CA9;
        const int colorBuffer = 0x4000;
        var (source, target) = (CreateFramebuffer(from), CreateFramebuffer(this));
        Rlgl.BindFramebuffer(readFramebuffer, source);
        Rlgl.BindFramebuffer(drawFramebuffer, target);
        foreach (var (oldSlot, newSlot) in slots)
            rlBlitFramebuffer(oldSlot.X, oldSlot.Y, oldSlot.X + oldSlot.Width, oldSlot.Y + oldSlot.Height,
                newSlot.X, newSlot.Y, newSlot.X + newSlot.Width, newSlot.Y + newSlot.Height, colorBuffer);
        Rlgl.UnloadFramebuffer(source);
        Rlgl.UnloadFramebuffer(target);

        static uint CreateFramebuffer(TextureAtlas atlas)
        {
            var framebuffer = Rlgl.LoadFramebuffer();
            Rlgl.FramebufferAttach(framebuffer, atlas.Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
            return framebuffer;
        }
    }

    public void Dispose()
    {
        Rlgl.UnloadTexture(Texture);
        MemoryCleanup.OnTextureFreed(Bytes);
    }

    /// <summary>Declared here, because the declaration in Raylib-cs lacks the parameters.</summary>
    [DllImport("raylib")]
    static extern void rlBlitFramebuffer(int srcX0, int srcY0, int srcX1, int srcY1, int dstX0, int dstY0, int dstX1, int dstY1, int mask);
}
