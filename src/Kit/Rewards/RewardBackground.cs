using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Covers the screen while rewards are shown, except for the <see cref="RewardTargetCanvas"/>, to which they fly.</summary>
sealed class RewardBackground : Canvas
{
    const float FadeTime = 0.25f;

    readonly RewardTargetCanvas targetCanvas;

    RewardBackground(RewardTargetCanvas targetCanvas, int layer, float raysY) : base("gift ground")
    {
        ExceedsCanvas = true;
        this.targetCanvas = targetCanvas;
        (Layer, Alpha) = (layer, 0);
        Children = [new BlurredBackground(), new Rays { Y = raysY }, new Box { Y = -60, Children = [Confetti.Rain()] }];
    }

    /// <summary>Shows the background. Returns null if no <see cref="RewardTargetCanvas"/> is visible, or if an open popup has its own
    /// targets.</summary>
    /// <param name="isImmediate">Whether to show the background without fading it in.</param>
    public static RewardBackground? TryShow(float raysY, bool isImmediate)
    {
        if (StateManager.I.ShowingPopups.Any(popUp => !popUp.IsClosing && popUp.FindAll<RewardTarget>().Any())) return null;
        if (Game.Current.Root.FindAll<RewardTargetCanvas>().FirstOrDefault(canvas => canvas is { IsActive: true, IsShown: true }) is not { } found)
            return null;
        // Place the background directly below a closing popup, which fades out above it.
        var layerAbove = StateManager.I.ShowingPopups.Where(popUp => popUp.IsClosing).Min(popUp => popUp.Layer) ?? Layers.PopUps;
        var background = Game.Current.Persistent.Add(new RewardBackground(found, layerAbove - Layers.PopUpDistance / 2, raysY));
        if (isImmediate) background.Alpha = 1;
        else background.FadeTo(1, FadeTime);
        found.Layer = background.Layer + 1;
        return background;
    }

    public void Hide()
    {
        // A popup that opens meanwhile must cover the targets at once, or they could be clicked.
        StateManager.I.PopUpOpened += LowerTargets;
        this.FadeTo(0, FadeTime).Then(() =>
        {
            LowerTargets();
            Destroy();
        });
    }

    /// <summary>If the whole game ends, the popups are already gone.</summary>
    protected override void OnDestroy() => Game.Find<StateManager>()?.PopUpOpened -= LowerTargets;

    void LowerTargets(string popUpName = "") => targetCanvas.Layer = null;
}
