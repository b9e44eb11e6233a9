using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>An on/off switch for a value that is stored elsewhere.</summary>
public class Toggle : Control
{
    const float KnobTravel = 68;
    const float SlideTime = 0.15f;

    readonly Func<bool> getValue;
    readonly Skin trackOn, knobOn, knobOff;
    float knobPosition;

    /// <summary>Each click passes the opposite of the current value to <paramref name="setValue"/>.</summary>
    public Toggle(Func<bool> getValue, Action<bool> setValue) : base("toggle")
    {
        this.getValue = getValue;
        Size = new(144, 80);
        Children =
        [
            new Skin("kit/toggle-off#track"),
            trackOn = new("kit/toggle-on#track"),
            knobOff = new("kit/toggle-off#knob"),
            knobOn = new("kit/toggle-on#knob"),
            new PressEffect(),
        ];
        Show(getValue() ? 1 : 0);
        Clicked += () =>
        {
            setValue(!getValue());
            Scope.Change(knobPosition, getValue() ? 1 : 0, SlideTime, Show);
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
        knobPosition = progress;
        var distance = KnobTravel * Width / 144;
        trackOn.Alpha = knobOn.Alpha = progress;
        knobOff.Alpha = 1 - progress;
        knobOff.X = distance * progress;
        knobOn.X = distance * (progress - 1);
    }
}
