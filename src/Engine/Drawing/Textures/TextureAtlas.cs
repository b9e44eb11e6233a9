using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Memory of the graphics card that holds one large picture alone, or many small ones side by side.</summary>
sealed unsafe class TextureAtlas : IDisposable
{
    public const int BytesAPixel = 4;
    const int WhiteSide = 4;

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
    public long Bytes => (long)Width * Height * BytesAPixel;

    /// <summary>A white point, so that plain areas need no other atlas than the pictures around them; only shared atlases have one.</summary>
    public Vector2? White { get; private init; }

    /// <summary>The places on a shared atlas.</summary>
    public AtlasPacker? Packer { get; private init; }

    /// <summary>Whether a picture finds room on an empty shared atlas of this size, below the white point.</summary>
    public static bool HasRoom(int side, Raster raster) => raster.Width <= side && raster.Height <= side - WhiteSide;

    public static TextureAtlas Shared(int side)
    {
        var packer = new AtlasPacker(side, side);
        var slot = packer.Place(WhiteSide, WhiteSide)!.Value;
        var middle = new Vector2(slot.X + WhiteSide / 2f, slot.Y + WhiteSide / 2f);
        var atlas = new TextureAtlas(side, side) { Packer = packer, White = middle / side };
        var white = stackalloc uint[WhiteSide * WhiteSide];
        new Span<uint>(white, WhiteSide * WhiteSide).Fill(uint.MaxValue);
        atlas.Write(slot.X, slot.Y, WhiteSide, WhiteSide, (nint)white);
        return atlas;
    }

    public void Write(int x, int y, int width, int height, nint pixels) =>
        Rlgl.UpdateTexture(Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, (void*)pixels);

    /// <summary>Copies pixels from another atlas, on the graphics card.</summary>
    public void Copy(TextureAtlas from, ReadOnlySpan<(AtlasSlot From, AtlasSlot To)> slots)
    {
        const uint reading = 0x8CA8, writing = 0x8CA9;
        const int colours = 0x4000;
        var (source, target) = (Frame(from), Frame(this));
        Rlgl.BindFramebuffer(reading, source);
        Rlgl.BindFramebuffer(writing, target);
        foreach (var (old, slot) in slots)
            rlBlitFramebuffer(old.X, old.Y, old.X + old.Width, old.Y + old.Height, slot.X, slot.Y, slot.X + slot.Width,
                slot.Y + slot.Height, colours);
        Rlgl.UnloadFramebuffer(source);
        Rlgl.UnloadFramebuffer(target);

        static uint Frame(TextureAtlas atlas)
        {
            var frame = Rlgl.LoadFramebuffer();
            Rlgl.FramebufferAttach(frame, atlas.Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
            return frame;
        }
    }

    public void Dispose()
    {
        Rlgl.UnloadTexture(Texture);
        Housekeeping.OnDropped(Bytes);
    }

    /// <summary>Raylib-cs has it without what it needs to know: two opposite corners of each place.</summary>
    [DllImport("raylib")]
    static extern void rlBlitFramebuffer(int fromX, int fromY, int fromRight, int fromBottom, int toX, int toY, int toRight, int toBottom, int what);
}
