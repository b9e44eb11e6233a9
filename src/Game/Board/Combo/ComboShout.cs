using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Calls out a row of matches where the last one met. The longer the row, the larger the letters and the warmer their colour.</summary>
public sealed class ComboShout : Label
{
    const float Coming = 0.25f, Staying = 0.45f, Going = 0.3f, Rise = 70;
    const float Margin = 290;

    static readonly Family[] warmth = [Look.Sky, Look.Leaf, Look.Honey, Look.Petal, Look.Berry];

    public ComboShout(int combo) : base(
        $"Combo <size=150%>x{combo}</size>", Look.Title(warmth[Math.Min(combo / 3, warmth.Length) - 1], 64 + 4 * Math.Min(combo, 12)))
    {
        Rotation = -4;
    }

    /// <summary>Sounds over a point of the canvas, as far as the edges leave room, and is gone.</summary>
    public void Call(Vector2 at)
    {
        CanvasPosition = at with { X = Math.Clamp(at.X, Margin, Canvas.Sheet.X - Margin) };
        this.Appear(seconds: Coming);
        this.MoveBy(new(0, -Rise), Coming + Staying + Going);
        this.FadeTo(0, Going).After(Coming + Staying).Then(() => Destroy());
    }
}
