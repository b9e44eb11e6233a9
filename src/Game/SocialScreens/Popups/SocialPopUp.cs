using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A question, a card or a notice among players. Whoever opens it can say what each of its two answers does.</summary>
public abstract class SocialPopUp : PopUp
{
    Action? actionYes, actionNo;

    /// <summary>What its two answers do; each at most once.</summary>
    internal void SetAction(Action? yes, Action? no) => (actionYes, actionNo) = (yes, no);

    /// <summary>Where one can write as soon as it is open.</summary>
    protected InputField? FirstField { get; set; }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        FirstField?.Begin();
    }

    /// <summary>Closing it any way but by the answer yes is a no.</summary>
    public override void OnKeyBack() => OnClickClose();

    /// <summary>For its cross.</summary>
    protected void OnClickClose() => Answer(actionNo);

    /// <summary>For its button.</summary>
    protected void OnClickYes() => Answer(actionYes);

    void Answer(Action? chosen)
    {
        if (IsClosing) return;
        SetAction(null, null);
        Close();
        chosen?.Invoke();
    }
}
