using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Ads from the request to the result, for all events that a network can send.</summary>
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

    public static TheoryData<string, Action<AdFlowTests>, bool> Interstitials => new()
    {
        { "shown and closed", _ => { }, true },
        { "cannot be displayed", test => test.network.ShowEvents = [AdEvent.DisplayFailed], false },
        { "nothing answers", test => test.network.ShowEvents = [], false },
        { "it hangs once it is displayed", test => test.network.ShowEvents = [AdEvent.Displayed], false },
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
    public void Interstitial_reports_its_result_once_and_pays_coins_only_if_it_was_shown(string why, Action<AdFlowTests> prepare, bool isShown)
    {
        prepare(this);
        ShowInterstitial();
        input.Wait(12);
        Assert.True(results is [var answer] && answer == isShown, $"{string.Join(' ', results)}: {why}");
        Assert.Equal(isShown ? 1010 : 1000, GameData.GetGem());
        Assert.False(Sounds.I.Mixer.Paused);
    }

    [Theory]
    [InlineData(9, 31, true, 0)]
    [InlineData(10, 26, true, 0)]
    [InlineData(10, 31, true, 1)]
    [InlineData(10, 31, false, 1)]
    public void Interstitial_between_screens_respects_level_and_interval_and_never_blocks(int level, float seconds, bool succeeds, int expected)
    {
        if (!succeeds) network.ShowEvents = [AdEvent.DisplayFailed];
        GameData.SetLevel(level - 1);
        InterstitialTimer.I.Restart();
        input.Wait(5);
        // A video restarts the interval, too.
        ShowVideo();
        input.Wait(seconds);
        network.Shows.Clear();
        var steps = 0;
        for (var i = 0; i < 2; i++)
        {
            InterstitialGate.ShowIfDue("WinNext", () => steps++);
            input.Wait(3);
        }
        Assert.Equal((2, expected, false), (steps, network.Shows.Count, StateManager.I.IsInputBlocked));
        Assert.Equal(expected > 0 && succeeds, InterstitialGate.HasShownAd);
    }

    [Fact]
    public void Second_interstitial_is_rejected_while_the_first_is_announced()
    {
        ShowInterstitial();
        ShowInterstitial();
        Assert.Equal([false], results);
        input.Wait(2);
        Assert.Equal([false, true], results);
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
    public void Video_reports_once_whether_it_was_watched(string why, AdEvent[] events, bool isWatched)
    {
        network.ShowEvents = events;
        ShowVideo();
        Assert.Empty(results);
        input.Wait(12);
        Assert.True(results is [var answer] && answer == isWatched, $"{string.Join(' ', results)}: {why}");
        Assert.Equal(isWatched ? 1 : 0, AdsManager.I.GetRewardAdsViewNumber());
    }

    [Fact]
    public void Late_end_of_a_video_pays_no_reward_but_allows_the_next_ad()
    {
        network.ShowEvents = [AdEvent.Displayed];
        ShowVideo();
        input.Wait(12);
        Assert.False(AdsManager.I.IsRewardAvailable());
        ShowVideo();
        input.Wait();
        Assert.Equal([false, false], results);

        network.ShowEvents = [AdEvent.RewardReceived, AdEvent.Hidden];
        foreach (var adEvent in network.ShowEvents) network.Send(AdFormat.Rewarded, adEvent, "rewarded");
        input.Wait();
        Assert.Equal([false, false], results);
        Assert.True(input.WaitUntil(AdsManager.I.IsRewardAvailable));
        ShowVideo();
        input.Wait();
        Assert.Equal([false, false, true], results);
    }

    [Fact]
    public void Ad_is_requested_again_after_the_network_showed_none()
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
    public void Next_ad_loads_as_soon_as_one_is_over()
    {
        Assert.Equal(["interstitial", "rewarded"], network.Loads.Select(load => load.Unit));
        ShowVideo();
        input.Wait();
        ShowVideo();
        input.Wait();
        Assert.Equal([true, true], results);
    }
}
