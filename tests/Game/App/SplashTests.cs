using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class SplashTests : IDisposable
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly TemporaryFolder folder = new();
    readonly UnreliableSettings settings = new();
    readonly List<string> calls = [];
    int screenFailuresLeft;
    bool entryFails;

    sealed class UnreliableSettings : IRemoteConfiguration
    {
        public bool IsResponding { get; set; } = true;

        public void Fetch(Action<bool> onFetched)
        {
            if (IsResponding) Game.Current.Post(() => onFetched(true));
        }

        public string? Get(string key) => null;
    }

    sealed class UnreliableScene(List<string> calls, int failures = 0) : Scene("Main")
    {
        int failuresLeft = failures;

        protected internal override Node Build()
        {
            if (failuresLeft-- > 0) throw new InvalidOperationException("broken on purpose");
            calls.Add("main scene");
            return new();
        }
    }

    sealed class RecordingScreen(List<string> calls, bool entryFails) : GameState
    {
        protected override void OnCreate()
        {
            Add(new PlaceView(Places.I.Home));
            Add(new SafeArea());
        }

        public override void OnEnter(bool isAnimated)
        {
            calls.Add($"{Name} entered");
            if (entryFails) throw new InvalidOperationException("broken on purpose");
        }

        public override void OnKeyBack() => calls.Add("back");
    }

    sealed class RecordingAds(List<string> calls) : IAds
    {
        public bool MayInterrupt => false;
        public void ShowInterstitial(Action<bool> callback, string reason) => callback(false);
        public void ShowBannerOnEnter() => calls.Add("banner shown");
    }

    sealed class FeatureAtHome(string? reason) : Feature
    {
        public override string? ReasonToGoHome => reason;
    }

    public SplashTests()
    {
        input = new(game);
        game.Register(new DataFolder(folder.Path));
        game.Register<IRemoteConfiguration>(settings);
        var screens = game.Persistent.Add(new StateManager());
        screens.Transition = game.Persistent.Add(new PetalTransition { Layer = Layers.Transition });
        foreach (var name in new[] { "Home", "Game" })
            screens.AddState(name,
                () => screenFailuresLeft-- > 0 ? throw new InvalidOperationException("broken on purpose") : new RecordingScreen(calls, entryFails));
    }

    public void Dispose() => folder.Dispose();

    Splash ShowSplash(int failures = 0, Func<bool>? mustWait = null) => game.Persistent.Add(new Splash(new UnreliableScene(calls, failures))
    {
        MustWaitForConsent = mustWait ?? (() => false),
        PlayLevel = () => calls.Add("first level"),
    });

    double MeasureTimeUntil(string call)
    {
        var start = game.Clock.Game;
        Assert.True(input.WaitUntil(() => calls.Contains(call), 20), $"\"{call}\" was not called");
        return game.Clock.Game - start;
    }

    [Theory]
    [InlineData(true, 0, 1.6)]
    [InlineData(false, 0, 5.6)]
    [InlineData(true, 3, 3)]
    [InlineData(false, 7, 7)]
    public void First_screen_waits_for_consent_and_for_a_limited_time_for_settings(bool hasSettings, float consentTime, double expected)
    {
        GameData.SetLevel(5);
        settings.IsResponding = hasSettings;
        var splash = ShowSplash(mustWait: () => game.Clock.Game < consentTime);
        Assert.Equal(expected, MeasureTimeUntil("main scene"), tolerance: 0.15);
        input.Wait(1);
        input.Press(Key.Back);
        Assert.Equal(0.5, MeasureTimeUntil("Home entered"), tolerance: 0.1);
        input.Wait(1);
        Assert.False(splash.IsAlive);
        Assert.Equal(["main scene", "Home entered"], calls);
        input.Press(Key.Back);
        Assert.Equal("back", calls[^1]);
    }

    [Fact]
    public void Only_the_first_start_is_a_first_session()
    {
        GameData.SetLevel(5);
        List<bool> firstSessionFlags = [];
        for (var start = 0; start < 3; start++)
        {
            ShowSplash();
            input.Wait(5);
            firstSessionFlags.Add(GameData.IsFirstSession());
        }
        Assert.Equal([true, false, false], firstSessionFlags);
        Assert.Equal(2, new Stored<int>("QL_FirstSession", 0, StorageScope.Device).Value);
    }

    [Fact]
    public void New_player_accepts_the_terms_and_starts_directly_in_the_first_level()
    {
        var splash = ShowSplash();
        input.Wait(30);
        Assert.Empty(calls);
        input.Tap(splash.Find<PushButton>("ACCEPT")!);
        Assert.Equal(0.6, MeasureTimeUntil("first level"), tolerance: 0.15);
        input.Wait(3);
        Assert.Equal(["main scene", "first level"], calls);
        Assert.Equal("Game", StateManager.I.CurrentStateName);
        Assert.False(splash.IsAlive);
        Assert.False(GameData.IsFirstSplash());
    }

    [Theory]
    [InlineData(null, "first level")]
    [InlineData("A gift awaits you at home!", "Home entered")]
    public void Unfinished_level_continues_at_once_unless_something_awaits_the_player_at_home(string? reason, string expectedCall)
    {
        GameData.SetLevel(5);
        GameData.SaveGame("a level");
        Features.I.Add(new FeatureAtHome(reason));
        ShowSplash();
        input.Wait(5);
        Assert.Equal(["main scene", expectedCall], calls);
    }

    [Fact]
    public void Controls_of_the_home_screen_fade_in_while_its_place_stays_opaque()
    {
        GameData.SetLevel(5);
        SafeArea.BottomInset = 120;
        var splash = ShowSplash();
        MeasureTimeUntil("Home entered");
        var home = StateManager.I.CurrentState!;
        List<(float Alpha, float Margin)> frames = [];
        while (splash.IsAlive)
        {
            input.Wait(InputSimulator.FrameSeconds);
            Assert.Null(splash.Find<PlaceView>());
            Assert.Equal(1, home.Alpha * home.Find<PlaceView>()!.Alpha);
            frames.Add((home.Find<SafeArea>()!.Alpha, home.Find<PlaceView>()!.BottomMargin));
        }
        Assert.Contains(frames, frame => frame is { Alpha: > 0 and < 1, Margin: > 0 and < 120 });
        Assert.Equal((1, 120), frames[^1]);
    }

    [Fact]
    public void Banner_is_shown_when_the_home_screen_appears()
    {
        GameData.SetLevel(5);
        game.Register<IAds>(new RecordingAds(calls));
        ShowSplash();
        MeasureTimeUntil("Home entered");
        Assert.Equal("banner shown", calls[^1]);
    }

    [Theory]
    [InlineData(1, 0, false)]
    [InlineData(0, 1, false)]
    [InlineData(1, 0, true)]
    [InlineData(0, 1, true)]
    public void Failed_start_or_restart_offers_to_try_again(int sceneFailures, int screenFailures, bool isRestart)
    {
        using var mutedLog = Log.Capture(_ => { });
        GameData.SetLevel(5);
        screenFailuresLeft = screenFailures;
        Canvas cover = isRestart ? game.Persistent.Add(new RestartTransition(new UnreliableScene(calls, sceneFailures))) : ShowSplash(sceneFailures);
        input.Wait(5);
        calls.Remove("main scene");
        Assert.Empty(calls);
        input.Tap(cover.Find<PushButton>("TRY AGAIN")!);
        MeasureTimeUntil("Home entered");
    }

    [Fact]
    public void Home_screen_remains_usable_if_entering_it_fails()
    {
        using var mutedLog = Log.Capture(_ => { });
        GameData.SetLevel(5);
        entryFails = true;
        var splash = ShowSplash();
        MeasureTimeUntil("Home entered");
        input.Wait(1);
        Assert.False(splash.IsAlive);
        input.Press(Key.Back);
        Assert.Equal("back", calls[^1]);
    }
}
