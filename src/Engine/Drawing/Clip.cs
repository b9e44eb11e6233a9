using System.Numerics;

namespace Trillium.Engine;

/// <summary>The pixels that may be drawn on, counted from the window's upper left corner.</summary>
readonly record struct Clip(int X, int Y, int Width, int Height)
{
    public int Right => X + Width;
    public int Bottom => Y + Height;

    /// <summary>Keeps the pixels whose middles lie inside the area.</summary>
    public Clip Cut(Rect area)
    {
        int x = Math.Max(X, Round(area.X)), y = Math.Max(Y, Round(area.Y));
        return new(x, y, Math.Max(0, Math.Min(Right, Round(area.Right)) - x), Math.Max(0, Math.Min(Bottom, Round(area.Bottom)) - y));

        static int Round(float edge) => (int)MathF.Round(edge);
    }

    /// <summary>Whether nothing between these corners can be seen.</summary>
    public bool Misses(Vector2 min, Vector2 max) => max.X <= X || max.Y <= Y || min.X >= Right || min.Y >= Bottom;
}
