using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<bool> sound = new("sound", true, StorageScope.Device);
    static readonly Stored<bool> music = new("music", true, StorageScope.Device);
    static readonly Stored<bool> vibrate = new("vibrate", true, StorageScope.Device);

    static readonly Stored<float> volume = new("settings_Volume", 1, StorageScope.Device);

    public static bool GetIsSound() => sound.Value;
    public static bool GetIsMusic() => music.Value;
    public static bool GetIsVibrate() => vibrate.Value;

    public static void SetIsSound(bool isOn)
    {
        sound.Value = isOn;
        ApplySoundSwitches();
    }

    public static void SetIsMusic(bool isOn)
    {
        music.Value = isOn;
        ApplySoundSwitches();
    }

    /// <summary>Volume of the sounds, from 0 to 1.</summary>
    public static float GetVolume() => Math.Clamp(volume.Value, 0, 1);

    public static void SetVolume(float newVolume)
    {
        volume.Value = Math.Clamp(newVolume, 0, 1);
        ApplySoundSwitches();
    }

    /// <summary>Applies the sound settings.</summary>
    public static void ApplySoundSwitches()
    {
        Sounds.I.Mixer.Effects.Volume = GetVolume();
        Sounds.I.Mixer.Effects.Muted = !GetIsSound();
        Sounds.I.Music.IsOn = GetIsMusic();
    }

    /// <summary>Vibrates when switched on, as an example.</summary>
    public static void SetIsVibrate(bool isOn)
    {
        vibrate.Value = isOn;
        if (isOn) VibrateManager.Haptic(IHaptics.Light);
    }
}
