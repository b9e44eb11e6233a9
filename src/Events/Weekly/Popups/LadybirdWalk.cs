using System.Numerics;
using Trillium.Engine;

namespace Trillium.Events;

/// <summary>The week's animal, such as a ladybird, on the twig that leads to the current checkpoint.</summary>
sealed class LadybirdWalk : Box
{
    const float SecondsPerStep = 0.25f, MaxWalkTime = 1.6f;
    const int MaxSections = 10;

    /// <summary>Fractions of the curve between which the animal walks, so that it does not cover the numbers at both ends.</summary>
    const float CurveStart = 0.14f, CurveEnd = 0.8f;

    /// <summary>Curve of the twig from bottom to top, as two cubic Bézier curves.</summary>
    static readonly Vector2[] curve = [new(68, 292), new(54, 222), new(86, 196), new(110, 146), new(134, 96), new(158, 70), new(148, 0)];

    readonly Gauge walked;
    readonly Box beads;
    readonly Image animal;
    RoadPosition position;

    /// <param name="animalPicture">Picture of the animal that walks, usually a ladybird.</param>
    public LadybirdWalk(string animalPicture)
    {
        Size = new(216, 292);
        Children =
        [
            new Image("weekly/way") { Anchor = Anchor.Fill, Size = default },
            walked = new("weekly/way-done", Reveal.FromBottom) { Anchor = Anchor.Fill, Size = default },
            beads = new() { Anchor = Anchor.Fill },
            animal = new(animalPicture) { Anchor = Anchor.TopLeft, Pivot = new(132 / 270f, 218 / 230f) },
        ];
    }

    public void Show(RoadPosition position)
    {
        this.position = position;
        beads.DestroyChildren();
        var sectionCount = Math.Min(position.Target, MaxSections);
        for (var i = 1; i < sectionCount; i++)
            beads.Add(new Image(i <= position.Fraction * sectionCount ? "weekly/found" : "weekly/point-to-come")
            {
                Anchor = Anchor.TopLeft, Position = GetPoint((float)i / sectionCount), Size = new(24, 24),
            });
        MoveTo(position.Fraction);
    }

    /// <summary>Animates the animal's walk from the previous checkpoint to the current progress.</summary>
    public void Walk()
    {
        MoveTo(0);
        Scope.Change(0, position.Fraction, Math.Min(MaxWalkTime, SecondsPerStep * position.Current), MoveTo).After(0.4f);
    }

    void MoveTo(float fraction)
    {
        var (point, direction) = (GetPoint(fraction), GetPoint(fraction + 0.05f) - GetPoint(fraction - 0.05f));
        animal.Position = point;
        // Rock the animal a little with each step.
        animal.Rotation = MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI + 3 * MathF.Sin(fraction * position.Target * MathF.Tau);
        walked.Progress = 1 - point.Y / Height;
    }

    static Vector2 GetPoint(float fraction)
    {
        var t = 2 * float.Lerp(CurveStart, CurveEnd, fraction);
        var arc = t < 1 ? curve.AsSpan(0, 4) : curve.AsSpan(3, 4);
        if (t >= 1) t--;
        var rest = 1 - t;
        return rest * rest * rest * arc[0] + 3 * rest * rest * t * arc[1] + 3 * rest * t * t * arc[2] + t * t * t * arc[3];
    }
}
