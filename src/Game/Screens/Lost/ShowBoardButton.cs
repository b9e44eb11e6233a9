using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>While it is held, its popup leaves the view free on the board.</summary>
public sealed class BoardKey : RoundButton
{
    const float FadeTime = 0.2f, ShortPress = 0.3f;

    double pressedAt;
    bool wasPressed;

    public BoardKey() : base("icons/search") => Clicked += () =>
    {
        if (Game.Clock.Real - pressedAt < ShortPress) Hint.Show("Hold it to see the board");
    };

    public void Look(bool isThrough)
    {
        var popUp = Above<PopUp>()!;
        popUp.IsSeenThrough = isThrough;
        foreach (var other in popUp.Children.OfType<Visual>())
            if (other != this) other.FadeTo(isThrough ? 0 : 1, FadeTime);
    }

    protected override void OnFrame()
    {
        if (IsPressed == wasPressed) return;
        wasPressed = IsPressed;
        if (IsPressed) pressedAt = Game.Clock.Real;
        Look(IsPressed);
    }
}
