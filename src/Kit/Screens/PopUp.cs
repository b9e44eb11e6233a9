using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A window above the screen, created each time it opens.</summary>
public abstract class PopUp : GameState
{
    protected PopUp() => AppearsWhole = ExceedsCanvas = true;

    /// <summary>Whether the music pauses while the popup is open.</summary>
    public virtual bool PausesMusic => false;

    public bool IsClosing { get; internal set; }

    /// <summary>Whether to show the screen below instead of a blurred background. That screen still accepts no input.</summary>
    public bool HidesBlur
    {
        get;
        set
        {
            field = value;
            StateManager.I.UpdatePopUps();
        }
    }

    /// <summary>Completes when the popup is destroyed.</summary>
    public Wait Closed => Wait.Until(() => !IsAlive);

    protected override float FadeInDelay => PopUpBackgrounds.FadeTime;

    /// <summary>Closes this popup, even if others are above it.</summary>
    public void Close() => StateManager.I.ExitPopUp(this);

    public override void OnKeyBack() => Close();
}
