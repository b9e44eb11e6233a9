using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Switches for sound, music and, if the device supports it, vibration.</summary>
public sealed class SoundSwitches : Row
{
    public SoundSwitches()
    {
        Children = [new VolumeSwitch(), new SoundSwitch("Music", "icons/music", GameData.GetIsMusic, GameData.SetIsMusic)];
        if (Game.Current.Find<IHaptics>() is { IsAvailable: true })
            Add(new SoundSwitch("Vibration", "icons/vibration", GameData.GetIsVibrate, GameData.SetIsVibrate));
    }
}
