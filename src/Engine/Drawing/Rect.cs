using System.Numerics;

namespace Trillium.Engine;

/// <summary>An axis-aligned rectangle. Y points down.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;
    public Vector2 Position => new(X, Y);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public Rect(Vector2 position, Vector2 size) : this(position.X, position.Y, size.X, size.Y) { }

    public static Rect FromCorners(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public bool IntersectsWith(Rect other) => X < other.Right && other.X < Right && Y < other.Bottom && other.Y < Bottom;

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Bottom;

    public Rect Inflate(float margin) => new(X - margin, Y - margin, Width + 2 * margin, Height + 2 * margin);

    /// <summary>Whether it covers an area of this size that begins at the origin. Tolerates one unit for rounding.</summary>
    internal bool Covers(Vector2 size) => X < 1 && Y < 1 && Right > size.X - 1 && Bottom > size.Y - 1;

    /// <summary>Returns the common part of both. Width or height is 0 if there is none.</summary>
    public Rect Intersect(Rect other)
    {
        float x = MathF.Max(X, other.X), y = MathF.Max(Y, other.Y);
        return new(x, y, MathF.Max(0, MathF.Min(Right, other.Right) - x), MathF.Max(0, MathF.Min(Bottom, other.Bottom) - y));
    }

    /// <summary>Returns the smallest rectangle around both.</summary>
    public Rect Union(Rect other) =>
        FromCorners(Vector2.Min(Position, other.Position), Vector2.Max(new(Right, Bottom), new(other.Right, other.Bottom)));

    /// <summary>Returns the smallest axis-aligned rectangle around the transformed one.</summary>
    public Rect TransformBounds(in Matrix3x2 transform)
    {
        Vector2 a = Vector2.Transform(new(X, Y), transform), b = Vector2.Transform(new(Right, Y), transform);
        Vector2 c = Vector2.Transform(new(X, Bottom), transform), d = Vector2.Transform(new(Right, Bottom), transform);
        return FromCorners(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }
}
