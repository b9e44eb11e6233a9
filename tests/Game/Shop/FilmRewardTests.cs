using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>What is given for a film: only for one watched to its end, and some times a day.</summary>
public sealed class FilmRewardTests : IDisposable
{
    readonly FreshGame fresh = new();
    bool isPatient = true;

    public FilmRewardTests()
    {
        fresh.Game.Get<GardenAds>().Viewer = () => isPatient;
        StateManager.I.Begin("Home", enters: false);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Hand.WaitUntil(() => AdsManager.I.IsRewardAvailable());
    }

    public void Dispose() => fresh.Dispose();

    [Theory]
    [InlineData("shop", 40)]
    [InlineData("second chance", 100)]
    [InlineData("home", 100)]
    public void A_film_pays_once_it_was_watched_and_counts_for_the_day(string place, int coins)
    {
        isPatient = false;
        var button = Offer(place);
        Watch(button);
        Assert.Equal((1000, 10), (Stock.Coins.Count, FreeCoinsButton.Videos.Left));
        isPatient = true;
        Watch(button);
        Assert.Equal((1000 + coins, 9), (Stock.Coins.Count, FreeCoinsButton.Videos.Left));
    }

    [Fact]
    public void After_ten_films_the_shop_pays_no_more_until_tomorrow()
    {
        var button = Offer("shop");
        for (var i = 0; i < 11; i++) Watch(button);
        Assert.Equal(1400, Stock.Coins.Count);
    }

    [Fact]
    public void Two_second_chances_a_day_cost_no_more_than_a_film()
    {
        SecondChance.CountVideo();
        Assert.True(SecondChance.IsVideoOffered);
        SecondChance.CountVideo();
        Assert.False(SecondChance.IsVideoOffered);
    }

    [Fact]
    public void A_film_that_was_left_gives_no_booster()
    {
        isPatient = false;
        var shop = StateManager.I.LoadPopup(BoosterType.Shuffle.Shop)!;
        Watch(shop.Find<VideoButton>()!);
        Assert.Equal((3, true), (BoosterType.Shuffle.GetTotal(), shop.IsListening));
    }

    VideoButton Offer(string place)
    {
        if (place == "home") return StateManager.I.LoadPopup("StateFreeCoins")!.Find<VideoButton>()!;
        var coins = new CoinCounter();
        Box offer = place == "shop" ? new CoinRow(isForVideo: true, (_, _) => { }) { Anchor = Anchor.Center }
            : new FreeCoinsButton(coins) { Anchor = Anchor.Center };
        fresh.Game.Root.Add(new Canvas { Children = [coins, offer] });
        return offer.Find<VideoButton>()!;
    }

    void Watch(VideoButton button)
    {
        fresh.Hand.Wait(1);
        fresh.Hand.Tap(button);
        fresh.Hand.Wait(2);
    }
}
