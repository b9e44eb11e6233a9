using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Starts what runs beside the screens for as long as the game does, and greets players who come back to it.</summary>
public sealed class GameManager : Node
{
    protected override void OnCreate()
    {
        Add(new ForceInternetChecker());
        _ = ForceUpdateChecker.I;
        GameData.ApplySoundSwitches();
        FirebaseRemoteConfigMgr.Fetch();
        Game.Paused += OnPaused;
        SaveGameManager.I.Load();
    }

    protected override void OnDestroy() => Game.Paused -= OnPaused;

    static void OnPaused(bool isAside)
    {
        Sounds.I.Mixer.Paused = isAside;
        if (isAside) return;
        if (!MayShowAdOnReturn())
        {
            GameEventLog.SessionFlag = true;
            return;
        }
        GameEventLog.LogCanShowSplashAd();
        GameData.IncreaseSession();
        IAds.I!.ShowInterstitial(_ => { }, "SplashAd");
    }

    /// <summary>Not after a return from an ad or another page that the game itself opened, and not at home.</summary>
    static bool MayShowAdOnReturn() =>
        GameEventLog.SessionFlag
        && IAds.I is { MayInterrupt: true }
        && FirebaseRemoteConfigMgr.EnableSplashAd
        && GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowSplashAd
        && StateManager.I.CurrentStateName != "Home";
}
