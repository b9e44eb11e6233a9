using System.Numerics;

namespace Trillium.Engine;

/// <summary>Soft shadows of any heap for one texture read a pixel: a map that tells, for each ray of light, how high the first thing lies that
/// it meets. Blurred, with the spread of these heights beside them, it tells how much of the light comes by.</summary>
sealed class ShadowMap : IDisposable
{
    /// <summary>How far a shadow moves, right and towards the player, for each unit that its solid lies higher.</summary>
    public static readonly Vector2 Slant = new(0.36f, -0.46f);
    /// <summary>The part of the space that the map covers; heights are kept as shares of the highest.</summary>
    public static readonly Vector2 Area = new(Width / Cells, Height / Cells);
    public const float Highest = 5;
    const float Cells = 10;
    const int Width = 100, Height = 160;

    readonly Vector2[] heights = new Vector2[Width * Height], blurred = new Vector2[Width * Height];
    readonly uint[] pixels = new uint[Width * Height];
    readonly TextureAtlas texture = new(Width, Height);

    public uint Texture => texture.Texture;

    /// <summary>Where the light that passes a place meets the ground.</summary>
    public static Vector3 Fall(Vector3 place) => new(place.X + Slant.X * place.Y, 0, place.Z + Slant.Y * place.Y);

    /// <param name="start">The corner at which the map begins.</param>
    public unsafe void Cast(ReadOnlySpan<SolidLook> solids, Vector2 start)
    {
        Array.Clear(heights);
        foreach (ref readonly var solid in solids) Cast(solid, start);
        Blur(heights, blurred, 1);
        Blur(blurred, heights, Width);
        for (var i = 0; i < pixels.Length; i++)
        {
            float mean = heights[i].X, spread = MathF.Sqrt(MathF.Max(0, heights[i].Y - mean * mean));
            pixels[i] = (uint)(MathF.Min(mean / Highest, 1) * 255) | (uint)(MathF.Min(spread / Highest, 1) * 255) << 8;
        }
        fixed (uint* first = pixels) texture.Write(0, 0, Width, Height, (nint)first);
    }

    public void Dispose() => texture.Dispose();

    void Cast(in SolidLook solid, Vector2 start)
    {
        var size = solid.Size / 2 * solid.Scale;
        Vector2 reach = new(size.Length()), middle = new Vector2(solid.Place.X, solid.Place.Z) + Slant * solid.Place.Y - start;
        Vector2 least = Vector2.Max((middle - reach) * Cells, Vector2.Zero), most = Vector2.Min((middle + reach) * Cells, new(Width - 1, Height - 1));
        // Seen from the solid, whose sides then lie along the axes.
        var back = Quaternion.Conjugate(solid.Turn);
        var ray = Vector3.One / Vector3.Transform(new(-Slant.X, 1, -Slant.Y), back);
        var corner = Vector3.Transform(new Vector3(start.X, 0, start.Y) - solid.Place, back);
        Vector3 right = Vector3.Transform(Vector3.UnitX, back) / Cells, away = Vector3.Transform(Vector3.UnitZ, back) / Cells;
        for (var z = (int)least.Y; z <= most.Y; z++)
            for (var x = (int)least.X; x <= most.X; x++)
            {
                var from = corner + right * (x + 0.5f) + away * (z + 0.5f);
                Vector3 one = (-size - from) * ray, other = (size - from) * ray, enters = Vector3.Min(one, other), leaves = Vector3.Max(one, other);
                var top = MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z));
                ref var height = ref heights[z * Width + x];
                if (top > height.X && top > MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z))) height = new(top, top * top);
            }
    }

    static void Blur(Vector2[] from, Vector2[] to, int step)
    {
        for (var i = 2 * step; i < from.Length - 2 * step; i++)
            to[i] = from[i] * 0.375f + (from[i - step] + from[i + step]) * 0.25f + (from[i - 2 * step] + from[i + 2 * step]) * 0.0625f;
    }
}
