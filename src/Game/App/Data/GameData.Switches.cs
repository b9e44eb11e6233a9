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
        AudioSystem.FollowSwitches();
    }

    public static void SetIsMusic(bool isOn)
    {
        Set("music", isOn);
        AudioSystem.FollowSwitches();
    }

    /// <summary>Switched on, it shows at once what it does.</summary>
    public static void SetIsVibrate(bool isOn)
    {
        Set("vibrate", isOn);
        if (isOn) VibrateManager.Haptic(IHaptics.Light);
    }

    public static bool DidShowVideoTutorial(string name) => IsSet($"DidShow{name}Tutorial");
    public static void SetShowVideoTutorial(string name) => Set($"DidShow{name}Tutorial", true);
    public static bool IsFinishTutorial() => IsSet("finishTut");
    public static void FinishTutorial() => Set("finishTut", true);
    public static void ClearTutorialData() => Set("finishTut", false);

    /// <summary>A question that was answered with "no" twice is not asked again.</summary>
    public static bool CanShowConfirmPanel() => Get("countNo") < 2;
    public static void OnClickOnConfirmPanelNo() => Count("countNo");
    public static void ResetCountNo() => Set("countNo", 0);

    public static bool IsOldUser() => IsSet("isOld");
    public static void SetOldUser() => Set("isOld", true);
    public static bool IsAutoFill() => IsSet("autoFill", otherwise: true);
    public static void SetAutoFill(bool isOn) => Set("autoFill", isOn);
    public static bool IsLiveMode() => IsSet("liveMode", otherwise: true);
    public static void SetLiveMode(bool isOn) => Set("liveMode", isOn);
    public static bool IsLoginedLB() => IsSet("isLoginLB");
    public static void LoginLB() => Set("isLoginLB", true);
    public static void NotLoginLB() => Set("isLoginLB", false);
    public static bool IsSharedFacebook() => IsSet("sharedFacebook");
    public static void ShareFacebook() => Set("sharedFacebook", true);
    public static bool IsShareTwitter() => IsSet("sharedTwitter");
    public static void ShareTwitter() => Set("sharedTwitter", true);
    public static bool IsMigrated() => IsSet("migrated_1.1.3");
    public static void SetMigrated() => Set("migrated_1.1.3", true);
    public static void ClearMigrated() => Set("migrated_1.1.3", false);
}
