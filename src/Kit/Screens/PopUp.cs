using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A window above the screen. Created each time it opens and destroyed after it has closed, so that it opens with current data.</summary>
public abstract class PopUp : GameState
{
    protected PopUp() => AppearsWhole = true;

    /// <summary>Whether the music pauses while the popup is open.</summary>
    public virtual bool PausesMusic => false;

    /// <summary>Whether the popup is closing. It then accepts no input.</summary>
    public bool IsClosing { get; internal set; }

    /// <summary>Whether to show the screen below without blur for a while. That screen still accepts no input.</summary>
    public bool HidesBackground
    {
        get;
        set
        {
            field = value;
            StateManager.I.UpdateLayers();
        }
    }

    /// <summary>Completes when the popup is destroyed.</summary>
    public Wait Closed => Wait.Until(() => !IsAlive);

    protected override float FadeInDelay => PopUpBackgrounds.FadeTime;

    /// <summary>Closes this popup, even if others are above it.</summary>
    public void Close() => StateManager.I.ExitPopUp(this);

    /// <summary>Closes the popup by default.</summary>
    public override void OnKeyBack() => Close();
}
