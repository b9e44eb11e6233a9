using System.Numerics;
using System.Runtime.CompilerServices;

namespace Trillium.Engine;

/// <summary>A convex polygon of a picture, which can be cut along lines.</summary>
struct Polygon
{
    Corners corners;

    public Polygon(in Slice slice)
    {
        var (position, source) = slice;
        Add(position.Position, source.Position);
        Add(new(position.Right, position.Y), new(source.Right, source.Y));
        Add(new(position.Right, position.Bottom), new(source.Right, source.Bottom));
        Add(new(position.X, position.Bottom), new(source.X, source.Bottom));
    }

    public int Count { get; private set; }

    public readonly (Vector2 Position, Vector2 Source) this[int index] => corners[index];

    /// <summary>Returns the visible part when a fraction of the area is revealed. Clockwise, at most half a turn.</summary>
    public readonly Polygon GetRevealed(Rect area, Reveal reveal, float fraction) => reveal switch
    {
        Reveal.FromLeft => Cut(new(area.X + area.Width * fraction, 0), -Vector2.UnitX),
        Reveal.FromTop => Cut(new(0, area.Y + area.Height * fraction), -Vector2.UnitY),
        Reveal.FromBottom => Cut(new(0, area.Bottom - area.Height * fraction), Vector2.UnitY),
        _ => CutSector(area.Center, 0, MathF.Min(fraction, 0.5f)),
    };

    /// <summary>Returns the part between two directions, as fractions of a turn clockwise from the top. At most half a turn apart.</summary>
    public readonly Polygon CutSector(Vector2 middle, float from, float to)
    {
        return Cut(middle, Direction(from + 0.25f)).Cut(middle, Direction(to - 0.25f));

        static Vector2 Direction(float fraction)
        {
            var (sin, cos) = MathF.SinCos(fraction * MathF.Tau);
            return new(sin, -cos);
        }
    }

    /// <summary>Cuts the polygon at a point, at right angles to the direction. Returns the part that lies in the direction.</summary>
    readonly Polygon Cut(Vector2 point, Vector2 direction)
    {
        var result = new Polygon();
        for (var i = 0; i < Count; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % Count]);
            float start = Vector2.Dot(from.Position - point, direction), end = Vector2.Dot(to.Position - point, direction);
            if (start >= 0) result.Add(from.Position, from.Source);
            if (start >= 0 == end >= 0) continue;
            var fraction = start / (start - end);
            result.Add(Vector2.Lerp(from.Position, to.Position, fraction), Vector2.Lerp(from.Source, to.Source, fraction));
        }
        return result;
    }

    void Add(Vector2 position, Vector2 source) => corners[Count++] = (position, source);

    /// <summary>The four corners of a slice, and one more for each of two cuts.</summary>
    [InlineArray(6)]
    struct Corners
    {
        (Vector2 Position, Vector2 Source) first;
    }
}
