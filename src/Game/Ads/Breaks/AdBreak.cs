using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Shows ads during levels, each after a countdown.</summary>
public sealed class AdBreak : Feature
{
    readonly Game game = Game.Current;
    Routine? adRoutine;

    internal AdBreakCountDown Panel => field ??= game.Persistent.Add(new AdBreakCountDown());

    public override void OnLevelStart(int level)
    {
        if (FirebaseRemoteConfigMgr.HasAdBreaks && level >= FirebaseRemoteConfigMgr.LevelStartShowAdBreak)
            adRoutine = game.Scope.Run(ShowWhenDue(), "ad break");
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (adRoutine is null) return;
        adRoutine.Cancel();
        adRoutine = null;
        Panel.ResetAll(isAnimated: true);
    }

    IEnumerator<Wait> ShowWhenDue()
    {
        while (true)
        {
            yield return Wait.Until(IsDue);
            yield return Panel.Show();
            Panel.ResetAll(isAnimated: true);
            // Check again: the player may have opened a popup during the countdown.
            if (IsDue())
            {
                GameEventLog.LogStartAdbreak();
                AdsManager.I.ShowInterstitial(_ => GameEventLog.LogFinishAdbreak(), "AdBreak");
            }
            yield return Wait.Seconds(1);
        }
    }

    static bool IsDue() => InterstitialTimer.I.Seconds > FirebaseRemoteConfigMgr.MinSecondsBeforeAdBreak && AdsManager.I.IsInterstitialAvailable()
        && !AdsManager.I.IsAdsRemoved() && Gameplay.I.Mode is { CanPause: true, IsBusy: false } && !StateManager.I.IsPopUpShowing;
}
