using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Light that turns behind something won and comes to rest.</summary>
public sealed class Rays : Box
{
    readonly Skin rays;

    public Rays() : base("rays")
    {
        Size = new(1500, 1500);
        Children =
        [
            rays = new("effects/rays") { Tint = "#FFF0B8" },
            new Skin("effects/glow") { Tint = "#FFE9A0", Size = new(-500, -500) },
        ];
    }

    protected override void OnCreate()
    {
        rays.TurnBy(60, 8).With(Ease.OutQuad);
        this.Appear(seconds: 0.4f);
    }
}
