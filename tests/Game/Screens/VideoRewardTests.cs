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

/// <summary>Tests the rewards for videos, some of which are limited per day.</summary>
public sealed class VideoRewardTests : IDisposable
{
    readonly FreshGame fresh = new();
    bool completesVideos;

    public VideoRewardTests() => fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => completesVideos;

    public void Dispose() => fresh.Dispose();

    /// <summary>Watches as many videos as the popup allows. The first one is cancelled and does not count.</summary>
    [Theory]
    [InlineData("StateFreeCoins")]
    [InlineData("TimeUp")]
    [InlineData("Shop")]
    public void Coins_for_videos_are_limited_per_day(string popUp)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["OptionLimitContinueVideo"] = "0", ["ContinueGetFreeCoin"] = "100", ["ShopGetFreeCoin"] = "100",
        });
        WaitForVideos();
        FreeCoins.TryTake();
        var coinsBefore = Stock.Coins.Count;
        for (var i = 0; i < Constant.MaxCoinVideosPerDay + 2; i++)
        {
            // The home screen opens this popup only while the player can still earn coins with videos today.
            if (popUp == "StateFreeCoins" && VideoCoins.VideosLeft == 0) break;
            var screen = StateManager.I.LoadPopup(popUp)!;
            fresh.Input.Wait(1);
            if (screen.FindAll<VideoButton>().FirstOrDefault(button => button is { IsActive: true, Interactable: true }) is { } videoButton)
                fresh.Input.Tap(videoButton);
            fresh.Input.Wait(3);
            if (i == 0) Assert.Equal((coinsBefore, Constant.MaxCoinVideosPerDay), (Stock.Coins.Count, VideoCoins.VideosLeft));
            completesVideos = true;
        }
        Assert.Equal(100 * Constant.MaxCoinVideosPerDay, Stock.Coins.Count - coinsBefore);
    }

    [Fact]
    public void Cancelled_video_gives_no_booster()
    {
        WaitForVideos();
        var shop = StateManager.I.LoadPopup(BoosterType.Shuffle.ShopPopUp)!;
        fresh.Input.Wait(1);
        fresh.Input.Tap(shop.Find<VideoButton>()!);
        fresh.Input.Wait(2);
        Assert.Equal((3, true), (BoosterType.Shuffle.Stock.Count, shop.IsInteractive));
    }

    [Fact]
    public void Two_second_chances_a_day_are_given_for_videos()
    {
        WaitForVideos();
        completesVideos = true;
        List<bool> areAvailable = [];
        HashSet<Vector2> buttonPositions = [];
        for (var i = 0; i < 3; i++)
        {
            var videoButton = StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<FreeChanceButton>()!;
            fresh.Input.Wait(1);
            areAvailable.Add(videoButton.Interactable);
            buttonPositions.Add(videoButton.CanvasArea.Center);
            fresh.Input.Tap(videoButton);
            fresh.Input.Wait(2);
        }
        Assert.Equal([true, true, false], areAvailable);
        // The button does not move, so that a player who taps for the third time does not hit a button with a price.
        Assert.Single(buttonPositions);
    }

    [Theory]
    [InlineData("0", "")]
    [InlineData("1", "FREE TODAY")]
    [InlineData("2", "FREE")]
    public void Daily_limit_decides_whether_and_how_a_free_second_chance_is_offered(string limit, string buttonText)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["OptionLimitContinueVideo"] = limit });
        WaitForVideos();
        var videoButton = StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<FreeChanceButton>()!;
        fresh.Input.Wait(1);
        Assert.Equal(buttonText, videoButton.IsActive ? videoButton.Text : "");
    }

    void WaitForVideos()
    {
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Input.WaitUntil(AdsManager.I.IsRewardAvailable));
    }
}
