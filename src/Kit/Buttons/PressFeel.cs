using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Makes the control it stands on feel like a real key: its face sinks by the depth below it, it darkens, clicks and trembles.</summary>
public sealed class PressFeel(Box face, float depth) : Node
{
    const float DarkenedTo = 0.6f;
    const float DarkenTime = 0.1f;
    const int LightImpact = 4;

    readonly List<(Visual Visual, Color Tint)> tints = [];
    Control control = null!;
    float restingY;

    /// <summary>A press while the control cannot be clicked.</summary>
    public event Action? Refused;

    protected override void OnCreate()
    {
        control = Above<Control>()!;
        control.Pressed += _ => Press();
        control.Released += _ => Release();
    }

    void Press()
    {
        if (!control.Interactable)
        {
            Sounds.I.Play("ui_decline");
            Refused?.Invoke();
            return;
        }
        Sounds.I.Play("Button2");
        Player.Find<IHaptics>()?.Play(LightImpact);
        if (tints.Count > 0) return;
        restingY = face.Y;
        face.Y += depth;
        foreach (var visual in control.FindAll<Visual>())
        {
            tints.Add((visual, visual.Tint));
            visual.TintTo(visual.Tint * new Color((byte)(255 * DarkenedTo), (byte)(255 * DarkenedTo), (byte)(255 * DarkenedTo)), DarkenTime);
        }
    }

    /// <summary>Undoes what this press did, also when the control was disabled meanwhile.</summary>
    void Release()
    {
        if (tints.Count == 0) return;
        face.Y = restingY;
        foreach (var (visual, tint) in tints) visual.TintTo(tint, DarkenTime);
        tints.Clear();
    }
}
