using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Button that makes its popup transparent while it is held, to show the board.</summary>
public sealed class ShowBoardButton : RoundButton
{
    const float FadeTime = 0.2f, MinHoldTime = 0.3f;

    double pressedAt;
    bool wasPressed;

    public ShowBoardButton() : base("icons/search") => Clicked += () =>
    {
        if (Game.Clock.Real - pressedAt < MinHoldTime) Toast.Show("Hold it to see the board");
    };

    public void FadePopUp(bool isTransparent)
    {
        var popUp = FindParent<PopUp>()!;
        popUp.HidesBlur = isTransparent;
        foreach (var sibling in popUp.Children.OfType<Visual>())
            if (sibling != this) sibling.FadeTo(isTransparent ? 0 : 1, FadeTime);
    }

    protected override void OnFrame()
    {
        if (IsPressed == wasPressed) return;
        wasPressed = IsPressed;
        if (IsPressed) pressedAt = Game.Clock.Real;
        FadePopUp(IsPressed);
    }
}
