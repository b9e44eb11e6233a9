using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Calls out a row of matches beside the point where the last one met. The longer the row, the larger the letters and the warmer their colour.</summary>
public sealed class ComboShout : Label
{
    const float Coming = 0.25f, Staying = 0.45f, Going = 0.3f, Rise = 70;

    /// <summary>From the middle of the match, which bursts into bloom, and from the edges of the canvas.</summary>
    const float Beside = 110, Margin = 24;

    /// <summary>It swells beyond its size as it comes.</summary>
    const float Widest = 1.12f;

    static readonly Family[] warmth = [Look.Sky, Look.Leaf, Look.Honey, Look.Petal, Look.Berry];

    public ComboShout(int combo) : base(
        $"Combo <size=150%>x{combo}</size>", Look.Title(warmth[Math.Min(combo / 3, warmth.Length) - 1], 64 + 4 * Math.Min(combo, 12)))
    {
        Rotation = -4;
    }

    /// <summary>Sounds after so many seconds beside a point of the canvas, where there is more room, and is gone.</summary>
    public void Call(Vector2 at, float after)
    {
        var (side, half) = (at.X > Canvas.DesignSize.X / 2 ? -1 : 1, (Layout.Size.X + Style.StrokeWidth) / 2 * Widest);
        CanvasPosition = at with { X = Math.Clamp(at.X + side * (Beside + half), Margin + half, Canvas.DesignSize.X - Margin - half) };
        this.Appear(after, Coming);
        this.MoveBy(new(0, -Rise), Coming + Staying + Going).After(after);
        this.FadeTo(0, Going).After(after + Coming + Staying).Then(() => Destroy());
    }

    /// <summary>Makes way for the next one, which comes after so many seconds.</summary>
    public void FallSilent(float after) => this.FadeTo(0, 0.1f).After(after).Then(() => Destroy());
}
