namespace Trillium.Engine;

/// <summary>An easing curve from 0 to 1. It can overshoot. The default is <see cref="OutQuad"/>.</summary>
public readonly struct Ease(Func<float, float> curve)
{
    readonly Func<float, float>? curve = curve;

    public float At(float progress) => curve is null ? progress * (2 - progress) : curve(progress);

    public static readonly Ease Linear = new(t => t);
    public static readonly Ease InQuad = new(t => t * t);
    public static readonly Ease OutQuad = new(t => t * (2 - t));
    public static readonly Ease InOutQuad = InOut(InQuad);
    public static readonly Ease InCubic = new(t => t * t * t);
    public static readonly Ease OutCubic = Out(InCubic);
    public static readonly Ease InOutCubic = InOut(InCubic);
    public static readonly Ease InQuart = new(t => t * t * t * t);
    public static readonly Ease OutQuart = Out(InQuart);
    public static readonly Ease InSine = new(t => 1 - MathF.Cos(t * MathF.PI / 2));
    public static readonly Ease OutSine = new(t => MathF.Sin(t * MathF.PI / 2));
    public static readonly Ease InOutSine = new(t => 0.5f - MathF.Cos(t * MathF.PI) / 2);
    public static readonly Ease InBack = InBackBy(1.70158f);
    public static readonly Ease OutBack = OutBackBy(1.70158f);

    /// <summary>Moves back before it moves forward. An overshoot of 1.70158 moves back by 10 % of the distance.</summary>
    public static Ease InBackBy(float overshoot) => new(t => t * t * ((overshoot + 1) * t - overshoot));

    /// <summary>Moves past the end and returns.</summary>
    public static Ease OutBackBy(float overshoot) => Out(InBackBy(overshoot));

    static Ease Out(Ease ease) => new(t => 1 - ease.At(1 - t));

    static Ease InOut(Ease ease) => new(t => t < 0.5f ? ease.At(t * 2) / 2 : 1 - ease.At(2 - t * 2) / 2);
}
