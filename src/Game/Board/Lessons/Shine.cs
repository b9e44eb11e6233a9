using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A light around the thing it stands on: look here.</summary>
public sealed class Shine : Skin
{
    /// <param name="frame">Another light, for brighter ground.</param>
    public Shine(string frame = "kit/frame-glow") : base(frame)
    {
        Size = new(56, 56);
        Alpha = 0;
    }

    /// <summary>It goes with this; stays when null.</summary>
    public Node? Until { get; init; }

    protected override void OnFrame()
    {
        if (Until is { IsAlive: false }) Destroy();
    }

    protected override void OnCreate() => this.FadeTo(1, 0.6f).With(Ease.InOutSine).Forever().ToAndFro();
}
