using System.Numerics;
using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class RewardedVideoTests
{
    const float MaxSecondsUntilResult = 8;

    readonly Game game = new();
    readonly InputSimulator input;
    readonly List<string> events = [];
    readonly List<bool> results = [];

    public RewardedVideoTests()
    {
        input = new(game);
        var network = new LocalAdNetwork();
        game.Register<IAdNetwork>(network);
        game.Register<IRewardedVideos>(AdsManager.I);
        network.AdEventRaised += (_, adEvent, _) => events.Add($"{adEvent}");
        game.Persistent.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[1000]))));
        EmptyScreen.Register(game, "Shop").ShowFirst("Shop", callsOnEnter: true);
    }

    void LoadVideo()
    {
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(input.WaitUntil(AdsManager.I.IsRewardAvailable, 4));
        events.Clear();
    }

    void ShowVideo() => AdsManager.I.ShowRewardVideo(wasWatched =>
    {
        Assert.Same(game, Game.Current);
        results.Add(wasWatched);
    }, "test");

    /// <summary>Taps the position of the video's close button.</summary>
    void TapClose() => input.Tap(new Vector2(997, 84));

    [Fact]
    public void Completed_video_is_rewarded_even_if_the_screen_that_showed_it_is_gone()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        for (var i = 0; i < 3; i++)
        {
            LoadVideo();
            ShowVideo();
            Assert.Empty(events);
            StateManager.I.CurrentState!.Destroy();
            input.Wait(Film.Length);
            Assert.Empty(results);
            input.Wait(MaxSecondsUntilResult - Film.Length);
            Assert.Equal([true], results);
            Assert.Equal(["Displayed", "RevenuePaid", "RewardReceived", "Hidden"], events[..4]);
            results.Clear();
        }
        Assert.Empty(errors);
    }

    public static TheoryData<string, Action<RewardedVideoTests>> UnwatchedVideoScenarios => new()
    {
        { "no network was started", test => test.ShowVideo() },
        { "none has loaded yet", test =>
            {
                AdsManager.I.Init();
                test.ShowVideo();
            }
        },
        { "it is closed early", test =>
            {
                test.LoadVideo();
                test.ShowVideo();
                test.input.Wait(2);
                test.TapClose();
                test.TapClose();
            }
        },
        { "it is left with the back key in its last moment", test =>
            {
                test.LoadVideo();
                test.ShowVideo();
                test.input.Wait(Film.Length - 0.1f);
                test.input.Press(Key.Back);
            }
        },
    };

    [Theory]
    [MemberData(nameof(UnwatchedVideoScenarios))]
    public void Video_not_watched_to_its_end_is_not_rewarded(string scenario, Action<RewardedVideoTests> showVideo)
    {
        showVideo(this);
        Assert.Empty(results);
        input.Wait(MaxSecondsUntilResult);
        Assert.True(results is [false], $"{results.Count} answers when {scenario}");
    }

    [Theory]
    [InlineData(Film.Length - 0.5f, false)]
    [InlineData(Film.Length + 0.5f, true)]
    [InlineData(Film.Length + 1.5f, true)]
    public void Closing_the_window_pays_the_reward_only_if_the_video_has_ended(float seconds, bool isWatched)
    {
        LoadVideo();
        ShowVideo();
        input.Wait(seconds);
        Assert.Empty(results);
        game.Close();
        Assert.Equal([isWatched], results);
    }

    [Fact]
    public void Closing_the_window_before_the_result_is_reported_does_not_cost_the_reward()
    {
        LoadVideo();
        ShowVideo();
        var hasResumed = false;
        game.Paused += isPaused => hasResumed = !isPaused;
        Assert.True(input.WaitUntil(() => hasResumed, MaxSecondsUntilResult));
        Assert.Empty(results);
        game.Close();
        Assert.Equal([true], results);
    }

    [Fact]
    public void Second_video_is_rejected_while_one_plays_but_its_callback_can_show_the_next()
    {
        LoadVideo();
        AdsManager.I.ShowRewardVideo(wasWatched =>
        {
            results.Add(wasWatched);
            ShowVideo();
        }, "first");
        ShowVideo();
        input.Wait(MaxSecondsUntilResult);
        Assert.Equal([false, true], results);
        input.Wait(MaxSecondsUntilResult);
        Assert.Equal([false, true, true], results);
        Assert.Equal(2, events.Count(adEvent => adEvent == "Displayed"));
    }

    [Fact]
    public void Double_tap_on_the_button_pays_once_and_the_next_tap_shows_another_video()
    {
        var button = new VideoButton("FREE") { Y = 900, OnClick = () => RewardedVideo.Watch("test", results.Add) };
        StateManager.I.CurrentState!.Add(button);
        LoadVideo();
        input.Wait(0.1f);
        input.Tap(button);
        input.Tap(button);
        input.Wait(MaxSecondsUntilResult);
        Assert.Equal([true], results);
        input.Tap(button);
        input.Wait(MaxSecondsUntilResult);
        Assert.Equal([true, true], results);
    }
}
