using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<bool> isSoundOn = new("sound", true, StorageScope.Device);
    static readonly Stored<bool> isMusicOn = new("music", true, StorageScope.Device);
    static readonly Stored<bool> isVibrationOn = new("vibrate", true, StorageScope.Device);

    /// <summary>Above 0, because sounds that are switched on must be audible.</summary>
    const float MinVolume = 0.1f;

    static readonly Stored<float> volume = new("settings_Volume", 1, StorageScope.Device);

    public static bool GetIsSound() => isSoundOn.Value;
    public static bool GetIsMusic() => isMusicOn.Value;
    public static bool GetIsVibrate() => isVibrationOn.Value;

    public static void SetIsSound(bool isOn)
    {
        isSoundOn.Value = isOn;
        ApplySoundSettings();
    }

    public static void SetIsMusic(bool isOn)
    {
        isMusicOn.Value = isOn;
        ApplySoundSettings();
    }

    /// <summary>Volume of the sound effects, at most 1.</summary>
    public static float GetVolume() => Math.Clamp(volume.Value, MinVolume, 1);

    public static void SetVolume(float newVolume)
    {
        volume.Value = newVolume;
        ApplySoundSettings();
    }

    /// <summary>Applies the stored sound and music settings.</summary>
    public static void ApplySoundSettings()
    {
        Sounds.I.Mixer.Effects.Volume = GetVolume();
        Sounds.I.Mixer.Effects.Muted = !GetIsSound();
        Sounds.I.Music.IsOn = GetIsMusic();
    }

    /// <summary>Vibrates once when switched on, as a demonstration.</summary>
    public static void SetIsVibrate(bool isOn)
    {
        isVibrationOn.Value = isOn;
        if (isOn) VibrateManager.Haptic(IHaptics.Light);
    }
}
