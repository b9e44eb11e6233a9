using System.Numerics;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>What is given for a video: only for one watched to its end, and some times a day.</summary>
public sealed class VideoRewardTests : IDisposable
{
    readonly FreshGame fresh = new();
    bool isPatient;

    public VideoRewardTests() => fresh.Game.Get<LocalAdNetwork>().Viewer = () => isPatient;

    public void Dispose() => fresh.Dispose();

    /// <summary>Wherever it is offered, and however often one asks. The first video is left before its end.</summary>
    [Theory]
    [InlineData("StateFreeCoins")]
    [InlineData("TimeUp")]
    [InlineData("Shop")]
    public void Coins_for_a_video_are_paid_as_often_as_the_day_allows(string popUp)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["OptionLimitContinueVideo"] = "0", ["ContinueGetFreeCoin"] = "100", ["ShopGetFreeCoin"] = "100",
        });
        WaitForVideos();
        FreeCoins.TryTake();
        var before = Stock.Coins.Count;
        for (var i = 0; i < Constant.VideoCoinPerDay + 2; i++)
        {
            // Home offers it only while there are some.
            if (popUp == "StateFreeCoins" && VideoCoins.Left == 0) break;
            var screen = StateManager.I.LoadPopup(popUp)!;
            fresh.Hand.Wait(1);
            if (screen.FindAll<VideoButton>().FirstOrDefault(button => button is { IsActive: true, Interactable: true }) is { } video)
                fresh.Hand.Tap(video);
            fresh.Hand.Wait(3);
            if (i == 0) Assert.Equal((before, Constant.VideoCoinPerDay), (Stock.Coins.Count, VideoCoins.Left));
            isPatient = true;
        }
        Assert.Equal(100 * Constant.VideoCoinPerDay, Stock.Coins.Count - before);
    }

    [Fact]
    public void A_video_that_was_left_gives_no_booster()
    {
        WaitForVideos();
        var shop = StateManager.I.LoadPopup(BoosterType.Shuffle.Shop)!;
        fresh.Hand.Wait(1);
        fresh.Hand.Tap(shop.Find<VideoButton>()!);
        fresh.Hand.Wait(2);
        Assert.Equal((3, true), (BoosterType.Shuffle.Stock.Count, shop.IsListening));
    }

    [Fact]
    public void Two_second_chances_a_day_cost_no_more_than_a_video()
    {
        WaitForVideos();
        isPatient = true;
        List<bool> offers = [];
        HashSet<Vector2> places = [];
        for (var i = 0; i < 3; i++)
        {
            var video = StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<FreeChanceButton>()!;
            fresh.Hand.Wait(1);
            offers.Add(video.Interactable);
            places.Add(video.CanvasArea.Center);
            fresh.Hand.Tap(video);
            fresh.Hand.Wait(2);
        }
        Assert.Equal([true, true, false], offers);
        // No price comes under a finger that wants the third.
        Assert.Single(places);
    }

    [Theory]
    [InlineData("0", "")]
    [InlineData("1", "FREE TODAY")]
    [InlineData("2", "FREE")]
    public void The_settings_say_how_often_a_day_a_video_leads_on(string aDay, string offer)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["OptionLimitContinueVideo"] = aDay });
        WaitForVideos();
        var video = StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<FreeChanceButton>()!;
        fresh.Hand.Wait(1);
        Assert.Equal(offer, video.IsActive ? video.Text : "");
    }

    void WaitForVideos()
    {
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Hand.WaitUntil(AdsManager.I.IsRewardAvailable));
    }
}
