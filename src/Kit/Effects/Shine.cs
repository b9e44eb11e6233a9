using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A pulsing light around its parent that draws attention to it.</summary>
public sealed class Shine : Skin
{
    const float Time = 0.6f;

    /// <param name="frame">Name of the frame's picture, if the default is not visible on a bright background.</param>
    public Shine(string frame = "kit/frame-glow") : base(frame) => Size = new(56, 56);

    /// <summary>Removed together with this node; null to keep it.</summary>
    public Node? DestroyedWith { get; init; }

    /// <summary>Lowest opacity of the pulse. A higher value makes it calmer.</summary>
    public float MinAlpha { get; init; }

    protected override void OnEnable()
    {
        this.KillTweens();
        Alpha = MinAlpha;
        this.FadeTo(1, Time + MinAlpha).With(Ease.InOutSine).Forever().PingPong();
    }

    protected override void OnFrame()
    {
        if (DestroyedWith is { IsAlive: false }) Destroy();
    }
}
