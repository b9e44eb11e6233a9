using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A full screen or a popup. A full screen that is left only hides its canvas: its nodes, routines and delayed calls live on.</summary>
public abstract class GameState : Canvas
{
    public const float FadeOutDuration = 0.1f;

    Tween? leaving;

    /// <summary>What swells a little as the screen opens.</summary>
    public Box? Panel { get; init; }

    /// <summary>How long the entry takes until it may be touched.</summary>
    public virtual float FadeInDuration => 0.2f;

    /// <summary>It waits this long until what lies below has faded, or both would be read at once.</summary>
    protected virtual float ShadeTime => 0;

    public virtual void OnEnter(bool isAnimated)
    {
        leaving?.Kill();
        Visible = true;
        TakesInput = true;
        this.KillTweens();
        Panel?.KillTweens();
        // A panel that is seen through shows what lies below among its own words: it grows instead.
        Alpha = isAnimated && Panel is null ? 0 : 1;
        if (Alpha == 0) this.FadeTo(1, 0.5f).With(Ease.OutQuart).After(ShadeTime);
        Panel?.Zoom = isAnimated ? 0.45f : 1;
        if (isAnimated) Panel?.ScaleTo(1, 0.3f).With(Ease.OutBack);
    }

    public virtual void OnExit(bool isAnimated)
    {
        TakesInput = false;
        this.KillTweens();
        Panel?.KillTweens();
        if (!isAnimated)
        {
            Visible = false;
            return;
        }
        Panel?.ScaleTo(0.9f, FadeOutDuration);
        this.FadeTo(0, FadeOutDuration);
        leaving = Scope.After(FadeOutDuration, () => Visible = false);
    }

    /// <summary>The popup above it has closed.</summary>
    public virtual void OnAppearAfterDismissHigherState() { }

    public virtual void OnKeyBack() { }
}
