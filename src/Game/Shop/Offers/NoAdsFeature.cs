using Trillium.Ads;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>The button at home for those who want no ads. It gives way to the special offer that has something beside them.</summary>
public sealed class NoAdsFeature : Feature
{
    public const string PopUp = "StateNoAds";

    public override HomeDoor Door => new(HomeIcons.NoAds, "No Ads", Open)
    {
        IsRight = true,
        IsShown = () => !AdsManager.I.IsAdsRemoved() && !(SpecialOfferController.IsOffered && SpecialOfferController.ShouldShowRemoveAd),
    };

    static void Open()
    {
        TrackingManager.I.TrackEvent("clickButton", ("name", "removeAdHome"));
        StateManager.I.LoadPopup(PopUp);
    }
}
