using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Soft shadows of any heap for one texture read a pixel: a map that tells, for each ray of light, how high the first thing lies that
/// it meets. Blurred, with the spread of these heights beside them, it tells how much of the light comes by.</summary>
sealed unsafe class ShadowMap : IDisposable
{
    /// <summary>How far a shadow moves, right and towards the player, for each unit that its solid lies higher.</summary>
    public static readonly Vector2 Slant = new(0.36f, -0.46f);
    /// <summary>The part of the space that the map covers.</summary>
    public static readonly Vector2 Area = new(Width / Cells, Height / Cells);
    const float Cells = 10;
    const int Width = 100, Height = 160;

    /// <summary>How many cells around it the blur of one reaches.</summary>
    const int Blur = 2;

    readonly Vector2[] heights = new Vector2[Width * Height], across = new Vector2[Width * Height], blurred = new Vector2[Width * Height];

    /// <summary>Between two cells the graphics card reckons as finely as they are kept: in bytes one would see steps.</summary>
    const PixelFormat Fine = PixelFormat.UncompressedR32G32B32A32;
    readonly Vector4[] pixels = new Vector4[Width * Height];

    public ShadowMap()
    {
        fixed (Vector4* first = pixels) Texture = Rlgl.LoadTexture(first, Width, Height, Fine, 1);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    public uint Texture { get; }

    /// <summary>Where the light that passes a place meets the ground.</summary>
    public static Vector3 Fall(Vector3 place) => new(place.X + Slant.X * place.Y, 0, place.Z + Slant.Y * place.Y);

    /// <summary>The cells that are out of date; the last of each row and column is not among them.</summary>
    (int Left, int Near, int Right, int Far) changed = (0, 0, Width, Height);

    /// <summary>Notes a solid that is no longer there, or was not there before.</summary>
    /// <param name="start">The corner at which the map begins.</param>
    public void Change(in SolidLook solid, Vector2 start)
    {
        var (left, near, right, far) = Below(solid, start);
        changed = (Math.Min(changed.Left, left), Math.Min(changed.Near, near), Math.Max(changed.Right, right), Math.Max(changed.Far, far));
    }

    public void ChangeAll() => changed = (0, 0, Width, Height);

    /// <summary>Brings the map up to date.</summary>
    public void Cast(ReadOnlySpan<SolidLook> solids, Vector2 start)
    {
        var (left, near, right, far) = changed;
        if (left >= right || near >= far) return;
        for (var z = near; z < far; z++) heights.AsSpan(z * Width + left, right - left).Clear();
        foreach (ref readonly var solid in solids) Cast(solid, start);
        changed = (Width, Height, 0, 0);

        (left, right) = (Math.Max(left - Blur, Blur), Math.Min(right + Blur, Width - Blur));
        Mix(heights, across, 1, left, near, right, far);
        (near, far) = (Math.Max(near - Blur, Blur), Math.Min(far + Blur, Height - Blur));
        Mix(across, blurred, Width, left, near, right, far);
        for (var z = near; z < far; z++)
            for (var i = z * Width + left; i < z * Width + right; i++)
            {
                var mean = blurred[i].X;
                pixels[i] = new(mean, MathF.Sqrt(MathF.Max(0, blurred[i].Y - mean * mean)), 0, 0);
            }
        fixed (Vector4* first = pixels) Rlgl.UpdateTexture(Texture, 0, near, Width, far - near, Fine, first + near * Width);
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);

    void Cast(in SolidLook solid, Vector2 start)
    {
        var (left, near, right, far) = Below(solid, start);
        (left, near, right, far) = (Math.Max(left, changed.Left), Math.Max(near, changed.Near), Math.Min(right, changed.Right),
            Math.Min(far, changed.Far));
        if (left >= right || near >= far) return;
        var size = solid.Size / 2 * solid.Scale;
        // Seen from the solid, whose sides then lie along the axes.
        var back = Quaternion.Conjugate(solid.Turn);
        var ray = Vector3.One / Vector3.Transform(new(-Slant.X, 1, -Slant.Y), back);
        var corner = Vector3.Transform(new Vector3(start.X, 0, start.Y) - solid.Place, back);
        Vector3 aside = Vector3.Transform(Vector3.UnitX, back) / Cells, away = Vector3.Transform(Vector3.UnitZ, back) / Cells;
        for (var z = near; z < far; z++)
            for (var x = left; x < right; x++)
            {
                var from = corner + aside * (x + 0.5f) + away * (z + 0.5f);
                Vector3 one = (-size - from) * ray, other = (size - from) * ray, enters = Vector3.Min(one, other), leaves = Vector3.Max(one, other);
                var top = MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z));
                ref var height = ref heights[z * Width + x];
                if (top > height.X && top > MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z))) height = new(top, top * top);
            }
    }

    /// <summary>The cells that the shadow of a solid can touch.</summary>
    static (int Left, int Near, int Right, int Far) Below(in SolidLook solid, Vector2 start)
    {
        var reach = new Vector2(solid.Size.Length() / 2 * solid.Scale);
        var middle = new Vector2(solid.Place.X, solid.Place.Z) + Slant * solid.Place.Y - start;
        Vector2 least = (middle - reach) * Cells, most = (middle + reach) * Cells;
        return (Math.Max(0, (int)least.X), Math.Max(0, (int)least.Y), Math.Min(Width, (int)most.X + 1), Math.Min(Height, (int)most.Y + 1));
    }

    static void Mix(Vector2[] from, Vector2[] to, int step, int left, int near, int right, int far)
    {
        for (var z = near; z < far; z++)
            for (var i = z * Width + left; i < z * Width + right; i++)
                to[i] = from[i] * 0.375f + (from[i - step] + from[i + step]) * 0.25f + (from[i - 2 * step] + from[i + 2 * step]) * 0.0625f;
    }
}
