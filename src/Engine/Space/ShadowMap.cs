using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Soft shadows by variance shadow mapping. For each cell, stores the mean and the standard deviation of the heights at which neighbouring
/// light rays first meet a solid.</summary>
sealed unsafe class ShadowMap : IDisposable
{
    /// <summary>How far the shadow of a point falls, per unit of the point's height: to the right, and towards the player (negative).</summary>
    public static readonly Vector2 Slant = new(0.36f, -0.46f);
    /// <summary>The size of the part of the space that the map covers.</summary>
    public static readonly Vector2 Size = new(Width / CellsPerUnit, Height / CellsPerUnit);
    const float CellsPerUnit = 10;
    const int Width = 100, Height = 160;

    /// <summary>In cells.</summary>
    const int BlurRadius = 2;

    /// <summary>The height and its square for each cell: not blurred, blurred along the x axis, and blurred along both axes.</summary>
    readonly Vector2[] heights = new Vector2[Width * Height], blurredAcross = new Vector2[Width * Height], blurred = new Vector2[Width * Height];

    /// <summary>Floats, because 8 bits per channel would cause visible steps in the shadows.</summary>
    const PixelFormat Format = PixelFormat.UncompressedR32G32B32A32;
    readonly Vector4[] pixels = new Vector4[Width * Height];

    public ShadowMap()
    {
        fixed (Vector4* first = pixels) Texture = Rlgl.LoadTexture(first, Width, Height, Format, 1);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Texture, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    public uint Texture { get; }

    /// <summary>Returns the point at height 0 that the light through this position hits.</summary>
    public static Vector3 ProjectToGround(Vector3 position) => new(position.X + Slant.X * position.Y, 0, position.Z + Slant.Y * position.Y);

    /// <summary>The cells to update. The right and far limits are exclusive.</summary>
    (int Left, int Near, int Right, int Far) changed = (0, 0, Width, Height);

    /// <summary>Marks the cells that the shadow of a solid can touch. Call it for the states before and after a change.</summary>
    /// <param name="mapCorner">The x and z coordinates of the map's corner on the left, nearest to the player.</param>
    public void MarkChanged(in SolidState solid, Vector2 mapCorner)
    {
        var (left, near, right, far) = GetShadowedCells(solid, mapCorner);
        changed = (Math.Min(changed.Left, left), Math.Min(changed.Near, near), Math.Max(changed.Right, right), Math.Max(changed.Far, far));
    }

    public void MarkAllChanged() => changed = (0, 0, Width, Height);

    public void Update(ReadOnlySpan<SolidState> solids, Vector2 mapCorner)
    {
        var (left, near, right, far) = changed;
        if (left >= right || near >= far) return;
        for (var z = near; z < far; z++) heights.AsSpan(z * Width + left, right - left).Clear();
        foreach (ref readonly var solid in solids) AddHeights(solid, mapCorner);
        changed = (Width, Height, 0, 0);

        (left, right) = (Math.Max(left - BlurRadius, BlurRadius), Math.Min(right + BlurRadius, Width - BlurRadius));
        Blur1D(heights, blurredAcross, 1, left, near, right, far);
        (near, far) = (Math.Max(near - BlurRadius, BlurRadius), Math.Min(far + BlurRadius, Height - BlurRadius));
        Blur1D(blurredAcross, blurred, Width, left, near, right, far);
        for (var z = near; z < far; z++)
            for (var i = z * Width + left; i < z * Width + right; i++)
            {
                var mean = blurred[i].X;
                pixels[i] = new(mean, MathF.Sqrt(MathF.Max(0, blurred[i].Y - mean * mean)), 0, 0);
            }
        fixed (Vector4* first = pixels) Rlgl.UpdateTexture(Texture, 0, near, Width, far - near, Format, first + near * Width);
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);

    void AddHeights(in SolidState solid, Vector2 mapCorner)
    {
        var (left, near, right, far) = GetShadowedCells(solid, mapCorner);
        (left, near, right, far) = (Math.Max(left, changed.Left), Math.Max(near, changed.Near), Math.Min(right, changed.Right),
            Math.Min(far, changed.Far));
        if (left >= right || near >= far) return;
        var halfSize = solid.Size / 2 * solid.Scale;
        // Convert the rays to the coordinates of the solid, in which its sides are parallel to the axes.
        var toSolid = Quaternion.Conjugate(solid.Rotation);
        var inverseDirection = Vector3.One / Vector3.Transform(new(-Slant.X, 1, -Slant.Y), toSolid);
        var corner = Vector3.Transform(new Vector3(mapCorner.X, 0, mapCorner.Y) - solid.Position, toSolid);
        Vector3 stepX = Vector3.Transform(Vector3.UnitX, toSolid) / CellsPerUnit, stepZ = Vector3.Transform(Vector3.UnitZ, toSolid) / CellsPerUnit;
        for (var z = near; z < far; z++)
            for (var x = left; x < right; x++)
            {
                var from = corner + stepX * (x + 0.5f) + stepZ * (z + 0.5f);
                Vector3 heightsAtMin = (-halfSize - from) * inverseDirection, heightsAtMax = (halfSize - from) * inverseDirection,
                    entryHeights = Vector3.Min(heightsAtMin, heightsAtMax),
                    exitHeights = Vector3.Max(heightsAtMin, heightsAtMax);
                var top = MathF.Min(exitHeights.X, MathF.Min(exitHeights.Y, exitHeights.Z));
                ref var height = ref heights[z * Width + x];
                if (top > height.X && top > MathF.Max(entryHeights.X, MathF.Max(entryHeights.Y, entryHeights.Z))) height = new(top, top * top);
            }
    }

    /// <summary>Returns the cells that the shadow of a solid can touch.</summary>
    static (int Left, int Near, int Right, int Far) GetShadowedCells(in SolidState solid, Vector2 mapCorner)
    {
        var reach = new Vector2(solid.Size.Length() / 2 * solid.Scale);
        var middle = new Vector2(solid.Position.X, solid.Position.Z) + Slant * solid.Position.Y - mapCorner;
        Vector2 min = (middle - reach) * CellsPerUnit, max = (middle + reach) * CellsPerUnit;
        return (Math.Max(0, (int)min.X), Math.Max(0, (int)min.Y), Math.Min(Width, (int)max.X + 1), Math.Min(Height, (int)max.Y + 1));
    }

    static void Blur1D(Vector2[] from, Vector2[] to, int step, int left, int near, int right, int far)
    {
        for (var z = near; z < far; z++)
            for (var i = z * Width + left; i < z * Width + right; i++)
                to[i] = from[i] * 0.375f + (from[i - step] + from[i + step]) * 0.25f + (from[i - 2 * step] + from[i + 2 * step]) * 0.0625f;
    }
}
