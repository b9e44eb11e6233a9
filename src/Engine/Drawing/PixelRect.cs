using System.Numerics;

namespace Trillium.Engine;

/// <summary>The pixels that may be drawn on, counted from the window's upper left corner.</summary>
readonly record struct Clip(int X, int Y, int Width, int Height)
{
    public int Right => X + Width;
    public int Bottom => Y + Height;
    /// <summary>How many pixels these are.</summary>
    public int Size => Width * Height;

    /// <summary>Keeps the pixels whose middles lie inside the area.</summary>
    public Clip Cut(Rect area)
    {
        int x = Math.Max(X, Round(area.X)), y = Math.Max(Y, Round(area.Y));
        return new(x, y, Math.Max(0, Math.Min(Right, Round(area.Right)) - x), Math.Max(0, Math.Min(Bottom, Round(area.Bottom)) - y));

        static int Round(float edge) => (int)MathF.Round(edge);
    }

    /// <summary>The pixels that both share; without width or height where they do not meet.</summary>
    public Clip Cut(in Clip other)
    {
        int x = Math.Max(X, other.X), y = Math.Max(Y, other.Y);
        return new(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Bottom, other.Bottom) - y));
    }

    /// <summary>The smallest area around both.</summary>
    public Clip Join(in Clip other)
    {
        int x = Math.Min(X, other.X), y = Math.Min(Y, other.Y);
        return new(x, y, Math.Max(Right, other.Right) - x, Math.Max(Bottom, other.Bottom) - y);
    }

    public bool Meets(in Clip other) => X < other.Right && other.X < Right && Y < other.Bottom && other.Y < Bottom;

    /// <summary>Those pixels that a shape with these corners can touch.</summary>
    public Clip Under(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var min = Vector2.Max(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), new(X, Y));
        var max = Vector2.Min(Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)), new(Right, Bottom));
        int x = (int)MathF.Floor(min.X), y = (int)MathF.Floor(min.Y);
        return new(x, y, (int)MathF.Ceiling(max.X) - x, (int)MathF.Ceiling(max.Y) - y);
    }

    /// <summary>Whether nothing between these corners can be seen.</summary>
    public bool Misses(Vector2 min, Vector2 max) => max.X <= X || max.Y <= Y || min.X >= Right || min.Y >= Bottom;
}
