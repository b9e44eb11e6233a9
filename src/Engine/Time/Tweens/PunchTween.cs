using System.Numerics;

namespace Trillium.Engine;

/// <summary>Strokes of the scale to both sides, each smaller than the last, ending on the scale it began with.</summary>
sealed class Punch : Tween
{
    readonly Visual visual;
    readonly Vector2 amount;
    readonly int strokes;
    Vector2 rest;

    public Punch(Visual visual, Vector2 amount, float seconds, int vibrato) : base(seconds)
    {
        this.visual = visual;
        this.amount = amount;
        strokes = Math.Max(2, (int)(vibrato * seconds));
        Target = visual;
    }

    protected override void Begin() => rest = visual.Scale;

    protected override void Apply(float eased, float share)
    {
        var at = share * strokes;
        var stroke = Math.Min((int)at, strokes - 1);
        var swing = float.Lerp(Peak(stroke), Peak(stroke + 1), Ease.OutQuad.At(at - stroke));
        visual.Scale = rest + amount * swing;
    }

    float Peak(int stroke) => stroke == 0 || stroke == strokes ? 0 : (stroke % 2 == 1 ? 1 : -1) * (1 - (stroke - 1f) / strokes);
}
