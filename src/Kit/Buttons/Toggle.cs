using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>An on/off switch. The value itself is stored elsewhere.</summary>
public class Toggle : Control
{
    const float KnobTravel = 68;
    const float Time = 0.15f;

    readonly Func<bool> getValue;
    readonly Skin onTrack, onKnob, offKnob;
    float position;

    /// <summary>Each click passes the opposite of the current value to <paramref name="setValue"/>.</summary>
    public Toggle(Func<bool> getValue, Action<bool> setValue) : base("toggle")
    {
        this.getValue = getValue;
        Size = new(144, 80);
        Children =
        [
            new Skin("kit/toggle-off#track"),
            onTrack = new("kit/toggle-on#track"),
            offKnob = new("kit/toggle-off#knob"),
            onKnob = new("kit/toggle-on#knob"),
            new PressEffect(),
        ];
        Show(getValue() ? 1 : 0);
        Clicked += () =>
        {
            setValue(!getValue());
            Scope.Change(position, getValue() ? 1 : 0, Time, Show);
        };
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            base.Interactable = value;
            Alpha = value ? 1 : 0.5f;
        }
    }

    /// <summary>The value may have changed while the switch was hidden.</summary>
    protected override void OnEnable() => Show(getValue() ? 1 : 0);

    void Show(float progress)
    {
        position = progress;
        var distance = KnobTravel * Width / 144;
        onTrack.Alpha = onKnob.Alpha = progress;
        offKnob.Alpha = 1 - progress;
        offKnob.X = distance * progress;
        onKnob.X = distance * (progress - 1);
    }
}
