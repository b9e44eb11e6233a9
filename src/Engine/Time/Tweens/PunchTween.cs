using System.Numerics;

namespace Trillium.Engine;

/// <summary>Swings a visual's scale around the original one in ever smaller strokes.</summary>
sealed class PunchTween : Tween
{
    readonly Visual visual;
    readonly Vector2 scaleChange;
    readonly int strokeCount;
    Vector2 originalScale;

    public PunchTween(Visual visual, Vector2 scaleChange, float seconds, int strokesPerSecond) : base(seconds)
    {
        this.visual = visual;
        this.scaleChange = scaleChange;
        strokeCount = Math.Max(2, (int)(strokesPerSecond * seconds));
        Target = visual;
    }

    protected override void Begin() => originalScale = visual.Scale;

    protected override void Apply(float eased, float progress)
    {
        var position = progress * strokeCount;
        var stroke = Math.Min((int)position, strokeCount - 1);
        var swing = float.Lerp(GetPeak(stroke), GetPeak(stroke + 1), Ease.OutQuad.At(position - stroke));
        visual.Scale = originalScale + scaleChange * swing;
    }

    float GetPeak(int stroke) => stroke == 0 || stroke == strokeCount ? 0 : (stroke % 2 == 1 ? 1 : -1) * (1 - (stroke - 1f) / strokeCount);
}
