using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A light around the thing it stands on that comes and goes: look here.</summary>
public sealed class Shine : Skin
{
    const float Time = 0.6f;

    /// <param name="frame">Another light, for brighter ground.</param>
    public Shine(string frame = "kit/frame-glow") : base(frame) => Size = new(56, 56);

    /// <summary>It goes with this; stays when null.</summary>
    public Node? Until { get; init; }

    /// <summary>How much of it is left in between. The more, the calmer it is.</summary>
    public float Least { get; init; }

    protected override void OnEnable()
    {
        this.KillTweens();
        Alpha = Least;
        this.FadeTo(1, Time + Least).With(Ease.InOutSine).Forever().ToAndFro();
    }

    protected override void OnFrame()
    {
        if (Until is { IsAlive: false }) Destroy();
    }
}
