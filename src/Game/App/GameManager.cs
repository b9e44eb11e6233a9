using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Starts the services that run in the background, and shows an ad when the player returns to the game.</summary>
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

    static void OnPaused(bool isPaused)
    {
        Sounds.I.Mixer.Paused = isPaused;
        if (isPaused) return;
        if (!MayShowAdOnReturn())
        {
            GameEventLog.MayShowAdOnReturn = true;
            return;
        }
        GameEventLog.LogCanShowSplashAd();
        GameData.IncreaseSession();
        IAds.I!.ShowInterstitial(_ => { }, "SplashAd");
    }

    /// <summary>Whether an ad may be shown now: not on the home screen, and not after an ad or a page that the game itself has opened.</summary>
    static bool MayShowAdOnReturn() =>
        GameEventLog.MayShowAdOnReturn
        && IAds.I is { MayInterrupt: true }
        && FirebaseRemoteConfigMgr.EnableSplashAd
        && GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowSplashAd
        && StateManager.I.CurrentStateName != "Home";
}
