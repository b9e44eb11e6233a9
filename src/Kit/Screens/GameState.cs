using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A full screen or a popup. A full screen that is left only hides its canvas: its nodes, routines and delayed calls live on.</summary>
public abstract class GameState : Canvas
{
    const float BaseIn = 0.2f;
    const float BaseOut = 0.1f;

    Tween? leaving;

    /// <summary>What swells a little as the screen opens.</summary>
    public Box? Panel { get; init; }

    /// <summary>The parts that come one after the other, and leave in the opposite order.</summary>
    public List<GameStateNode> StateNodes { get; init; } = [];

    /// <summary>How long the entry takes until it may be touched.</summary>
    public virtual float FadeInDuration => BaseIn + StateNodes.Sum(node => node.DurationIn / 2);

    public virtual float FadeOutDuration => BaseOut + StateNodes.Select((node, i) => i == 0 ? node.DurationOut : node.DurationOut / 2).Sum();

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

        var delay = 0f;
        foreach (var node in StateNodes)
        {
            node.FadeInAnimation(delay, isAnimated);
            delay += node.DurationIn / 2;
        }
    }

    public virtual void OnExit(bool isAnimated)
    {
        TakesInput = false;
        this.KillTweens();
        Panel?.KillTweens();
        if (!isAnimated)
        {
            foreach (var node in StateNodes) node.FadeOutAnimation(0);
            Visible = false;
            return;
        }
        var delay = 0f;
        for (var i = StateNodes.Count - 1; i >= 0; i--)
        {
            StateNodes[i].FadeOutAnimation(delay);
            delay += i == 0 ? StateNodes[i].DurationOut : StateNodes[i].DurationOut / 2;
        }
        Panel?.ScaleTo(0.9f, BaseOut).After(delay);
        this.FadeTo(0, BaseOut).After(delay);
        leaving = Scope.After(delay + BaseOut, () => Visible = false);
    }

    /// <summary>The popup above it has closed.</summary>
    public virtual void OnAppearAfterDismissHigherState() { }

    public virtual void OnKeyBack() { }
}
