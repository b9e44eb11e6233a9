using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Press feedback for its parent control: the button's face sinks. Without a face, the whole control shrinks.</summary>
/// <param name="depth">How far the face sinks, in units of the face's picture.</param>
public sealed class PressEffect(Image? face = null, float depth = 0) : Node
{
    static readonly Color pressedShade = "#99A8A0";
    const float ShadeTime = 0.1f;
    const float PressedScale = 0.94f;

    /// <summary>How far the face rises under the mouse pointer, relative to how far it sinks when pressed.</summary>
    const float HoverLift = 0.3f;

    Control control = null!;
    Vector2 restingScale;
    float restingY, lift;
    bool isDown;

    /// <summary>Raised when the control is pressed but cannot be clicked.</summary>
    public event Action? PressedWhileDisabled;

    protected override void OnCreate()
    {
        control = FindParent<Control>()!;
        restingY = face?.Y ?? 0;
        control.Pressed += _ => HandlePress();
        control.Released += _ => Release();
        control.Exited += () =>
        {
            Release();
            Lift(0);
        };
        control.Entered += () =>
        {
            if (!control.Interactable) return;
            if (control.IsPressed) ShowPressed();
            else Lift(HoverLift);
        };
    }

    /// <summary>Ends the press: a control deactivated while pressed would still look pressed when it is shown again.</summary>
    protected override void OnDisable() => Release();

    void HandlePress()
    {
        if (!control.Interactable)
        {
            Sounds.I.Play("ui_decline");
            PressedWhileDisabled?.Invoke();
            return;
        }
        Sounds.I.Play("Button2");
        Game.Find<IHaptics>()?.Play(IHaptics.Light);
        ShowPressed();
    }

    internal void ShowPressed()
    {
        if (isDown) return;
        isDown = true;
        if (face is not null)
        {
            face.KillTweens();
            face.Y = GetFaceY(face, 1);
        }
        else
        {
            // Finish a running animation first: until then the control may not have its full size.
            control.CompleteTweens();
            restingScale = control.Scale;
            control.Scale *= PressedScale;
        }
        control.LightTo(pressedShade, ShadeTime);
    }

    void Release()
    {
        if (!isDown) return;
        isDown = false;
        control.LightTo(Color.White, ShadeTime);
        if (face is not null) face.Y = GetFaceY(face, -lift);
        else control.Scale = restingScale;
    }

    void Lift(float amount)
    {
        lift = amount;
        face?.MoveYTo(GetFaceY(face, -lift), ShadeTime);
    }

    /// <param name="pressAmount">1 if fully pressed, 0 at rest, negative if raised.</param>
    float GetFaceY(Image face, float pressAmount) => restingY + pressAmount * depth * face.Picture.GetScale(face.Area);
}
