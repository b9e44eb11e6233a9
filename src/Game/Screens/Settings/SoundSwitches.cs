using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Sound, music and, where the device can do it, vibration: each on or off.</summary>
public sealed class SoundSwitches : Row
{
    public SoundSwitches()
    {
        Children =
        [
            Switch("Sound", "icons/sound", GameData.GetIsSound, GameData.SetIsSound),
            Switch("Music", "icons/music", GameData.GetIsMusic, GameData.SetIsMusic),
        ];
        if (Game.Current.Find<IHaptics>() is { IsThere: true })
            Add(Switch("Vibration", "icons/vibration", GameData.GetIsVibrate, GameData.SetIsVibrate));
    }

    static Box Switch(string name, string icon, Func<bool> read, Action<bool> write)
    {
        var picture = new Image(Icon(icon, read())) { Y = 46, Size = new(92, 92) };
        return new(name)
        {
            Size = new(220, 210),
            Children =
            [
                picture,
                new Label(name, Look.Text with { Size = 30 }) { Y = 112, Size = new(220, 40) },
                new Toggle(read, isOn =>
                {
                    write(isOn);
                    picture.Picture = Picture.Find(Icon(icon, isOn));
                }) { Y = 172 },
            ],
        };
    }

    static string Icon(string name, bool isOn) => isOn ? $"{name}-on" : $"{name}-off";
}
