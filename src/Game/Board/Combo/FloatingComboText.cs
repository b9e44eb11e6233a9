using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Calls out a row of matches beside the point where the last one met, between the board and the dock, so that no tile is hidden. The
/// longer the row, the larger the letters and the warmer their colour.</summary>
public sealed class ComboShout : Label
{
    const float Coming = 0.25f, Staying = 0.45f, Going = 0.3f, Rise = 20;

    /// <summary>From the middle of the match, which bursts into bloom, from the middle of the animal, and from the edges of the canvas.</summary>
    const float Beside = 110, BesideAnimal = 90, Margin = 24;

    /// <summary>It swells beyond its size as it comes.</summary>
    const float Widest = 1.12f;

    const float Narrowest = 200;

    static readonly Family[] warmth = [Look.Sky, Look.Leaf, Look.Honey, Look.Petal, Look.Berry];

    public ComboShout(int combo) : base(
        $"Combo\n<size=140%>x{combo}</size>",
        Look.Title(warmth[Math.Min(combo / 3, warmth.Length) - 1], 58 + 2 * Math.Min(combo, 10)) with { LineHeight = 0.8f })
    {
        Rotation = -4;
    }

    /// <summary>Sounds after this many seconds beside a point of the canvas, where there is more room, and is gone.</summary>
    /// <param name="animal">Where the animal looks on. Its face stays free.</param>
    /// <param name="taken">So far from the left tiles lie there. It is smaller beside them.</param>
    public void Call(Vector2 at, float after, float animal, float taken)
    {
        var half = (Layout.Size.X + Style.StrokeWidth) / 2 * Widest;
        var width = Canvas.DesignSize.X;
        var (from, to) = animal > width / 2 ? (Margin, animal - BesideAnimal) : (animal + BesideAnimal, width - Margin);
        from = Math.Clamp(taken + Margin, from, to - Narrowest);
        Zoom = MathF.Min(1, (to - from) / 2 / half);
        half *= Zoom;
        var side = to - at.X > at.X - from ? 1 : -1;
        CanvasPosition = at with { X = Math.Clamp(at.X + side * (Beside + half), from + half, to - half) };
        this.Appear(after, Coming);
        this.MoveBy(new(0, -Rise), Coming + Staying + Going).After(after);
        this.FadeTo(0, Going).After(after + Coming + Staying).Then(() => Destroy());
    }

    /// <summary>Makes way for the next one, which comes after this many seconds.</summary>
    public void FallSilent(float after) => this.FadeTo(0, 0.1f).After(after).Then(() => Destroy());
}
