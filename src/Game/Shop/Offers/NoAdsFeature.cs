using Trillium.Ads;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>The button at home for those who want no ads. It gives way to the special offer, which has something beside it.</summary>
public sealed class NoAdsFeature : Feature
{
    public const string PopUp = "StateNoAds";

    public override HomeDoor Door => new(HomeIcons.NoAds, "No Ads", Open)
    {
        IsRight = true,
        IsShown = () => !AdsManager.I.IsAdsRemoved() && !SpecialOfferController.IsOffered,
    };

    static void Open()
    {
        TrackingManager.I.TrackEvent("clickButton", ("name", "removeAdHome"));
        StateManager.I.LoadPopup(PopUp);
    }
}
