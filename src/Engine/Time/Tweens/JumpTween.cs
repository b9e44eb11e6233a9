using System.Numerics;

namespace Trillium.Engine;

/// <summary>Moves a visual in an arc to a position in its parent.</summary>
sealed class JumpTween : Tween
{
    readonly Visual visual;
    readonly Vector2 to;
    readonly float height;
    Vector2 from;

    public JumpTween(Visual visual, Vector2 to, float height, float seconds) : base(seconds)
    {
        (this.visual, this.to, this.height) = (visual, to, height);
        Target = visual;
    }

    protected override void Begin() => from = visual.Position;

    protected override void Apply(float eased, float progress) => visual.Position = new(
        float.Lerp(from.X, to.X, progress),
        float.Lerp(from.Y, to.Y, Ease.OutQuad.At(progress)) - 4 * height * progress * (1 - progress));
}
