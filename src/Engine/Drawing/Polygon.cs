using System.Numerics;
using System.Runtime.CompilerServices;

namespace Trillium.Engine;

/// <summary>A convex part of a picture, which can be cut along lines.</summary>
struct Polygon
{
    Corners corners;

    public Polygon(in Slice slice)
    {
        var (area, source) = slice;
        Add(area.Position, source.Position);
        Add(new(area.Right, area.Y), new(source.Right, source.Y));
        Add(new(area.Right, area.Bottom), new(source.Right, source.Bottom));
        Add(new(area.X, area.Bottom), new(source.X, source.Bottom));
    }

    public int Count { get; private set; }

    public readonly (Vector2 Position, Vector2 Source) this[int index] => corners[index];

    /// <summary>Returns the visible part when a fraction of the area is revealed. For <see cref="Reveal.Clockwise"/>, no more than half a
    /// turn.</summary>
    public readonly Polygon GetRevealed(Rect area, Reveal reveal, float fraction) => reveal switch
    {
        Reveal.FromLeft => Cut(new(area.X + area.Width * fraction, 0), -Vector2.UnitX),
        Reveal.FromTop => Cut(new(0, area.Y + area.Height * fraction), -Vector2.UnitY),
        Reveal.FromBottom => Cut(new(0, area.Bottom - area.Height * fraction), Vector2.UnitY),
        _ => CutSector(area.Center, 0, MathF.Min(fraction, 0.5f)),
    };

    /// <summary>Returns the part between two directions: fractions of a turn clockwise from the top, at most half a turn apart.</summary>
    public readonly Polygon CutSector(Vector2 middle, float from, float to)
    {
        return Cut(middle, GetDirection(from + 0.25f)).Cut(middle, GetDirection(to - 0.25f));

        static Vector2 GetDirection(float fraction)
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
            float fromDistance = Vector2.Dot(from.Position - point, direction), toDistance = Vector2.Dot(to.Position - point, direction);
            if (fromDistance >= 0) result.Add(from.Position, from.Source);
            if (fromDistance >= 0 == toDistance >= 0) continue;
            var fraction = fromDistance / (fromDistance - toDistance);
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
