using System.Numerics;
using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class RewardedVideoTests
{
    const float Whole = 8;

    readonly Game game = new();
    readonly Hand hand;
    readonly List<string> told = [];
    readonly List<bool> answers = [];

    public RewardedVideoTests()
    {
        hand = new(game);
        var films = new LocalAdNetwork();
        game.Register<IAdNetwork>(films);
        game.Register<IRewardedVideos>(AdsManager.I);
        films.Happened += (_, what, _) => told.Add($"{what}");
        game.Lasting.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[1000]))));
        EmptyScreen.Register(game, "Shop").Begin("Shop", enters: true);
    }

    void Load()
    {
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(hand.WaitUntil(AdsManager.I.IsRewardAvailable, 4));
        told.Clear();
    }

    void Ask() => AdsManager.I.ShowRewardVideo(wasWatched =>
    {
        Assert.Same(game, Game.Current);
        answers.Add(wasWatched);
    }, "test");

    /// <summary>The film's own player is not ours to see, but its cross is where every cross is.</summary>
    void TapCross() => hand.Tap(new Vector2(997, 84));

    [Fact]
    public void Every_film_is_rewarded_once_it_is_over_even_when_the_screen_that_asked_has_gone()
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        for (var i = 0; i < 3; i++)
        {
            Load();
            Ask();
            Assert.Empty(told);
            StateManager.I.CurrentState!.Destroy();
            hand.Wait(Film.Length);
            Assert.Empty(answers);
            hand.Wait(Whole - Film.Length);
            Assert.Equal([true], answers);
            Assert.Equal(["Displayed", "RevenuePaid", "RewardReceived", "Hidden"], told[..4]);
            answers.Clear();
        }
        Assert.Empty(faults);
    }

    public static TheoryData<string, Action<RewardedVideoTests>> Refusals => new()
    {
        { "no network was started", test => test.Ask() },
        { "none has loaded yet", test =>
            {
                AdsManager.I.Init();
                test.Ask();
            }
        },
        { "it is closed early", test =>
            {
                test.Load();
                test.Ask();
                test.hand.Wait(2);
                test.TapCross();
                test.TapCross();
            }
        },
        { "it is left with the back key in its last moment", test =>
            {
                test.Load();
                test.Ask();
                test.hand.Wait(Film.Length - 0.1f);
                test.hand.Press(Key.Back);
            }
        },
    };

    [Theory]
    [MemberData(nameof(Refusals))]
    public void Without_a_whole_film_the_answer_is_no(string why, Action<RewardedVideoTests> ask)
    {
        ask(this);
        Assert.Empty(answers);
        hand.Wait(Whole);
        Assert.True(answers is [false], $"{answers.Count} answers when {why}");
    }

    [Theory]
    [InlineData(Film.Length - 0.5f, false)]
    [InlineData(Film.Length + 0.5f, true)]
    [InlineData(Film.Length + 1.5f, true)]
    public void Who_closes_the_window_while_being_thanked_has_earned_the_reward(float seconds, bool isWatched)
    {
        Load();
        Ask();
        hand.Wait(seconds);
        Assert.Empty(answers);
        game.Close();
        Assert.Equal([isWatched], answers);
    }

    [Fact]
    public void So_has_who_closes_it_right_behind_the_film()
    {
        Load();
        Ask();
        var isBack = false;
        game.Paused += isAside => isBack = !isAside;
        Assert.True(hand.WaitUntil(() => isBack, Whole));
        Assert.Empty(answers);
        game.Close();
        Assert.Equal([true], answers);
    }

    [Fact]
    public void Asking_twice_shows_one_film_and_an_answer_may_ask_for_the_next()
    {
        Load();
        AdsManager.I.ShowRewardVideo(wasWatched =>
        {
            answers.Add(wasWatched);
            Ask();
        }, "first");
        Ask();
        hand.Wait(Whole);
        Assert.Equal([false, true], answers);
        hand.Wait(Whole);
        Assert.Equal([false, true, true], answers);
        Assert.Equal(2, told.Count(what => what == "Displayed"));
    }

    [Fact]
    public void A_double_tap_on_the_button_pays_once_and_the_next_tap_is_heard()
    {
        var button = new VideoButton("FREE") { Y = 900, OnClick = () => RewardedVideo.Watch("test", answers.Add) };
        StateManager.I.CurrentState!.Add(button);
        Load();
        hand.Wait(0.1f);
        hand.Tap(button);
        hand.Tap(button);
        hand.Wait(Whole);
        Assert.Equal([true], answers);
        hand.Tap(button);
        hand.Wait(Whole);
        Assert.Equal([true, true], answers);
    }
}
