using System.Numerics;
using System.Runtime.CompilerServices;

namespace Trillium.Engine;

/// <summary>A convex piece of a picture from which lines cut parts away.</summary>
struct Polygon
{
    Corners corners;

    public Polygon(in Slice slice)
    {
        var (place, source) = slice;
        Add(place.Position, source.Position);
        Add(new(place.Right, place.Y), new(source.Right, source.Y));
        Add(new(place.Right, place.Bottom), new(source.Right, source.Bottom));
        Add(new(place.X, place.Bottom), new(source.X, source.Bottom));
    }

    public int Count { get; private set; }

    public readonly (Vector2 Place, Vector2 Source) this[int index] => corners[index];

    /// <summary>What shows of it when a share of the area is revealed; clockwise up to half a turn.</summary>
    public readonly Polygon Shown(Rect area, Reveal reveal, float share) => reveal switch
    {
        Reveal.FromLeft => Cut(new(area.X + area.Width * share, 0), -Vector2.UnitX),
        Reveal.FromTop => Cut(new(0, area.Y + area.Height * share), -Vector2.UnitY),
        Reveal.FromBottom => Cut(new(0, area.Bottom - area.Height * share), Vector2.UnitY),
        _ => Sector(area.Center, 0, MathF.Min(share, 0.5f)),
    };

    /// <summary>What lies between two directions, in shares of a turn from twelve o'clock, at most half a turn apart.</summary>
    public readonly Polygon Sector(Vector2 middle, float from, float to)
    {
        return Cut(middle, Direction(from + 0.25f)).Cut(middle, Direction(to - 0.25f));

        static Vector2 Direction(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            return new(sin, -cos);
        }
    }

    /// <summary>Keeps what lies on the side of the point to which the direction leads.</summary>
    readonly Polygon Cut(Vector2 point, Vector2 direction)
    {
        var kept = new Polygon();
        for (var i = 0; i < Count; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % Count]);
            float start = Vector2.Dot(from.Place - point, direction), end = Vector2.Dot(to.Place - point, direction);
            if (start >= 0) kept.Add(from.Place, from.Source);
            if (start >= 0 == end >= 0) continue;
            var share = start / (start - end);
            kept.Add(Vector2.Lerp(from.Place, to.Place, share), Vector2.Lerp(from.Source, to.Source, share));
        }
        return kept;
    }

    void Add(Vector2 place, Vector2 source) => corners[Count++] = (place, source);

    /// <summary>The four corners of a slice and one more for each of two cuts.</summary>
    [InlineArray(6)]
    struct Corners
    {
        (Vector2 Place, Vector2 Source) first;
    }
}
