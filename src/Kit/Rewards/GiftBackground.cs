using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Rises over a busy screen while gifts are shown: its place in a deep tone, rays of light and petals in the air. Only what they will
/// fly to stays in sight.</summary>
sealed class GiftGround : Canvas
{
    const float FadeTime = 0.25f;

    readonly GiftTargets targets;

    GiftGround(GiftTargets targets, int layer, float raysHeight) : base("gift ground")
    {
        this.targets = targets;
        (Layer, Alpha) = (layer, 0);
        Children = [new Veil(), new Rays { Y = raysHeight }, new Box { Y = -60, Children = [Petals.Rain()] }];
    }

    /// <summary>Null where nothing is in sight to which gifts could fly, and where a popup below has its own place for them.</summary>
    /// <param name="isAtOnce">Whether it is there at once, behind a popup that closes.</param>
    public static GiftGround? Rise(float raysHeight, bool isAtOnce)
    {
        if (StateManager.I.ShowingPopups.Any(popUp => !popUp.IsClosing && popUp.FindAll<RewardTarget>().Any())) return null;
        if (Game.Current.Root.FindAll<GiftTargets>().FirstOrDefault(targets => targets is { IsActive: true, IsShown: true }) is not { } found)
            return null;
        // A popup that closes fades away over it; those that stay open lie below.
        var above = StateManager.I.ShowingPopups.Where(popUp => popUp.IsClosing).Min(popUp => popUp.Layer) ?? Layers.PopUps;
        var ground = Game.Current.Lasting.Add(new GiftGround(found, above - Layers.BetweenPopUps / 2, raysHeight));
        if (isAtOnce) ground.Alpha = 1;
        else ground.FadeTo(1, FadeTime);
        found.Layer = ground.Layer + 1;
        return ground;
    }

    public void Sink() => this.FadeTo(0, FadeTime).Then(() =>
    {
        targets.Layer = null;
        Destroy();
    });
}
