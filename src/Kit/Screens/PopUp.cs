using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A window over the screen. It is built when it opens and destroyed when it has closed, so that it always shows how things stand.</summary>
public abstract class PopUp : GameState
{
    protected PopUp() => AppearsWhole = true;

    /// <summary>Whether the music rests while it is open.</summary>
    public virtual bool SilencesMusic => false;

    /// <summary>On its way out: nothing can be tapped in it any more.</summary>
    public bool IsClosing { get; internal set; }

    /// <summary>For the moment it leaves the view free on what lies below, which still cannot be touched.</summary>
    public bool IsSeenThrough
    {
        get;
        set
        {
            field = value;
            StateManager.I.Restack();
        }
    }

    /// <summary>Lasts until it has gone.</summary>
    public Wait Closed => Wait.Until(() => !IsAlive);

    protected override float ShadeTime => PopUpShade.FadeTime;

    /// <summary>Closes this popup, whatever lies over it by now.</summary>
    public void Close() => StateManager.I.ExitPopUp(this);

    /// <summary>Closes it, unless it has a better way.</summary>
    public override void OnKeyBack() => Close();
}
