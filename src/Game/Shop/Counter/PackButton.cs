using Trillium.Ads;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>Button that buys a pack and applies its side effects, such as removing ads.</summary>
public sealed class PackButton : BuyButton
{
    /// <param name="isInShop">Whether the button is in the shop. False in a popup that sells a single pack.</param>
    public PackButton(Pack pack, bool isInShop) : base(pack.Product)
    {
        GetContent = () => pack.Content;
        // A special offer that ends begins again. But players who have bought the beginner's bundle are shown two offers in turn.
        if (pack.IsSpecial && SpecialOfferController.DidBuyBeginner) GetTimeLeft = () => SpecialOfferController.TimeToNextSpecialOffer;
        if (pack.RemovesAds)
        {
            var buttonName = !isInShop ? "removeAdSceneSpecialOffer" : pack.IsSpecial ? "removeAdSpecialShop" : "removeAdShop";
            Clicked += () => TrackingManager.I.TrackEvent("clickButton", ("name", buttonName));
        }
        GrantExtras = () =>
        {
            if (pack.RemovesAds) AdsManager.I.PurchaseRemoveAds();
            if (pack == Pack.Beginner)
            {
                SpecialOfferController.DidBuyBeginner = true;
                TrackingManager.I.TrackEvent("boughtBeginnerSpecial", ("location", isInShop ? "sceneShop" : "sceneSpecialOffer"));
            }
            if (isInShop && (pack.RemovesAds || pack == Pack.Beginner)) SpecialOfferController.StartNextPeriod();
        };
    }
}
