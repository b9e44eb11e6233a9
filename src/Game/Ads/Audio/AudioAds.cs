using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Ads;

/// <summary>Requests audio ads in levels, except in the first one after the game was started.</summary>
public sealed class AudioAds : Feature
{
    readonly Game game = Game.Current;
    bool hasStartedLevel;
    /// <summary>Whether the settings enabled audio ads when the first level started; null before that.</summary>
    bool? isEnabled;
    Routine? adRoutine;

    public AudioAds() => StateManager.I.PopUpOpened += popUpName =>
    {
        if (popUpName == StateTimeUp.Id) HideAudioAds();
    };

    public override void OnLevelStart(int level)
    {
        var isFirst = !hasStartedLevel;
        hasStartedLevel = true;
        isEnabled ??= AudioAdSettings.Current.IsEnabled;
        // A reward of ad-free time does not stop audio ads, because they do not interrupt the game.
        var areAdsRemoved = !AdsManager.I.IsSupported || GameData.IsRemovedAds();
        if (isFirst || isEnabled == false || level < FirebaseRemoteConfigMgr.LevelStartShowInter || areAdsRemoved) return;
        adRoutine?.Cancel();
        adRoutine = game.Scope.Run(PlayWhenReady(), "audio ad");
    }

    public override void OnLevelEnd(LevelResult result) => HideAudioAds();

    void HideAudioAds()
    {
        adRoutine?.Cancel();
        game.Find<IAudioAds>()?.Stop();
    }

    IEnumerator<Wait> PlayWhenReady()
    {
        yield return Wait.Until(() => !Gameplay.I.Mode.IsBusy);
        yield return Wait.Seconds(2);
        game.Find<IAudioAds>()?.Show("play", _ => { });
    }
}
