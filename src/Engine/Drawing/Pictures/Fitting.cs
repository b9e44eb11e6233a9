using System.Numerics;

namespace Trillium.Engine;

/// <summary>How a picture lies in an area of some size.</summary>
readonly record struct Fitting(Axis X, Axis Y)
{
    public const int MostSlices = 9;
    /// <summary>Areas of nearly the picture's own proportions show it whole, a little larger or smaller.</summary>
    const float Tolerance = 0.015f;

    /// <summary>The scale at which its details are seen.</summary>
    public float Scale => MathF.Max(X.Scale, Y.Scale);

    public static Fitting Of(Vector2 picture, Stretch stretch, Vector2 area)
    {
        var whole = area / picture;
        float middleX = stretch.Right - stretch.Left, middleY = stretch.Bottom - stretch.Top;
        if ((middleX == 0 && middleY == 0) || MathF.Abs(whole.X - whole.Y) < whole.X * Tolerance) return new(new(whole.X), new(whole.Y));

        // The corners keep their size unless the other axis cannot stretch or there is no room for them: then they shrink together.
        var scale = middleX == 0 ? whole.X : middleY == 0 ? whole.Y : 1;
        if (middleX > 0) scale = MathF.Min(scale, area.X / (picture.X - middleX));
        if (middleY > 0) scale = MathF.Min(scale, area.Y / (picture.Y - middleY));
        return new(
            middleX == 0 ? new(whole.X) : new(scale, stretch.Left, stretch.Right, (area.X - (picture.X - middleX) * scale) / middleX),
            middleY == 0 ? new(whole.Y) : new(scale, stretch.Top, stretch.Bottom, (area.Y - (picture.Y - middleY) * scale) / middleY));
    }

    /// <summary>Cuts a texture where its stretching parts begin and end; answers how many slices there are.</summary>
    public int Cut(CachedTexture texture, Vector2 origin, Span<Slice> slices)
    {
        Span<float> columns = stackalloc float[4], rows = stackalloc float[4];
        var (area, source) = (texture.Area, texture.Source);
        columns = columns[..X.Cut(area.X, area.Right, columns)];
        rows = rows[..Y.Cut(area.Y, area.Bottom, rows)];
        var perUnit = source.Size / area.Size;
        var count = 0;
        for (var row = 1; row < rows.Length; row++)
        {
            for (var column = 1; column < columns.Length; column++)
            {
                Vector2 from = new(columns[column - 1], rows[row - 1]), to = new(columns[column], rows[row]);
                slices[count++] = new(
                    Rect.FromCorners(origin + new Vector2(X.Map(from.X), Y.Map(from.Y)), origin + new Vector2(X.Map(to.X), Y.Map(to.Y))),
                    Rect.FromCorners(source.Position + (from - area.Position) * perUnit, source.Position + (to - area.Position) * perUnit));
            }
        }
        return count;
    }
}
