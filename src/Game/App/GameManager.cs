using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Fetches the configuration when the game starts. Can show an ad when the player returns to the game.</summary>
public sealed class GameManager : Node
{
    protected override void OnCreate()
    {
        Add(new ForceInternetChecker());
        _ = ForceUpdateChecker.I;
        GameData.ApplySoundSettings();
        FirebaseRemoteConfigMgr.Fetch();
        Game.Paused += OnPaused;
        SaveGameManager.I.Load();
    }

    protected override void OnDestroy() => Game.Paused -= OnPaused;

    static void OnPaused(bool isPaused)
    {
        Sounds.I.Mixer.Paused = isPaused;
        if (isPaused) return;
        if (!CanShowAdNow())
        {
            GameEventLog.MayShowAdOnReturn = true;
            return;
        }
        GameEventLog.LogCanShowSplashAd();
        GameData.IncreaseSession();
        IAds.I!.ShowInterstitial(_ => { }, "SplashAd");
    }

    /// <summary>Whether an ad may be shown, now that the player has returned to the game.</summary>
    static bool CanShowAdNow() =>
        GameEventLog.MayShowAdOnReturn
        && IAds.I is { MayInterrupt: true }
        && FirebaseRemoteConfigMgr.EnableSplashAd
        && GameData.LevelNumber >= FirebaseRemoteConfigMgr.LevelStartShowSplashAd
        && StateManager.I.CurrentStateName != "Home";
}
