using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows a combo for a moment beside the last match, between board and dock, where it hides no tile. Longer combos have larger letters and
/// warmer colours.</summary>
public sealed class FloatingComboText : Label
{
    const float AppearTime = 0.25f, StayTime = 0.45f, FadeTime = 0.3f, Rise = 20;

    /// <summary>Minimum distance from the centre of the match, from the centre of the animal, and from the edges of the canvas.</summary>
    const float MatchDistance = 110, AnimalDistance = 90, Margin = 24;

    /// <summary>The text grows beyond its final size while it appears.</summary>
    const float MaxScale = 1.12f;

    const float MinWidth = 200;

    static readonly ColorFamily[] colors = [Look.Sky, Look.Leaf, Look.Honey, Look.Petal, Look.Berry];

    public FloatingComboText(int combo) : base(
        $"Combo\n<size=140%>x{combo}</size>",
        Look.Title(colors[Math.Min(combo / 3, colors.Length) - 1], 58 + 2 * Math.Min(combo, 10)) with { LineHeight = 0.8f })
    {
        Rotation = -4;
    }

    /// <summary>Appears after this many seconds beside a point on the canvas, and destroys itself. Hides neither the animal nor the tiles beside the
    /// dock, whose right edge is at <paramref name="tilesRight"/>.</summary>
    public void ShowBeside(Vector2 at, float after, float animalX, float tilesRight)
    {
        var halfWidth = (Layout.Size.X + Style.StrokeWidth) / 2 * MaxScale;
        var width = Canvas.DesignSize.X;
        var (from, to) = animalX > width / 2 ? (Margin, animalX - AnimalDistance) : (animalX + AnimalDistance, width - Margin);
        from = Math.Clamp(tilesRight + Margin, from, to - MinWidth);
        Zoom = MathF.Min(1, (to - from) / 2 / halfWidth);
        halfWidth *= Zoom;
        var side = to - at.X > at.X - from ? 1 : -1;
        CanvasPosition = at with { X = Math.Clamp(at.X + side * (MatchDistance + halfWidth), from + halfWidth, to - halfWidth) };
        this.Appear(after, AppearTime);
        this.MoveBy(new(0, -Rise), AppearTime + StayTime + FadeTime).After(after);
        this.FadeTo(0, FadeTime).After(after + AppearTime + StayTime).Then(() => Destroy());
    }

    /// <summary>Fades out after this many seconds, when the next text appears.</summary>
    public void FadeOut(float after) => this.FadeTo(0, 0.1f).After(after).Then(() => Destroy());
}
