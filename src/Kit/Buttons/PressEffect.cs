using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Makes its parent control react like a real button: the face sinks, darkens, clicks and vibrates, and rises a little under the mouse
/// pointer. A control without a face shrinks instead.</summary>
/// <param name="depth">How far the face sinks, in the picture's units.</param>
public sealed class PressEffect(Image? face = null, float depth = 0) : Node
{
    static readonly Color shade = "#99A8A0";
    const float ShadeTime = 0.1f;
    const float PressedScale = 0.94f;

    /// <summary>Distance that the face rises, relative to the distance that it sinks.</summary>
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
        control.Pressed += _ => Press();
        control.Released += _ => Release();
        control.Exited += () =>
        {
            Release();
            Lift(0);
        };
        control.Entered += () =>
        {
            if (!control.Interactable) return;
            if (control.IsPressed) PressDown();
            else Lift(HoverLift);
        };
    }

    /// <summary>Without this, a control that is deactivated while pressed would stay down.</summary>
    protected override void OnDisable() => Release();

    void Press()
    {
        if (!control.Interactable)
        {
            Sounds.I.Play("ui_decline");
            PressedWhileDisabled?.Invoke();
            return;
        }
        Sounds.I.Play("Button2");
        Game.Find<IHaptics>()?.Play(IHaptics.Light);
        PressDown();
    }

    internal void PressDown()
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
            // A control that is still appearing has not reached its full size yet.
            control.CompleteTweens();
            restingScale = control.Scale;
            control.Scale *= PressedScale;
        }
        control.LightTo(shade, ShadeTime);
    }

    /// <summary>Undoes the press, even if the control was disabled meanwhile.</summary>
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

    /// <param name="pressed">1 is all the way down.</param>
    float GetFaceY(Image face, float pressed) => restingY + pressed * depth * face.Picture.GetScale(face.Area);
}
