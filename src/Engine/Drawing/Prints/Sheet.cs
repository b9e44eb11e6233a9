using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>A texture with prints: one large print alone, or many small ones.</summary>
sealed unsafe class Sheet : IDisposable
{
    public Sheet(int width, int height) : this(width, height, null) { }

    Sheet(int width, int height, void* pixels)
    {
        (Width, Height) = (width, height);
        Texture = Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    public uint Texture { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>A white point, so that plain areas need no other texture than the prints around them; only shared sheets have one.</summary>
    public Vector2? White { get; private init; }

    /// <summary>The places on a shared sheet.</summary>
    public Shelves? Shelves { get; private init; }

    public static Sheet Shared(int side)
    {
        const int whiteSide = 4, border = 1;
        // All else is clear from the start, for smooth edges also read the pixels beside them.
        var pixels = (uint*)NativeMemory.AllocZeroed((nuint)(side * side), sizeof(uint));
        for (var row = border; row < border + whiteSide; row++) new Span<uint>(pixels + row * side + border, whiteSide).Fill(uint.MaxValue);
        var shelves = new Shelves(side, side);
        shelves.Place(whiteSide + 2 * border, whiteSide + 2 * border);
        var sheet = new Sheet(side, side, pixels) { White = new((border + whiteSide / 2f) / side), Shelves = shelves };
        NativeMemory.Free(pixels);
        return sheet;
    }

    public void Write(int x, int y, int width, int height, nint pixels) =>
        Rlgl.UpdateTexture(Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, (void*)pixels);

    public void Dispose() => Rlgl.UnloadTexture(Texture);
}
