using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Covers a busy screen while rewards are shown. Only the <see cref="RewardTargetCanvas"/> stays visible.</summary>
sealed class RewardBackground : Canvas
{
    const float FadeTime = 0.25f;

    readonly RewardTargetCanvas targets;

    RewardBackground(RewardTargetCanvas targets, int layer, float raysHeight) : base("gift ground")
    {
        this.targets = targets;
        (Layer, Alpha) = (layer, 0);
        Children = [new BlurredBackground(), new Rays { Y = raysHeight }, new Box { Y = -60, Children = [Petals.Rain()] }];
    }

    /// <summary>Shows the background. Returns null if no target is visible, or if an open popup has its own targets.</summary>
    /// <param name="isImmediate">Whether it is there at once, behind a popup that closes.</param>
    public static RewardBackground? TryShow(float raysY, bool isImmediate)
    {
        if (StateManager.I.ShowingPopups.Any(popUp => !popUp.IsClosing && popUp.FindAll<RewardTarget>().Any())) return null;
        if (Game.Current.Root.FindAll<RewardTargetCanvas>().FirstOrDefault(targets => targets is { IsActive: true, IsShown: true }) is not { } found)
            return null;
        // Below a popup that is closing, so that it fades out above the background, and above those that stay open.
        var above = StateManager.I.ShowingPopups.Where(popUp => popUp.IsClosing).Min(popUp => popUp.Layer) ?? Layers.PopUps;
        var background = Game.Current.Persistent.Add(new RewardBackground(found, above - Layers.BetweenPopUps / 2, raysY));
        if (isImmediate) background.Alpha = 1;
        else background.FadeTo(1, FadeTime);
        found.Layer = background.Layer + 1;
        return background;
    }

    public void Hide() => this.FadeTo(0, FadeTime).Then(() =>
    {
        targets.Layer = null;
        Destroy();
    });
}
