using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A popup of the social features. The caller can pass an action for each of its two answers, yes and no.</summary>
public abstract class SocialPopUp : PopUp
{
    Action? actionYes, actionNo;

    /// <summary>Sets the actions for the two answers. Only one of them is called, once.</summary>
    internal void SetAction(Action? yes, Action? no) => (actionYes, actionNo) = (yes, no);

    /// <summary>Receives the focus when the popup opens.</summary>
    protected InputField? FirstField { get; set; }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        FirstField?.BeginEdit();
    }

    /// <summary>Counts as no, like any other way of closing.</summary>
    public override void OnKeyBack() => OnClickClose();

    /// <summary>Handles the close button.</summary>
    protected void OnClickClose() => Answer(actionNo);

    /// <summary>Handles the confirming button.</summary>
    protected void OnClickYes() => Answer(actionYes);

    void Answer(Action? chosen)
    {
        if (IsClosing) return;
        SetAction(null, null);
        Close();
        chosen?.Invoke();
    }
}
