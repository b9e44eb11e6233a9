using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A popup of the social features. The caller can pass an action for each of its two answers, yes and no.</summary>
public abstract class SocialPopUp : PopUp
{
    Action? actionYes, actionNo;

    /// <summary>Sets the actions for the two answers. If the game closes the popup without an answer, neither is called.</summary>
    internal void SetAction(Action? onYes, Action? onNo) => (actionYes, actionNo) = (onYes, onNo);

    /// <summary>Text field that receives the focus when the popup opens; null for none.</summary>
    protected InputField? InitialFocus { get; set; }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        InitialFocus?.BeginEdit();
    }

    /// <summary>The back key counts as the answer no.</summary>
    public override void OnKeyBack() => OnClickClose();

    /// <summary>Closes the popup with the answer no.</summary>
    protected void OnClickClose() => Answer(actionNo);

    /// <summary>Closes the popup with the answer yes.</summary>
    protected void OnClickYes() => Answer(actionYes);

    void Answer(Action? action)
    {
        if (IsClosing) return;
        SetAction(null, null);
        Close();
        action?.Invoke();
    }
}
