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
    const float Shrunk = 0.94f;

    /// <summary>How far the face lifts, as a share of how far it sinks.</summary>
    const float Lifted = 0.3f;

    Control control = null!;
    Vector2 restingScale;
    float restingY, lift;
    bool isDown;

    /// <summary>A press while the control cannot be clicked.</summary>
    public event Action? Refused;

    protected override void OnCreate()
    {
        control = Above<Control>()!;
        restingY = face?.Y ?? 0;
        control.Pressed += _ => Press();
        control.Released += _ => Rise();
        control.Left += () =>
        {
            Rise();
            Lift(0);
        };
        control.Entered += () =>
        {
            if (!control.Interactable) return;
            if (control.IsPressed) Sink();
            else Lift(Lifted);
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
        if (face is not null)
        {
            face.KillTweens();
            face.Y = HeightOf(face, 1);
        }
        else
        {
            // One that still appears has not reached its size yet.
            control.CompleteTweens();
            restingScale = control.Scale;
            control.Scale *= Shrunk;
        }
        control.LightTo(shade, ShadeTime);
    }

    /// <summary>Undoes what the press did, also when the control was disabled meanwhile.</summary>
    void Rise()
    {
        if (!isDown) return;
        isDown = false;
        control.LightTo(Color.White, ShadeTime);
        if (face is not null) face.Y = HeightOf(face, -lift);
        else control.Scale = restingScale;
    }

    void Lift(float share)
    {
        lift = share;
        face?.MoveYTo(HeightOf(face, -lift), ShadeTime);
    }

    /// <param name="sunk">1 is all the way down.</param>
    float HeightOf(Image face, float sunk) => restingY + sunk * depth * face.Picture.ScaleIn(face.Area);
}
