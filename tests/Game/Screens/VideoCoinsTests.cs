using Trillium.Ads;
using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class VideoCoinsTests : IDisposable
{
    readonly FreshGame fresh = new();

    public void Dispose() => fresh.Dispose();

    /// <summary>Wherever it is offered, and however often one asks.</summary>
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
        fresh.Game.Get<GardenAds>().Viewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Hand.WaitUntil(AdsManager.I.IsRewardAvailable));
        FreeCoins.TryTake();
        var before = Stock.Coins.Count;
        for (var i = 0; i < Constant.VideoCoinPerDay + 2; i++)
        {
            // Home offers it only while there are some.
            if (popUp == "StateFreeCoins" && FreeCoinsButton.Videos.Left == 0) break;
            var screen = StateManager.I.LoadPopup(popUp)!;
            fresh.Hand.Wait(1);
            if (screen.FindAll<VideoButton>().FirstOrDefault(button => button is { IsActive: true, Interactable: true }) is { } video) fresh.Hand.Tap(video);
            fresh.Hand.Wait(3);
        }
        Assert.Equal(100 * Constant.VideoCoinPerDay, Stock.Coins.Count - before);
    }
}
