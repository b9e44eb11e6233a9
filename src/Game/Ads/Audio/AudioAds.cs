using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Plays an audio ad in a level, but not in the first one after the start of the game, nor during a lesson.</summary>
public sealed class AudioAds : Feature
{
    readonly Game game = Game.Current;
    bool wasLevelStarted;
    /// <summary>Read once: later changes of the settings apply when the game is restarted.</summary>
    bool? isEnabled;
    Routine? pending;

    public AudioAds() => StateManager.I.PopUpOpened += popUp =>
    {
        if (popUp == "TimeUp") HideAudioAds();
    };

    public override void OnLevelStart(int level)
    {
        var isFirst = !wasLevelStarted;
        wasLevelStarted = true;
        isEnabled ??= AudioAdSettings.Current.IsEnabled;
        // Ignores a time without ads, because audio ads do not interrupt the game.
        var areRemoved = !AdsManager.I.IsSupported || GameData.IsRemovedAds();
        if (isFirst || isEnabled == false || level < FirebaseRemoteConfigMgr.LevelStartShowInter || areRemoved) return;
        pending?.Cancel();
        pending = game.Scope.Run(PlayWhenReady(), "audio ad");
    }

    public override void OnLevelEnd(LevelResult result) => HideAudioAds();

    void HideAudioAds()
    {
        pending?.Cancel();
        game.Find<IAudioAds>()?.Remove();
    }

    IEnumerator<Wait> PlayWhenReady()
    {
        yield return Wait.Until(() => !Gameplay.I.Mode.IsBusy);
        yield return Wait.Seconds(2);
        game.Find<IAudioAds>()?.Show("play", _ => { });
    }
}
