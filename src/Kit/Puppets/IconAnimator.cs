using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Animates its parent icon: plays its animation "idle" and, every few seconds, "action".</summary>
public sealed class IconAnimator : AbstractStateMachine<IconAnimator.State>
{
    const int MinPause = 2, MaxPause = 4;

    public enum State { Idle, Action }

    /// <summary>Adds an animator to an icon and returns the icon.</summary>
    public static IconPuppet AddTo(IconPuppet icon)
    {
        icon.Add(new IconAnimator());
        return icon;
    }

    protected override StateCase<State> GetCase(State state) =>
        state == State.Idle ? new(PlayIdle((Puppet)Parent!), State.Action) : new(PlayAction((Puppet)Parent!), State.Idle);

    IEnumerator<Wait> PlayIdle(Puppet icon)
    {
        icon.Play("idle", loops: true);
        yield return Wait.Seconds(MinPause + (MaxPause - MinPause) * Game.Random.NextSingle());
        yield return Wait.Until(() => FindParent<Canvas>()!.IsShown);
    }

    static IEnumerator<Wait> PlayAction(Puppet icon)
    {
        yield return Wait.Seconds(icon.Play("action"));
    }
}
