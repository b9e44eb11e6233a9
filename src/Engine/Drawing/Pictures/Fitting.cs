using System.Numerics;

namespace Trillium.Engine;

/// <summary>Maps a picture to an area. If their proportions differ and the picture's file defines a <see cref="Stretch"/>, uses nine-slice
/// scaling.</summary>
readonly record struct Fitting(Axis X, Axis Y)
{
    public const int MaxSlices = 9;
    /// <summary>If the proportions differ by less than this, the picture is scaled as a whole.</summary>
    const float Tolerance = 0.015f;

    /// <summary>The scale of the parts that are not stretched. If the axes differ, the larger one.</summary>
    public float Scale => MathF.Max(X.Scale, Y.Scale);

    public static Fitting Create(Vector2 pictureSize, Stretch stretch, Vector2 areaSize)
    {
        var scaleToFill = areaSize / pictureSize;
        float spanX = stretch.Right - stretch.Left, spanY = stretch.Bottom - stretch.Top;
        if ((spanX == 0 && spanY == 0) || MathF.Abs(scaleToFill.X - scaleToFill.Y) < scaleToFill.X * Tolerance)
            return new(new(scaleToFill.X), new(scaleToFill.Y));

        // The corners keep their own size, unless one axis cannot be stretched or there is too little space.
        var scale = spanX == 0 ? scaleToFill.X : spanY == 0 ? scaleToFill.Y : 1;
        if (spanX > 0) scale = MathF.Min(scale, areaSize.X / (pictureSize.X - spanX));
        if (spanY > 0) scale = MathF.Min(scale, areaSize.Y / (pictureSize.Y - spanY));
        return new(
            spanX == 0 ? new(scaleToFill.X) : new(scale, stretch.Left, stretch.Right, (areaSize.X - (pictureSize.X - spanX) * scale) / spanX),
            spanY == 0 ? new(scaleToFill.Y) : new(scale, stretch.Top, stretch.Bottom, (areaSize.Y - (pictureSize.Y - spanY) * scale) / spanY));
    }

    /// <summary>Splits a texture where its stretched parts begin and end. Returns the number of slices.</summary>
    public int Split(CachedTexture texture, Vector2 origin, Span<Slice> slices)
    {
        Span<float> columnEdges = stackalloc float[4], rowEdges = stackalloc float[4];
        var (area, source) = (texture.Area, texture.Source);
        columnEdges = columnEdges[..X.Split(area.X, area.Right, columnEdges)];
        rowEdges = rowEdges[..Y.Split(area.Y, area.Bottom, rowEdges)];
        var sourceScale = source.Size / area.Size;
        var count = 0;
        for (var row = 1; row < rowEdges.Length; row++)
        {
            for (var column = 1; column < columnEdges.Length; column++)
            {
                Vector2 from = new(columnEdges[column - 1], rowEdges[row - 1]), to = new(columnEdges[column], rowEdges[row]);
                slices[count++] = new(
                    Rect.FromCorners(origin + new Vector2(X.Map(from.X), Y.Map(from.Y)), origin + new Vector2(X.Map(to.X), Y.Map(to.Y))),
                    Rect.FromCorners(source.Position + (from - area.Position) * sourceScale, source.Position + (to - area.Position) * sourceScale));
            }
        }
        return count;
    }
}
