using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class GameManagerTests : IDisposable
{
    readonly Game game = new();
    readonly Hand hand;
    readonly Ads ads = new();
    readonly TemporaryFolder folder = new();

    sealed class Ads : IAds
    {
        public bool IsRemoved;
        public readonly List<string> Shown = [];
        public bool MayInterrupt => !IsRemoved && InterstitialTimer.I.IsOver;
        public void ShowInterstitial(Action<bool> callback, string reason) => Shown.Add(reason);
        public void ShowBannerOnEnter() { }
    }

    public GameManagerTests()
    {
        hand = new(game);
        game.Register<IAds>(ads);
        game.Register(new DataFolder(folder.Path));
        EmptyScreen.Register(game, "Home", "Game");
        game.Lasting.Add(new GameManager());
        _ = InterstitialTimer.I;
        GameData.SetLevel(9);
    }

    public void Dispose() => folder.Dispose();

    void Leave()
    {
        game.Pause(true);
        game.Pause(false);
    }

    [Theory]
    [InlineData("Game", 9, 31, false, 1)]
    [InlineData("Home", 9, 31, false, 0)]
    [InlineData("Game", 8, 31, false, 0)]
    [InlineData("Game", 9, 29, false, 0)]
    [InlineData("Game", 9, 31, true, 0)]
    public void Coming_back_to_a_level_may_be_met_with_an_ad(string screen, int level, float seconds, bool isRemoved, int expected)
    {
        StateManager.I.Begin(screen, enters: true);
        GameData.SetLevel(level);
        ads.IsRemoved = isRemoved;
        hand.Wait(seconds);
        Leave();
        Assert.Equal(expected, ads.Shown.Count);
        Assert.Equal(expected, new Stored<int>("session", 0, Fate.Device).Value);
    }

    [Fact]
    public void A_game_that_is_put_aside_is_not_heard()
    {
        game.Pause(true);
        Assert.True(Sounds.I.Mixer.Paused);
        game.Pause(false);
        Assert.False(Sounds.I.Mixer.Paused);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void What_was_switched_off_is_silent_at_once_and_after_the_next_start(bool hasSound, bool hasMusic)
    {
        GameData.SetIsSound(hasSound);
        GameData.SetIsMusic(hasMusic);
        Assert.Equal((hasSound, hasMusic), Heard());
        (Sounds.I.Mixer.Effects.Muted, Sounds.I.Music.IsOn) = (hasSound, !hasMusic);
        game.Lasting.Add(new GameManager());
        Assert.Equal((hasSound, hasMusic), Heard());

        static (bool, bool) Heard() => (!Sounds.I.Mixer.Effects.Muted, Sounds.I.Music.IsOn);
    }

    public static TheoryData<string, Action> WaysOut => new()
    {
        { "a page that the game opened", () => GameEventLog.SessionFlag = false },
        { "a video", () => AdsManager.I.ShowRewardVideo(_ => { }, "test") },
        { "where a tapped ad led", () => ((ScriptedNetwork)Game.Current.Get<IAdNetwork>()).Tell(AdFormat.Banner, AdEvent.Clicked, "banner") },
    };

    [Theory]
    [MemberData(nameof(WaysOut))]
    public void Coming_back_from_where_the_game_has_led_is_not(string from, Action lead)
    {
        game.Register<IAdNetwork>(new ScriptedNetwork { Revenues = { ["rewarded"] = 0.02 } });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        StateManager.I.Begin("Game", enters: true);
        Assert.True(hand.WaitUntil(AdsManager.I.IsRewardAvailable), from);
        lead();
        hand.Wait(31);
        Leave();
        Assert.Empty(ads.Shown);
        Leave();
        Assert.Equal(["SplashAd"], ads.Shown);
    }
}
