using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Asks for a small ad that is heard while a level is played: never in the first level of a run, and not while one is taught.</summary>
public sealed class AudioAds : Feature
{
    readonly Game game = Game.Current;
    bool wasLevelStarted;
    /// <summary>The first look at the settings decides for the whole run.</summary>
    bool? isEnabled;
    Routine? asking;

    public AudioAds() => StateManager.I.PopUpOpened += popUp =>
    {
        if (popUp == "TimeUp") HideAudioAds();
    };

    public override void OnLevelStart(int level)
    {
        var isFirst = !wasLevelStarted;
        wasLevelStarted = true;
        isEnabled ??= AudioAdSettings.Current.IsEnabled;
        // It does not interrupt, so it goes on where the others are away for an hour.
        var areRemoved = !AdsManager.I.AreThere || GameData.IsRemovedAds();
        if (isFirst || isEnabled == false || level < FirebaseRemoteConfigMgr.LevelStartShowInter || areRemoved) return;
        asking?.Cancel();
        asking = game.Scope.Run(Ask(), "audio ad");
    }

    public override void OnLevelEnd(LevelResult result) => HideAudioAds();

    void HideAudioAds()
    {
        asking?.Cancel();
        game.Find<IAudioAds>()?.Remove();
    }

    IEnumerator<Wait> Ask()
    {
        yield return Wait.Until(() => !Gameplay.I.Mode.IsBusy);
        yield return Wait.Seconds(2);
        game.Find<IAudioAds>()?.Show("play", _ => { });
    }
}
