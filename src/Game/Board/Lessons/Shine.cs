using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A light around the thing it stands on: look here.</summary>
public sealed class Shine : Skin
{
    public Shine() : base("kit/frame-glow")
    {
        Size = new(56, 56);
        Alpha = 0;
    }

    protected override void OnCreate() => this.FadeTo(1, 0.6f).With(Ease.InOutSine).Forever().ToAndFro();
}
