using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>Button on the home screen that sells the removal of ads.</summary>
public sealed class NoAdsFeature : Feature
{
    public const string PopUpName = "StateNoAds";

    public override HomeButton Button => new(HomeIcons.NoAds, "No Ads", Open)
    {
        IsOnRightSide = true,
        IsShown = () => SpecialOfferController.SellsNoAdsPack,
    };

    static void Open()
    {
        TrackingManager.I.TrackEvent("clickButton", ("name", "removeAdHome"));
        StateManager.I.LoadPopup(PopUpName);
    }
}
