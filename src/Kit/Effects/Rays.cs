using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Light that turns slowly behind something won.</summary>
public sealed class Rays : Box
{
    const float TurnTime = 40;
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
        rays.TurnBy(360, TurnTime).With(Ease.Linear).Forever().Adding();
        this.Appear(seconds: 0.4f);
    }
}
