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

    /// <summary>Takes over the place that is seen now; where there is none, that of home stays.</summary>
    public void Follow()
    {
        var seen = Game.Root.FindAll<PlaceView>().LastOrDefault(place => place.IsActive && place.Above<Canvas>() is { IsShown: true })?.Scene;
        ground.Picture = (seen ?? Places.I.Home).Ground;
    }

    protected override void OnCreate() => Follow();
}
