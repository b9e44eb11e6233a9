using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A switch for sound, music or vibration, with its picture and name.</summary>
class SoundSwitch : Control
{
    readonly string iconPrefix;
    readonly Func<bool> getValue;
    readonly Image icon;

    public SoundSwitch(string name, string iconPrefix, Func<bool> getValue, Action<bool> setValue) : base(name)
    {
        (this.iconPrefix, this.getValue) = (iconPrefix, getValue);
        Size = new(220, 210);
        Children =
        [
            icon = new(CurrentIcon) { Y = 46, Size = new(92, 92) },
            Label = new Label(name, Look.Text with { Size = 30 }) { Y = 112, Size = new(220, 40) },
            new Toggle(getValue, isOn =>
            {
                setValue(isOn);
                icon!.Picture = Picture.Find(CurrentIcon);
            }) { Y = 172 },
        ];
    }

    protected Label Label { get; }

    string CurrentIcon => getValue() ? $"{iconPrefix}-on" : $"{iconPrefix}-off";
}
