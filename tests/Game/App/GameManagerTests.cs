using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class GameManagerTests : IDisposable
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly RecordingAds ads = new();
    readonly TemporaryFolder folder = new();

    sealed class RecordingAds : IAds
    {
        public bool AreAdsRemoved;
        public readonly List<string> AdReasons = [];
        public bool MayInterrupt => !AreAdsRemoved && InterstitialTimer.I.HasMinTimePassed;
        public void ShowInterstitial(Action<bool> callback, string reason) => AdReasons.Add(reason);
        public void ShowBannerOnEnter() { }
    }

    public GameManagerTests()
    {
        input = new(game);
        game.Register<IAds>(ads);
        game.Register(new DataFolder(folder.Path));
        EmptyScreen.Register(game, "Home", "Game");
        game.Persistent.Add(new GameManager());
        _ = InterstitialTimer.I;
        GameData.SetLevel(9);
    }

    public void Dispose() => folder.Dispose();

    void LeaveAndReturn()
    {
        game.RaisePaused(true);
        game.RaisePaused(false);
    }

    [Theory]
    [InlineData("Game", 9, 31, false, 1)]
    [InlineData("Home", 9, 31, false, 0)]
    [InlineData("Game", 8, 31, false, 0)]
    [InlineData("Game", 9, 29, false, 0)]
    [InlineData("Game", 9, 31, true, 0)]
    public void Returning_to_a_level_shows_an_ad_only_if_one_is_due(
        string screen, int levelIndex, float seconds, bool areAdsRemoved, int expectedAdCount)
    {
        StateManager.I.ShowFirst(screen, callsOnEnter: true);
        GameData.SetLevel(levelIndex);
        ads.AreAdsRemoved = areAdsRemoved;
        input.Wait(seconds);
        LeaveAndReturn();
        Assert.Equal(expectedAdCount, ads.AdReasons.Count);
        Assert.Equal(expectedAdCount, new Stored<int>("session", 0, StorageScope.Device).Value);
    }

    [Fact]
    public void Paused_game_is_silent()
    {
        game.RaisePaused(true);
        Assert.True(Sounds.I.Mixer.Paused);
        game.RaisePaused(false);
        Assert.False(Sounds.I.Mixer.Paused);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Sound_and_music_settings_apply_at_once_and_after_a_restart(bool hasSound, bool hasMusic)
    {
        GameData.SetIsSound(hasSound);
        GameData.SetIsMusic(hasMusic);
        Assert.Equal((hasSound, hasMusic), GetSwitches());
        (Sounds.I.Mixer.Effects.Muted, Sounds.I.Music.IsOn) = (hasSound, !hasMusic);
        game.Persistent.Add(new GameManager());
        Assert.Equal((hasSound, hasMusic), GetSwitches());

        static (bool, bool) GetSwitches() => (!Sounds.I.Mixer.Effects.Muted, Sounds.I.Music.IsOn);
    }

    public static TheoryData<string, Action> PagesAndAdsOpenedByTheGame => new()
    {
        { "a page that the game opened", () => GameEventLog.MayShowAdOnReturn = false },
        { "a video", () => AdsManager.I.ShowRewardVideo(_ => { }, "test") },
        { "where a tapped ad led", () => ((ScriptedAdNetwork)Game.Current.Get<IAdNetwork>()).RaiseEvent(AdFormat.Banner, AdEvent.Clicked, "banner") },
    };

    [Theory]
    [MemberData(nameof(PagesAndAdsOpenedByTheGame))]
    public void Returning_from_a_page_or_an_ad_opened_by_the_game_shows_no_ad(string scenario, Action open)
    {
        game.Register<IAdNetwork>(new ScriptedAdNetwork { Revenues = { ["rewarded"] = 0.02 } });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Assert.True(input.WaitUntil(AdsManager.I.IsRewardAvailable), scenario);
        open();
        input.Wait(31);
        LeaveAndReturn();
        Assert.Empty(ads.AdReasons);
        LeaveAndReturn();
        Assert.Equal(["SplashAd"], ads.AdReasons);
    }
}
