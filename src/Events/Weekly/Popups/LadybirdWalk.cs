using System.Numerics;
using Trillium.Engine;

namespace Trillium.Events;

/// <summary>The ladybird on the twig that leads up to the check point being filled. Red beads lie where she has been, white ones where she
/// still has to go.</summary>
sealed class LadybirdWalk : Box
{
    const float SecondsAStep = 0.25f, LongestWalk = 1.6f;
    const int MostBeads = 10;

    /// <summary>She keeps clear of the numbers at both ends.</summary>
    const float First = 0.14f, Last = 0.8f;

    /// <summary>The curve that the twig is drawn along, from below: two arcs.</summary>
    static readonly Vector2[] way = [new(68, 292), new(54, 222), new(86, 196), new(110, 146), new(134, 96), new(158, 70), new(148, 0)];

    readonly Gauge walked;
    readonly Box beads;
    readonly Image ladybird;
    RoadPosition position;

    /// <param name="walker">Who walks: usually a ladybird.</param>
    public LadybirdWalk(string walker)
    {
        Size = new(216, 292);
        Children =
        [
            new Image("weekly/way") { Anchor = Anchor.Fill, Size = default },
            walked = new("weekly/way-done", Reveal.FromBottom) { Anchor = Anchor.Fill, Size = default },
            beads = new() { Anchor = Anchor.Fill },
            ladybird = new(walker) { Anchor = Anchor.TopLeft, Pivot = new(132 / 270f, 218 / 230f) },
        ];
    }

    public void Show(RoadPosition position)
    {
        this.position = position;
        beads.DestroyChildren();
        var count = Math.Min(position.Target, MostBeads);
        for (var i = 1; i < count; i++)
            beads.Add(new Image(i <= position.Share * count ? "weekly/found" : "weekly/point-to-come")
            {
                Anchor = Anchor.TopLeft, Position = PointAt((float)i / count), Size = new(24, 24),
            });
        Stand(position.Share);
    }

    /// <summary>She comes from the last check point to where she stands.</summary>
    public void Walk()
    {
        Stand(0);
        Scope.Change(0, position.Share, Math.Min(LongestWalk, SecondsAStep * position.Current), Stand).After(0.4f);
    }

    void Stand(float share)
    {
        var (at, ahead) = (PointAt(share), PointAt(share + 0.05f) - PointAt(share - 0.05f));
        ladybird.Position = at;
        // Her steps rock her a little.
        ladybird.Rotation = MathF.Atan2(ahead.Y, ahead.X) * 180 / MathF.PI + 3 * MathF.Sin(share * position.Target * MathF.Tau);
        walked.Share = 1 - at.Y / Height;
    }

    static Vector2 PointAt(float share)
    {
        var t = 2 * float.Lerp(First, Last, share);
        var arc = t < 1 ? way.AsSpan(0, 4) : way.AsSpan(3, 4);
        if (t >= 1) t--;
        var rest = 1 - t;
        return rest * rest * rest * arc[0] + 3 * rest * rest * t * arc[1] + 3 * rest * t * t * arc[2] + t * t * t * arc[3];
    }
}
