using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

public static partial class GameData
{
    public static bool GetIsSound() => IsSet("sound", otherwise: true);
    public static bool GetIsMusic() => IsSet("music", otherwise: true);
    public static bool GetIsVibrate() => IsSet("vibrate", otherwise: true);

    public static void SetIsSound(bool isOn)
    {
        Set("sound", isOn);
        ApplySoundSwitches();
    }

    public static void SetIsMusic(bool isOn)
    {
        Set("music", isOn);
        ApplySoundSwitches();
    }

    /// <summary>Lets sounds and music be heard as the switches stand.</summary>
    public static void ApplySoundSwitches()
    {
        Sounds.I.Mixer.Effects.Muted = !GetIsSound();
        Sounds.I.Music.IsOn = GetIsMusic();
    }

    /// <summary>Switched on, it shows at once what it does.</summary>
    public static void SetIsVibrate(bool isOn)
    {
        Set("vibrate", isOn);
        if (isOn) VibrateManager.Haptic(IHaptics.Light);
    }

    public static bool DidShowVideoTutorial(string name) => IsSet($"DidShow{name}Tutorial");
    public static void SetShowVideoTutorial(string name) => Set($"DidShow{name}Tutorial", true);
}
