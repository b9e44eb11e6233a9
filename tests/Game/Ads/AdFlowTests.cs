using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Requests ads from a simulated ad network, and checks the result that the game reports.</summary>
public sealed class AdFlowTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly ScriptedAdNetwork network = new() { Revenues = { ["interstitial"] = 0.01, ["rewarded"] = 0.02 } };
    readonly List<bool> results = [];

    public AdFlowTests()
    {
        input = new(game);
        game.Register<IAdNetwork>(network);
        game.Persistent.Add(new StateManager());
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        input.Wait(2.5f);
    }

    void ShowInterstitial() => AdsManager.I.ShowInterstitial(results.Add, "test");

    void ShowVideo() => AdsManager.I.ShowRewardVideo(results.Add, "test");

    public static TheoryData<string, Action<AdFlowTests>, bool> InterstitialScenarios => new()
    {
        { "shown and closed", _ => { }, true },
        { "cannot be displayed", test => test.network.ShowEvents = [AdEvent.DisplayFailed], false },
        { "nothing answers", test => test.network.ShowEvents = [], false },
        { "it hangs once it is displayed", test => test.network.ShowEvents = [AdEvent.Displayed], false },
        { "ads were removed", _ => AdsManager.I.PurchaseRemoveAds(), false },
        { "ads are removed while it is announced", test => test.game.Scope.After(0.5f, AdsManager.I.PurchaseRemoveAds), false },
        { "they were removed for a while", _ => AdsManager.AdFreeTimeReward.Grant(60, "test"), false },
        { "that while is over", _ =>
            {
                AdsManager.AdFreeTimeReward.Grant(60, "test");
                TimeServerManager.I.TestOffset = TimeSpan.FromMinutes(61);
            }, true
        },
        { "something else is waited for", _ => RestorePanel.I.Show("LOADING"), false },
    };

    [Theory]
    [MemberData(nameof(InterstitialScenarios))]
    public void Interstitial_reports_its_result_once_and_pays_coins_only_after_its_end(string scenario, Action<AdFlowTests> prepare, bool hasEnded)
    {
        prepare(this);
        ShowInterstitial();
        input.Wait(12);
        Assert.True(results is [var result] && result == hasEnded, $"{string.Join(' ', results)}: {scenario}");
        Assert.Equal(hasEnded ? 1010 : 1000, GameData.GetGem());
        Assert.False(Sounds.I.Mixer.Paused);
    }

    [Theory]
    [InlineData(9, 31, true, 0)]
    [InlineData(10, 26, true, 0)]
    [InlineData(10, 31, true, 1)]
    [InlineData(10, 31, false, 1)]
    public void Interstitial_is_shown_only_if_due_and_the_game_continues_in_any_case(
        int level, float seconds, bool canDisplay, int expectedRequestCount)
    {
        if (!canDisplay) network.ShowEvents = [AdEvent.DisplayFailed];
        GameData.SetLevel(level - 1);
        InterstitialTimer.I.Restart();
        input.Wait(5);
        // Showing a video restarts the interval between interstitials, too.
        ShowVideo();
        input.Wait(seconds);
        network.ShowRequests.Clear();
        var callbackCount = 0;
        for (var i = 0; i < 2; i++)
        {
            InterstitialGate.ShowIfDue("WinNext", () => callbackCount++);
            input.Wait(3);
        }
        Assert.Equal((2, expectedRequestCount, false), (callbackCount, network.ShowRequests.Count, StateManager.I.IsInputBlocked));
        Assert.Equal(expectedRequestCount > 0 && canDisplay, InterstitialGate.HasShownAd);
    }

    [Fact]
    public void Second_interstitial_is_rejected_while_the_first_is_announced()
    {
        ShowInterstitial();
        ShowInterstitial();
        Assert.Equal([false], results);
        input.Wait(2);
        Assert.Equal([false, true], results);
        Assert.Single(network.ShowRequests);
    }

    public static TheoryData<string, AdEvent[], bool> VideoScenarios => new()
    {
        { "watched to its end", [AdEvent.Displayed, AdEvent.RewardReceived, AdEvent.Hidden], true },
        { "closed early", [AdEvent.Displayed, AdEvent.Hidden], false },
        { "cannot be displayed", [AdEvent.DisplayFailed], false },
        { "nothing answers", [], false },
    };

    [Theory]
    [MemberData(nameof(VideoScenarios))]
    public void Video_reports_once_whether_it_was_watched(string scenario, AdEvent[] events, bool isWatched)
    {
        network.ShowEvents = events;
        ShowVideo();
        Assert.Empty(results);
        input.Wait(12);
        Assert.True(results is [var result] && result == isWatched, $"{string.Join(' ', results)}: {scenario}");
        Assert.Equal(isWatched ? 1 : 0, AdsManager.I.GetRewardAdsViewNumber());
    }

    [Fact]
    public void Video_that_ends_after_the_timeout_pays_no_reward_but_allows_the_next_video()
    {
        network.ShowEvents = [AdEvent.Displayed];
        ShowVideo();
        input.Wait(12);
        Assert.False(AdsManager.I.IsRewardAvailable());
        ShowVideo();
        input.Wait();
        Assert.Equal([false, false], results);

        network.ShowEvents = [AdEvent.RewardReceived, AdEvent.Hidden];
        foreach (var adEvent in network.ShowEvents) network.RaiseEvent(AdFormat.Rewarded, adEvent, "rewarded");
        input.Wait();
        Assert.Equal([false, false], results);
        Assert.True(input.WaitUntil(AdsManager.I.IsRewardAvailable));
        ShowVideo();
        input.Wait();
        Assert.Equal([false, false, true], results);
    }

    [Fact]
    public void Next_video_becomes_available_after_the_network_failed_to_show_one()
    {
        network.ShowEvents = [];
        ShowVideo();
        input.Wait(12);
        network.ShowEvents = [AdEvent.Displayed, AdEvent.RewardReceived, AdEvent.Hidden];
        Assert.True(input.WaitUntil(AdsManager.I.IsRewardAvailable));
        ShowVideo();
        input.Wait();
        Assert.Equal([false, true], results);
    }

    [Fact]
    public void Next_video_can_be_shown_as_soon_as_one_has_ended()
    {
        Assert.Equal(["interstitial", "rewarded"], network.Loads.Select(load => load.Unit));
        ShowVideo();
        input.Wait();
        ShowVideo();
        input.Wait();
        Assert.Equal([true, true], results);
    }
}
