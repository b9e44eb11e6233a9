using System.Numerics;

namespace Trillium.Engine;

/// <summary>A rectangle of pixels, measured from the upper left corner of the window.</summary>
readonly record struct PixelRect(int X, int Y, int Width, int Height)
{
    public int Right => X + Width;
    public int Bottom => Y + Height;
    public int PixelCount => Width * Height;

    /// <summary>Returns the pixels of this rectangle whose centres lie in the area.</summary>
    public PixelRect Intersect(Rect area)
    {
        int x = Math.Max(X, Round(area.X)), y = Math.Max(Y, Round(area.Y));
        return new(x, y, Math.Max(0, Math.Min(Right, Round(area.Right)) - x), Math.Max(0, Math.Min(Bottom, Round(area.Bottom)) - y));

        static int Round(float edge) => (int)MathF.Round(edge);
    }

    /// <summary>Returns the pixels in both rectangles. Width or height is 0 if there are none.</summary>
    public PixelRect Intersect(in PixelRect other)
    {
        int x = Math.Max(X, other.X), y = Math.Max(Y, other.Y);
        return new(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Bottom, other.Bottom) - y));
    }

    /// <summary>Returns the smallest rectangle around both.</summary>
    public PixelRect Union(in PixelRect other)
    {
        int x = Math.Min(X, other.X), y = Math.Min(Y, other.Y);
        return new(x, y, Math.Max(Right, other.Right) - x, Math.Max(Bottom, other.Bottom) - y);
    }

    public bool IntersectsWith(in PixelRect other) => X < other.Right && other.X < Right && Y < other.Bottom && other.Y < Bottom;

    /// <summary>Returns the pixels in this rectangle that a shape with these corners can touch.</summary>
    public PixelRect GetPixelsUnder(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var min = Vector2.Max(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), new(X, Y));
        var max = Vector2.Min(Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)), new(Right, Bottom));
        int x = (int)MathF.Floor(min.X), y = (int)MathF.Floor(min.Y);
        return new(x, y, (int)MathF.Ceiling(max.X) - x, (int)MathF.Ceiling(max.Y) - y);
    }

    /// <summary>Whether the rectangle between these corners lies outside of this one.</summary>
    public bool IsOutside(Vector2 min, Vector2 max) => max.X <= X || max.Y <= Y || min.X >= Right || min.Y >= Bottom;
}
