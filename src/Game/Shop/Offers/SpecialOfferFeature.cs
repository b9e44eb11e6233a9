using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>The special offer at home: its button with the time left, and once a day it opens by itself.</summary>
public sealed class SpecialOfferFeature : Feature
{
    public const string PopUp = "StateSpecialOffer";

    /// <summary>The day on which it was last seen.</summary>
    const string Seen = "AutoShowSpecialOffer";

    public override HomeDoor Door => new(Gift, "Offer", () => StateManager.I.LoadPopup(PopUp))
    {
        IsRight = true,
        IsShown = () => SpecialOfferController.IsOffered,
        Text = () => SpecialOfferController.TimeLeft,
    };

    public override IEnumerable<HomeStep> Steps =>
    [
        HomeStep.Of(HomeMoment.NoAdsOffer, () => IsDue && SpecialOfferController.ShouldShowRemoveAd && InterstitialGate.HasShownAd
            && GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowInter, PopUp),
        HomeStep.Of(HomeMoment.SpecialOffer, () => IsDue && !SpecialOfferController.ShouldShowRemoveAd, PopUp),
    ];

    static bool IsDue =>
        SpecialOfferController.IsOffered && Checkout.I.IsOpen && TimeServerManager.Throttle.IsNewDay(Seen);

    public static void OnSeen() => TimeServerManager.Throttle.Mark(Seen);

    public override void OnHome(int visit) => SpecialOfferController.Init();

    public override void OnLevelStart(int level) => SpecialOfferController.Init();

    public override void OnLevelEnd(LevelResult result) => SpecialOfferController.Init();

    /// <summary>Purple for those who have no ads any more.</summary>
    static Box Gift()
    {
        var gift = IconLife.Wake(HomeIcons.SpecialOffer());
        gift.Scope.Every(1, () => gift.Wear(SpecialOfferController.ShouldShowRemoveAd ? "Blue_OfferGift" : "Purple_OfferGift"));
        return gift;
    }
}
