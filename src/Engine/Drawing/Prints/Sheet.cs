using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>A texture with prints: one large print alone, or many small ones.</summary>
sealed unsafe class Sheet : IDisposable
{
    public Sheet(int width, int height) : this(Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1), width, height)
    {
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    Sheet(uint texture, int width, int height) => (Texture, Width, Height) = (texture, width, height);

    public uint Texture { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>A white point, so that plain areas need no other texture than the prints around them; only shared sheets have one.</summary>
    public Vector2? White { get; private init; }

    /// <summary>The places on a shared sheet.</summary>
    public Shelves? Shelves { get; private init; }

    /// <summary>The single white pixel that raylib has, for plain areas before there is any print.</summary>
    public static Sheet Dot() => new(Rlgl.GetTextureIdDefault(), 1, 1) { White = new(0.5f) };

    public static Sheet Shared(int side)
    {
        const int whiteSide = 4;
        var shelves = new Shelves(side, side);
        var spot = shelves.Place(whiteSide, whiteSide)!.Value;
        var sheet = new Sheet(side, side) { Shelves = shelves, White = new Vector2(spot.X + whiteSide / 2f, spot.Y + whiteSide / 2f) / side };
        var white = stackalloc uint[whiteSide * whiteSide];
        new Span<uint>(white, whiteSide * whiteSide).Fill(uint.MaxValue);
        sheet.Write(spot.X, spot.Y, whiteSide, whiteSide, (nint)white);
        return sheet;
    }

    public void Write(int x, int y, int width, int height, nint pixels) =>
        Rlgl.UpdateTexture(Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, (void*)pixels);

    public void Dispose() => Rlgl.UnloadTexture(Texture);
}
