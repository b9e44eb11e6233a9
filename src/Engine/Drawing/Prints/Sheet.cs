using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>A texture on which many prints lie in rows, as books stand on shelves.</summary>
sealed unsafe class Sheet : IDisposable
{
    readonly List<Shelf> shelves;

    public Sheet(int width, int height)
    {
        Width = width;
        Height = height;
        shelves = [new Shelf(0, height, width)];
        // Clear from the start, for smooth edges also read the pixels beside them.
        var clear = NativeMemory.AllocZeroed((nuint)(width * height * 4));
        Texture = Rlgl.LoadTexture(clear, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        NativeMemory.Free(clear);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    public uint Texture { get; }
    public int Width { get; }
    public int Height { get; }
    public Vector2? White { get; private set; }
    public bool IsEmpty => shelves is [{ IsEmpty: true }];

    /// <summary>Finds room for a print, on the lowest shelf that it fits well, else on a new one.</summary>
    public Spot? Place(int width, int height)
    {
        Shelf? best = null;
        foreach (var shelf in shelves)
        {
            var isFit = shelf.Height >= height && (shelf.IsEmpty || shelf.Height <= height + height / 4 + 4) && shelf.HasRoom(width);
            if (isFit && (best is null || (shelf.IsEmpty, shelf.Height).CompareTo((best.IsEmpty, best.Height)) < 0)) best = shelf;
        }
        if (best is null) return null;
        if (best.IsEmpty && best.Height > height)
        {
            shelves.Insert(shelves.IndexOf(best) + 1, new Shelf(best.Y + height, best.Height - height, Width));
            best.Height = height;
        }
        return new(best.Take(width), best.Y, width);
    }

    public void Free(Spot spot)
    {
        var index = shelves.FindIndex(shelf => shelf.Y == spot.Y);
        shelves[index].Free(spot.X, spot.Width);
        if (!shelves[index].IsEmpty) return;
        if (index + 1 < shelves.Count && shelves[index + 1].IsEmpty) Join(index);
        if (index > 0 && shelves[index - 1].IsEmpty) Join(index - 1);
    }

    /// <summary>Keeps a white corner for plain areas, so that they need no other texture than the prints around them.</summary>
    public void Whiten()
    {
        const int side = 4, border = 1;
        var spot = Place(side + 2 * border, side + 2 * border)!.Value;
        var white = stackalloc uint[side * side];
        new Span<uint>(white, side * side).Fill(uint.MaxValue);
        Write(spot.X + border, spot.Y + border, side, side, (nint)white);
        White = new((spot.X + border + side / 2f) / Width, (spot.Y + border + side / 2f) / Height);
    }

    public void Write(int x, int y, int width, int height, nint pixels) =>
        Rlgl.UpdateTexture(Texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, (void*)pixels);

    public void Dispose() => Rlgl.UnloadTexture(Texture);

    void Join(int upper)
    {
        shelves[upper].Height += shelves[upper + 1].Height;
        shelves.RemoveAt(upper + 1);
    }
}
