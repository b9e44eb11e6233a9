using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A part of a screen that comes and goes with it, one after the other: it fades and swells unless a kind has a way of its own.</summary>
public class GameStateNode(string name = "") : Box(name)
{
    public float DurationIn { get; init; } = 0.3f;
    public float DurationOut { get; init; } = 0.2f;

    public virtual void FadeInAnimation(float delay, bool isAnimated)
    {
        this.KillTweens();
        (Alpha, Zoom) = isAnimated ? (0, 0.8f) : (1, 1);
        if (!isAnimated) return;
        this.FadeTo(1, DurationIn).After(delay);
        this.ScaleTo(1, DurationIn).With(Ease.OutBack).After(delay);
    }

    public virtual void FadeOutAnimation(float delay)
    {
        this.KillTweens();
        this.FadeTo(0, DurationOut).After(delay);
    }
}
