using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows the current combo for a moment beside the latest match.</summary>
public sealed class FloatingComboText : Label
{
    const float AppearTime = 0.25f, StayTime = 0.45f, FadeTime = 0.3f, RiseDistance = 20;

    /// <summary>Distances to keep from the match, the animal in the background and the edges of the canvas.</summary>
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

    /// <summary>Appears beside a position after a delay in seconds. Avoids the animal in the background, and the tiles beside the dock, whose right
    /// edge is at <paramref name="tilesRight"/>.</summary>
    public void ShowBeside(Vector2 position, float delay, float animalX, float tilesRight)
    {
        var halfWidth = (Layout.Size.X + Style.StrokeWidth) / 2 * MaxScale;
        var canvasWidth = Canvas.DesignSize.X;
        var (minX, maxX) = animalX > canvasWidth / 2 ? (Margin, animalX - AnimalDistance) : (animalX + AnimalDistance, canvasWidth - Margin);
        minX = Math.Clamp(tilesRight + Margin, minX, maxX - MinWidth);
        Zoom = MathF.Min(1, (maxX - minX) / 2 / halfWidth);
        halfWidth *= Zoom;
        var side = maxX - position.X > position.X - minX ? 1 : -1;
        CanvasPosition = position with { X = Math.Clamp(position.X + side * (MatchDistance + halfWidth), minX + halfWidth, maxX - halfWidth) };
        this.Appear(delay, AppearTime);
        this.MoveBy(new(0, -RiseDistance), AppearTime + StayTime + FadeTime).After(delay);
        this.FadeTo(0, FadeTime).After(delay + AppearTime + StayTime).Then(() => Destroy());
    }

    /// <summary>Fades out after a delay in seconds.</summary>
    public void FadeOut(float delay) => this.FadeTo(0, 0.1f).After(delay).Then(() => Destroy());
}
