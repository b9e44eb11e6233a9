using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lets the icon that it stands on breathe, and every few seconds do something that catches the eye.</summary>
public sealed class IconLife : AbstractStateMachine<IconLife.State>
{
    const int LeastPause = 2, MostPause = 4;

    public enum State { Idle, Action }

    /// <summary>Gives life to an icon of the kit.</summary>
    public static IconPuppet Wake(IconPuppet icon)
    {
        icon.Add(new IconLife());
        return icon;
    }

    protected override StateCase<State> CaseOf(State state) =>
        state == State.Idle ? new(Breathe((Puppet)Parent!), State.Action) : new(Act((Puppet)Parent!), State.Idle);

    IEnumerator<Wait> Breathe(Puppet icon)
    {
        icon.Play("idle", loops: true);
        yield return Wait.Seconds(LeastPause + (MostPause - LeastPause) * Game.Random.NextSingle());
        yield return Wait.Until(() => Above<Canvas>()!.IsShown);
    }

    static IEnumerator<Wait> Act(Puppet icon)
    {
        yield return Wait.Seconds(icon.Play("action"));
    }
}
