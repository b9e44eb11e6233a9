using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Gallery pictures of the shop, its offers and the popups that sell boosters.</summary>
static class ShopGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("shop", () => RunAtHome(OpenTab));
        gallery.Add("shop-below", () => RunAtHome(OpenTab, secondAction: () => StateHome.I.Find<ScrollView>("cards")!.ScrollPosition = 0));
        gallery.Add("shop-popup", () => RunAtHome(OpenPopup("Shop")));
        gallery.Add("shop-tomorrow", () => RunAtHome(OpenTab, before: () => Checkout.I.Buy("Pack 1", () => FreeCoins.TryTake())));
        gallery.Add("shop-special", () => RunAtHome(OpenTab, before: OfferBeginnerBundle));
        gallery.Add("shop-without-offer", () => RunAtHome(OpenTab, before: () =>
        {
            OfferBeginnerBundle();
            SpecialOfferController.DidBuyBeginner = true;
        }));
        gallery.Add("shop-without-cart", () => RunAtHome(OpenTab,
            before: () => LiveEventSetup.ChangeSetting("ThingsPerDay", "1", "0")));
        gallery.Add("shop-free-things", () => RunAtHome(OpenTab, before: () => LiveEventSetup.ChangeSetting(
            FirebaseRemoteConfigMgr.InAppPurchaseValues,
            """{"ProductId":"FreePack","RewardList":{"Rewards":[""",
            """{"ProductId":"FreePack","RewardList":{"Rewards":[{"RewardName":"U","Quantity":2},""")));
        gallery.Add("no-ads", () => RunAtHome(OpenPopup("StateNoAds")));
        gallery.Add("offer-no-ads", () => RunAtHome(OpenPopup("StateSpecialOffer"), before: SpecialOfferController.StartNextPeriod));
        gallery.Add("offer-beginner", () => RunAtHome(OpenPopup("StateSpecialOffer"), before: OfferBeginnerBundle));
        EventOfferGallery.Register(gallery);
        gallery.AddStrip("shop-taken", 2.6f, () => RunAtHome(OpenTab, secondAction: () => StateHome.I.Find<PackButton>()!.Click()));
        foreach (var booster in BoosterType.AllBoosters)
        {
            var name = $"shop-{booster.Title.Replace(' ', '-').ToLowerInvariant()}";
            gallery.Add(name, () => ShowBoosterPopup(booster));
            gallery.AddStrip(name, 3, () => ShowBoosterPopup(booster));
        }
    }

    /// <summary>Removes the ads, so that the special offer is the beginner's bundle.</summary>
    static void OfferBeginnerBundle()
    {
        AdsManager.I.PurchaseRemoveAds();
        SpecialOfferController.StartNextPeriod();
    }

    static void OpenTab() => StateHome.I.Pages.Choose(TabType.Shop);

    static Action OpenPopup(string popUpName) => () => StateManager.I.LoadPopup(popUpName);

    static IEnumerator<Wait> ShowBoosterPopup(BoosterType booster)
    {
        FirebaseRemoteConfigMgr.Fetch();
        BoardGallery.SkipToLevel(24);
        Stock.Coins.Set(1450);
        booster.Stock.Set(0);
        var level = BoardGallery.LoadBoard(BoardGallery.RingLayout);
        yield return Wait.Until(() => !level.IsBusy && AdsManager.I.IsRewardAvailable());
        StateManager.I.LoadPopup(booster.ShopPopUp);
        yield return Wait.Seconds(1.2f);
    }

    static IEnumerator<Wait> RunAtHome(Action action, Action? before = null, Action? secondAction = null)
    {
        GameData.SetLevel(23);
        Stock.Coins.Set(1250);
        FirebaseRemoteConfigMgr.Fetch();
        yield return Wait.For(ScreenGallery.GoHome());
        yield return Wait.Until(() => AdsManager.I.IsRewardAvailable());
        InterstitialGate.FirstAdMarker.Value = "TriggerInter";
        before?.Invoke();
        StateHome.I.Refresh();
        yield return Wait.Seconds(1);
        action();
        yield return Wait.Seconds(1.5f);
        secondAction?.Invoke();
    }
}
