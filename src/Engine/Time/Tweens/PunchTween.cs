using System.Numerics;

namespace Trillium.Engine;

/// <summary>Swings the scale to both sides in ever smaller strokes, and ends at the original scale.</summary>
sealed class PunchTween : Tween
{
    readonly Visual visual;
    readonly Vector2 amount;
    readonly int strokes;
    Vector2 originalScale;

    public PunchTween(Visual visual, Vector2 amount, float seconds, int vibrato) : base(seconds)
    {
        this.visual = visual;
        this.amount = amount;
        strokes = Math.Max(2, (int)(vibrato * seconds));
        Target = visual;
    }

    protected override void Begin() => originalScale = visual.Scale;

    protected override void Apply(float eased, float progress)
    {
        var at = progress * strokes;
        var stroke = Math.Min((int)at, strokes - 1);
        var swing = float.Lerp(Peak(stroke), Peak(stroke + 1), Ease.OutQuad.At(at - stroke));
        visual.Scale = originalScale + amount * swing;
    }

    float Peak(int stroke) => stroke == 0 || stroke == strokes ? 0 : (stroke % 2 == 1 ? 1 : -1) * (1 - (stroke - 1f) / strokes);
}
