using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A switch for something that is on or off, wherever that is kept.</summary>
public class Toggle : Control
{
    const float KnobWay = 68;
    const float Time = 0.15f;

    readonly Func<bool> read;
    readonly Skin onTrack, onKnob, offKnob;
    float shown;

    /// <summary>Each click hands the opposite of what is read to <paramref name="write"/>.</summary>
    public Toggle(Func<bool> read, Action<bool> write) : base("toggle")
    {
        this.read = read;
        Size = new(144, 80);
        Children =
        [
            new Skin("kit/toggle-off#track"),
            onTrack = new("kit/toggle-on#track"),
            offKnob = new("kit/toggle-off#knob"),
            onKnob = new("kit/toggle-on#knob"),
            new PressFeel(),
        ];
        Show(read() ? 1 : 0);
        Clicked += () =>
        {
            write(!read());
            Scope.Change(shown, read() ? 1 : 0, Time, Show);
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

    /// <summary>What is read may have changed while it was hidden.</summary>
    protected override void OnEnable() => Show(read() ? 1 : 0);

    void Show(float share)
    {
        shown = share;
        var way = KnobWay * Width / 144;
        onTrack.Alpha = onKnob.Alpha = share;
        offKnob.Alpha = 1 - share;
        offKnob.X = way * share;
        onKnob.X = way * (share - 1);
    }
}
