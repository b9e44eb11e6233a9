using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A pulsing light around its parent that draws attention to it.</summary>
public sealed class Shine : Skin
{
    const float FadeTime = 0.6f;

    /// <param name="picture">Name of the light's picture. The default is hard to see on a bright background.</param>
    public Shine(string picture = "kit/frame-glow") : base(picture) => Size = new(56, 56);

    /// <summary>When this node is destroyed, the light disappears, too. Null to keep the light.</summary>
    public Node? DestroyedWith { get; init; }

    /// <summary>Lowest opacity of the pulse. A higher value makes it calmer.</summary>
    public float MinAlpha { get; init; }

    protected override void OnEnable()
    {
        this.KillTweens();
        Alpha = MinAlpha;
        this.FadeTo(1, FadeTime + MinAlpha).With(Ease.InOutSine).Forever().PingPong();
    }

    protected override void OnFrame()
    {
        if (DestroyedWith is { IsAlive: false }) Destroy();
    }
}
