using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lies behind a popup and keeps fingers from all else: the place that is seen, out of focus and in a deep tone, so that nothing pulses
/// there and no word shines through.</summary>
public class Veil : Control
{
    /// <summary>It reaches this far beyond the canvas, for its edges are out of focus, too.</summary>
    static readonly Vector2 beyond = new(60, 107);

    readonly Image ground;

    public Veil() : base("veil")
    {
        Anchor = Anchor.Fill;
        Children = [ground = new Image("scenes/garden") { Anchor = Anchor.Fill, Size = beyond, IsOpaque = true }];
    }

    /// <summary>What lies behind it, where that is not the place that is seen when it comes.</summary>
    public Place? Scene { get; init; }

    /// <summary>Takes over the place that is seen now.</summary>
    public void Follow() => ground.Picture = (Scene ?? Places.I.Seen).Ground;

    protected override void OnCreate() => Follow();
}
