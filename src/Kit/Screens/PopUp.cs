using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A window above the screen. Created each time it opens and destroyed after it has closed, so that it always shows current data.</summary>
public abstract class PopUp : GameState
{
    protected PopUp() => AppearsWhole = true;

    /// <summary>Whether the music pauses while it is open.</summary>
    public virtual bool PausesMusic => false;

    /// <summary>Whether it is closing. It accepts no input then.</summary>
    public bool IsClosing { get; internal set; }

    /// <summary>Whether the screen below is temporarily visible without blur. It still accepts no input.</summary>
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
