using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Rises over a busy screen while gifts are shown: its place in a deep tone, rays of light and petals in the air. Only what they will
/// fly to stays in sight.</summary>
sealed class GiftGround : Canvas
{
    /// <summary>Below the popups: one that closes fades away over it.</summary>
    public const int LayerNumber = Layers.PopUps - Layers.BetweenPopUps / 2;

    const float FadeTime = 0.25f;

    readonly GiftTargets targets;

    GiftGround(GiftTargets targets, float raysHeight) : base("gift ground")
    {
        this.targets = targets;
        (Layer, Alpha) = (LayerNumber, 0);
        Children = [new Veil(), new Rays { Y = raysHeight }, new Box { Y = -60, Children = [Petals.Rain()] }];
    }

    /// <summary>Null where nothing is in sight to which gifts could fly.</summary>
    /// <param name="isAtOnce">Whether it is there at once, behind a popup that closes.</param>
    public static GiftGround? Rise(float raysHeight, bool isAtOnce)
    {
        if (Game.Current.Root.FindAll<GiftTargets>().FirstOrDefault(targets => targets is { IsActive: true, IsShown: true }) is not { } found) return null;
        var ground = Game.Current.Lasting.Add(new GiftGround(found, raysHeight));
        if (isAtOnce) ground.Alpha = 1;
        else ground.FadeTo(1, FadeTime);
        found.StandsOut = true;
        return ground;
    }

    public void Sink() => this.FadeTo(0, FadeTime).Then(() =>
    {
        targets.StandsOut = false;
        Destroy();
    });
}
