using System.Numerics;

namespace Trillium.Engine;

sealed class Jump : Tween
{
    readonly Visual visual;
    readonly Vector2 to;
    readonly float height;
    Vector2 from;

    public Jump(Visual visual, Vector2 to, float height, float seconds) : base(seconds)
    {
        (this.visual, this.to, this.height) = (visual, to, height);
        Target = visual;
    }

    protected override void Begin() => from = visual.Position;

    protected override void Apply(float eased, float share) => visual.Position = new(
        float.Lerp(from.X, to.X, share),
        float.Lerp(from.Y, to.Y, Ease.OutQuad.At(share)) - 4 * height * share * (1 - share));
}
