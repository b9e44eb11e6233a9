using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Rays of light behind a prize. Their colour matches the visible background scene.</summary>
public sealed class Rays : Box
{
    const int Count = 12;
    /// <summary>Half the width of a ray at its outer end, relative to the width of the whole effect.</summary>
    const float HalfWidth = 0.066f;

    static readonly Color warmLight = "#FFF3B0";

    readonly Box rays;

    public Rays() : base("rays")
    {
        Size = new(2000, 2000);
        Children =
        [
            rays = new() { Anchor = Anchor.Fill, Children = [.. Enumerable.Range(0, Count).Select(CreateRay)] },
            new Skin("effects/glow") { Tint = "#FFE9A0", Size = new(-1000, -1000), Blend = Blend.Screen },
        ];
    }

    protected override void OnCreate()
    {
        var color = Color.Lerp(Places.I.Visible.PopUpTone.Light, warmLight, 0.12f);
        foreach (var ray in rays.Children) ((Visual)ray).Tint = color;
        rays.TurnBy(60, 8).With(Ease.OutQuad);
        this.Appear(seconds: 0.4f);
    }

    static Skin CreateRay(int i) => new("effects/ray")
    {
        Anchor = new(new(0.5f - HalfWidth, 0), new(0.5f + HalfWidth, 0.5f)), Pivot = new(0.5f, 1), Rotation = i * 360f / Count, Blend = Blend.Screen,
    };
}
