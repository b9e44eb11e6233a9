using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A full screen or a popup. A full screen that was left is only hidden: its coroutines and delayed calls continue.</summary>
public abstract class GameState : Canvas
{
    public const float FadeOutDuration = 0.1f;

    Tween? hideTween;

    /// <summary>The part of the screen that grows while the screen opens; null to fade in the whole screen.</summary>
    public Box? Panel { get; init; }

    /// <summary>Time for which a popup blocks input while it opens, in seconds.</summary>
    public virtual float FadeInDuration => 0.2f;

    /// <summary>Seconds to wait until the screen below is covered. Otherwise the texts of both would overlap.</summary>
    protected virtual float FadeInDelay => 0;

    public virtual void OnEnter(bool isAnimated)
    {
        hideTween?.Kill();
        Visible = true;
        AcceptsInput = true;
        this.KillTweens();
        Panel?.KillTweens();
        // Let the panel grow instead of fading in: while semi-transparent, it would mix with the texts below it.
        Alpha = isAnimated && Panel is null ? 0 : 1;
        if (Alpha == 0) this.FadeTo(1, 0.5f).With(Ease.OutQuart).After(FadeInDelay);
        Panel?.Zoom = isAnimated ? 0.45f : 1;
        if (isAnimated) Panel?.ScaleTo(1, 0.3f).With(Ease.OutBack);
    }

    public virtual void OnExit(bool isAnimated)
    {
        AcceptsInput = false;
        this.KillTweens();
        Panel?.KillTweens();
        if (!isAnimated)
        {
            Visible = false;
            return;
        }
        Panel?.ScaleTo(0.9f, FadeOutDuration);
        this.FadeTo(0, FadeOutDuration);
        hideTween = Scope.After(FadeOutDuration, () => Visible = false);
    }

    /// <summary>Called when a popup has closed and this screen is now on top.</summary>
    public virtual void OnAppearAfterDismissHigherState() { }

    /// <summary>Called when the player presses Escape.</summary>
    public virtual void OnKeyBack() { }
}
