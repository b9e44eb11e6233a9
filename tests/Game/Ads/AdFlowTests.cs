using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Ads from the request to the answer, whatever the network makes of them.</summary>
public sealed class AdRoadTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly ScriptedNetwork network = new() { Revenues = { ["interstitial"] = 0.01, ["rewarded"] = 0.02 } };
    readonly List<bool> answers = [];

    public AdRoadTests()
    {
        hand = new(game);
        game.Register<IAdNetwork>(network);
        game.Lasting.Add(new StateManager());
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        hand.Wait(2.5f);
    }

    void ShowInterstitial() => AdsManager.I.ShowInterstitial(answers.Add, "test");

    void ShowVideo() => AdsManager.I.ShowRewardVideo(answers.Add, "test");

    public static TheoryData<string, Action<AdRoadTests>, bool> Interstitials => new()
    {
        { "shown and closed", _ => { }, true },
        { "cannot be displayed", test => test.network.Show = [AdEvent.DisplayFailed], false },
        { "nothing answers", test => test.network.Show = [], false },
        { "it hangs once it is displayed", test => test.network.Show = [AdEvent.Displayed], false },
        { "ads were removed", _ => AdsManager.I.PurchaseRemoveAds(), false },
        { "ads are removed while it is announced", test => test.game.Scope.After(0.5f, AdsManager.I.PurchaseRemoveAds), false },
        { "they were removed for a while", _ => AdsManager.TimeWithoutAds.Grant(60, "test"), false },
        { "that while is over", _ =>
            {
                AdsManager.TimeWithoutAds.Grant(60, "test");
                TimeServerManager.I.TestOffset = TimeSpan.FromMinutes(61);
            }, true
        },
        { "something else is waited for", _ => RestorePanel.I.Show("LOADING"), false },
    };

    [Theory]
    [MemberData(nameof(Interstitials))]
    public void An_interstitial_answers_once_and_brings_its_coins_when_it_was_shown(string why, Action<AdRoadTests> prepare, bool isShown)
    {
        prepare(this);
        ShowInterstitial();
        hand.Wait(12);
        Assert.True(answers is [var answer] && answer == isShown, $"{string.Join(' ', answers)}: {why}");
        Assert.Equal(isShown ? 1010 : 1000, GameData.GetGem());
        Assert.False(Sounds.I.Mixer.Paused);
    }

    [Theory]
    [InlineData(9, 31, true, 0)]
    [InlineData(10, 26, true, 0)]
    [InlineData(10, 31, true, 1)]
    [InlineData(10, 31, false, 1)]
    public void On_the_way_from_screen_to_screen_an_ad_comes_now_and_then_and_the_way_goes_on(int level, float seconds, bool succeeds, int expected)
    {
        if (!succeeds) network.Show = [AdEvent.DisplayFailed];
        GameData.SetLevel(level - 1);
        InterstitialTimer.I.Restart();
        hand.Wait(5);
        // After a video, too, there is peace for a while.
        ShowVideo();
        hand.Wait(seconds);
        network.Shows.Clear();
        var steps = 0;
        for (var i = 0; i < 2; i++)
        {
            InterstitialGate.Then("WinNext", () => steps++);
            hand.Wait(3);
        }
        Assert.Equal((2, expected, false), (steps, network.Shows.Count, StateManager.I.IsShielded));
        Assert.Equal(expected > 0 && succeeds, InterstitialGate.DidShow);
    }

    [Fact]
    public void A_second_interstitial_is_refused_while_the_first_is_announced()
    {
        ShowInterstitial();
        ShowInterstitial();
        Assert.Equal([false], answers);
        hand.Wait(2);
        Assert.Equal([false, true], answers);
        Assert.Single(network.Shows);
    }

    public static TheoryData<string, AdEvent[], bool> Videos => new()
    {
        { "watched to its end", [AdEvent.Displayed, AdEvent.RewardReceived, AdEvent.Hidden], true },
        { "closed early", [AdEvent.Displayed, AdEvent.Hidden], false },
        { "cannot be displayed", [AdEvent.DisplayFailed], false },
        { "nothing answers", [], false },
    };

    [Theory]
    [MemberData(nameof(Videos))]
    public void A_video_answers_once_whether_it_was_watched(string why, AdEvent[] events, bool isWatched)
    {
        network.Show = events;
        ShowVideo();
        Assert.Empty(answers);
        hand.Wait(12);
        Assert.True(answers is [var answer] && answer == isWatched, $"{string.Join(' ', answers)}: {why}");
        Assert.Equal(isWatched ? 1 : 0, AdsManager.I.GetRewardAdsViewNumber());
    }

    [Fact]
    public void An_end_that_comes_too_late_pays_nobody_but_lets_the_next_ad_be_shown()
    {
        network.Show = [AdEvent.Displayed];
        ShowVideo();
        hand.Wait(12);
        Assert.False(AdsManager.I.IsRewardAvailable());
        ShowVideo();
        hand.Wait();
        Assert.Equal([false, false], answers);

        network.Show = [AdEvent.RewardReceived, AdEvent.Hidden];
        foreach (var what in network.Show) network.Tell(AdFormat.Rewarded, what, "rewarded");
        hand.Wait();
        Assert.Equal([false, false], answers);
        Assert.True(hand.WaitUntil(AdsManager.I.IsRewardAvailable));
        ShowVideo();
        hand.Wait();
        Assert.Equal([false, false, true], answers);
    }

    [Fact]
    public void A_network_that_showed_nothing_is_asked_again()
    {
        network.Show = [];
        ShowVideo();
        hand.Wait(12);
        network.Show = [AdEvent.Displayed, AdEvent.RewardReceived, AdEvent.Hidden];
        Assert.True(hand.WaitUntil(AdsManager.I.IsRewardAvailable));
        ShowVideo();
        hand.Wait();
        Assert.Equal([false, true], answers);
    }

    [Fact]
    public void The_next_ad_loads_as_soon_as_one_is_over()
    {
        Assert.Equal(["interstitial", "rewarded"], network.Loads.Select(load => load.Unit));
        ShowVideo();
        hand.Wait();
        ShowVideo();
        hand.Wait();
        Assert.Equal([true, true], answers);
    }
}
