using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Sound, music and vibration, each on or off.</summary>
public sealed class SoundSwitches : Box
{
    const float Step = 220;

    public SoundSwitches()
    {
        Size = new(3 * Step, 210);
        Children =
        [
            Switch("Sound", "icons/sound", -Step, GameData.GetIsSound, GameData.SetIsSound),
            Switch("Music", "icons/music", 0, GameData.GetIsMusic, GameData.SetIsMusic),
            Switch("Vibration", "icons/vibration", Step, GameData.GetIsVibrate, GameData.SetIsVibrate),
        ];
    }

    static Box Switch(string name, string icon, float x, Func<bool> read, Action<bool> write)
    {
        var picture = new Image(Icon(icon, read())) { Y = 46, Size = new(92, 92) };
        return new(name)
        {
            X = x, Size = new(Step, 210), Pivot = new(0.5f, 0),
            Children =
            [
                picture,
                new Label(name, Look.Text with { Size = 30 }) { Y = 112, Size = new(Step, 40) },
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
