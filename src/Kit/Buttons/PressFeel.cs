using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Makes the control it stands on feel like a real key: its face sinks, it darkens, clicks and vibrates. Below the mouse the face lifts
/// a little. A control without a face shrinks instead of sinking.</summary>
/// <param name="depth">How far the face sinks, in the picture's units.</param>
public sealed class PressFeel(Image? face = null, float depth = 0) : Node
{
    static readonly Color shade = "#99A8A0";
    const float ShadeTime = 0.1f;
    const float Shrunk = 0.94f, Lifted = 1.03f;

    Control control = null!;
    Vector2 restingPosition, restingScale;
    bool isDown;

    /// <summary>A press while the control cannot be clicked.</summary>
    public event Action? Refused;

    protected override void OnCreate()
    {
        control = Above<Control>()!;
        control.Pressed += _ => Press();
        control.Released += _ => Rise();
        control.Left += () =>
        {
            Rise();
            face?.ScaleTo(1, ShadeTime);
        };
        control.Entered += () =>
        {
            if (!control.Interactable) return;
            if (control.IsPressed) Sink();
            else face?.ScaleTo(Lifted, ShadeTime);
        };
    }

    /// <summary>Switched off under the finger, it must not stay down.</summary>
    protected override void OnDisable() => Rise();

    void Press()
    {
        if (!control.Interactable)
        {
            Sounds.I.Play("ui_decline");
            Refused?.Invoke();
            return;
        }
        Sounds.I.Play("Button2");
        Game.Find<IHaptics>()?.Play(IHaptics.Light);
        Sink();
    }

    internal void Sink()
    {
        if (isDown) return;
        isDown = true;
        control.LightTo(shade, ShadeTime);
        if (face is not null)
        {
            restingPosition = face.Position;
            face.Y += depth * face.Picture.ScaleIn(face.Area);
        }
        else
        {
            restingScale = control.Scale;
            control.Scale *= Shrunk;
        }
    }

    /// <summary>Undoes what the press did, also when the control was disabled meanwhile.</summary>
    void Rise()
    {
        if (!isDown) return;
        isDown = false;
        control.LightTo(Color.White, ShadeTime);
        if (face is not null) face.Position = restingPosition;
        else control.Scale = restingScale;
    }
}
