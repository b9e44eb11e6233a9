using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AudioAdTests
{
    [Theory]
    [InlineData("""{ "enable": true, "start_level": 12, "pacing": 120 }""", 11, true)]
    [InlineData("""{ "enable": true, "start_level": 13, "pacing": 120 }""", 11, false)]
    [InlineData("""{ "enable": true }""", 8, false)]
    [InlineData("""{ "enable": "perhaps" }""", 11, false)]
    [InlineData("", 11, false)]
    public void Audio_ad_plays_from_the_second_level_of_a_session_on_if_settings_allow_it(string settings, int levelIndex, bool isAdExpected)
    {
        using var mutedLog = Log.Capture(_ => { });
        using var fresh = new FreshGame();
        var (game, input) = (fresh.Game, fresh.Input);
        game.Register<IRemoteConfiguration>(new Settings { ["AudioAdSettings"] = settings });
        GameData.SetLevel(levelIndex);
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        var audioAds = game.Get<IAudioAds>();
        for (var i = 0; i < 2; i++)
        {
            Assert.False(audioAds.IsPlaying);
            Gameplay.I.PlayGame("play_next", 0);
            input.Wait(5.5f);
        }
        Assert.Equal(isAdExpected, audioAds.IsPlaying);

        Gameplay.I.OnFailedLevel();
        Assert.True(input.WaitUntil(() => !audioAds.IsPlaying, 3));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Audio_ad_waits_for_the_end_of_a_lesson_and_stops_before_another_ad(bool isVideo)
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["AudioAdSettings"] = """{ "enable": true }""", ["LevelStartShowInter"] = "1" });
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(8);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        var audioAds = fresh.Game.Get<IAudioAds>();
        for (var i = 0; i < 2; i++)
        {
            Gameplay.I.PlayGame("play_next", 0);
            Assert.True(fresh.Input.WaitUntil(() => GameController.I.Lessons.IsLessonRunning));
            fresh.Input.Wait(4);
        }
        Assert.False(audioAds.IsPlaying);
        new SimulatedNewcomer(fresh.Game).PlayUntil(() => !GameController.I.Lessons.IsLessonRunning, maxSeconds: 20);
        Assert.True(fresh.Input.WaitUntil(() => audioAds.IsPlaying));

        fresh.Input.Wait(1);
        if (isVideo) AdsManager.I.ShowRewardVideo(_ => { }, "test");
        else AdsManager.I.ShowInterstitial(_ => { }, "test");
        // An interstitial is announced for one second. The audio ad must stop before the interstitial appears.
        fresh.Input.Wait(0.95f);
        Assert.False(audioAds.IsPlaying);
    }

    [Fact]
    public void Audio_ad_repeats_after_its_interval_unless_ads_were_removed()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["AudioAdSettings"] = """{ "enable": true, "pacing": 60 }""" });
        GameData.SetLevel(11);
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.Equal("no yes no", string.Join(' ', StartLevelAndCheckAd(), StartLevelAndCheckAd(), StartLevelAndCheckAd()));
        fresh.Input.Wait(60);
        Assert.Equal("yes", StartLevelAndCheckAd());
        fresh.Input.Wait(60);
        GameData.SetRemoveAds();
        Assert.Equal("no", StartLevelAndCheckAd());

        string StartLevelAndCheckAd()
        {
            Gameplay.I.PlayGame("", 0.6f);
            fresh.Input.Wait(7);
            return fresh.Game.Get<IAudioAds>().IsPlaying ? "yes" : "no";
        }
    }
}
