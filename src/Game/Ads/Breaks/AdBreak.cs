using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>A break in the middle of a long level, announced for some seconds: only where the settings want it, which they usually do not.</summary>
public sealed class AdBreak : Feature
{
    readonly Game game = Game.Current;
    Routine? waiting;

    internal AdBreakCountDown Panel => field ??= game.Lasting.Add(new AdBreakCountDown());

    public override void OnLevelStart(int level)
    {
        if (FirebaseRemoteConfigMgr.HasAdBreaks && level >= FirebaseRemoteConfigMgr.LevelStartShowAdBreak)
            waiting = game.Scope.Run(Watch(), "ad break");
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (waiting is null) return;
        waiting.Cancel();
        waiting = null;
        Panel.ResetAll(isAnimated: true);
    }

    IEnumerator<Wait> Watch()
    {
        while (true)
        {
            yield return Wait.Until(IsDue);
            yield return Panel.Show();
            Panel.ResetAll(isAnimated: true);
            // Whoever has opened something meanwhile is not torn out of it.
            if (IsDue())
            {
                GameEventLog.LogStartAdbreak();
                AdsManager.I.ShowInterstitial(_ => GameEventLog.LogFinishAdbreak(), "AdBreak");
            }
            yield return Wait.Seconds(1);
        }
    }

    static bool IsDue() => InterstitialTimer.I.Seconds > FirebaseRemoteConfigMgr.TimeBetween2IntersGameplay && AdsManager.I.IsInterstitialAvailable()
        && !AdsManager.I.IsAdsRemoved() && Gameplay.I.Mode is { CanPause: true, IsBusy: false } && !StateManager.I.IsPopUpShowing;
}
