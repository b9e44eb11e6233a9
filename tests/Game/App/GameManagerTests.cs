using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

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
        public bool IsAdsRemoved() => IsRemoved;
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

    [Fact]
    public void Coming_back_from_a_page_that_the_game_opened_is_not()
    {
        StateManager.I.Begin("Game", enters: true);
        hand.Wait(31);
        GameEventLog.SessionFlag = false;
        Leave();
        Assert.Empty(ads.Shown);
        Leave();
        Assert.Equal(["SplashAd"], ads.Shown);
    }
}
