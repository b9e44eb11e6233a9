using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Button and automatic popup of the special offer on the home screen.</summary>
public sealed class SpecialOfferFeature : Feature
{
    public const string PopUpName = "StateSpecialOffer";

    /// <summary>Storage key of the day on which the popup was last opened.</summary>
    const string LastSeenKey = "AutoShowSpecialOffer";

    public override HomeButton Button => new(BuildIcon, "Special Offer", () => StateManager.I.LoadPopup(PopUpName))
    {
        IconKey = () => SpecialOfferController.ShouldShowRemoveAd,
        IsOnRightSide = true,
        IsShown = () => SpecialOfferController.IsOffered,
        Title = () => SpecialOfferController.OfferedPack.Title,
        Text = () => SpecialOfferController.TimeLeft,
    };

    public override IEnumerable<HomeStep> HomeSteps =>
    [
        HomeStep.ForPopUp(HomeStepKind.NoAdsOffer, () => IsDue && SpecialOfferController.ShouldShowRemoveAd
            && GameData.LevelNumber >= FirebaseRemoteConfigMgr.LevelStartShowInter, PopUpName),
        HomeStep.ForPopUp(HomeStepKind.SpecialOffer, () => IsDue && !SpecialOfferController.ShouldShowRemoveAd, PopUpName),
    ];

    static bool IsDue => SpecialOfferController.IsOffered && Checkout.I.IsOpen && TimeServerManager.Throttle.IsNewDay(LastSeenKey);

    /// <summary>Called when the popup opens, so that it does not open by itself again on the same day.</summary>
    public static void OnSeen() => TimeServerManager.Throttle.RecordNow(LastSeenKey);

    public override void OnHomeOpened(int visit) => SpecialOfferController.Init();

    public override void OnLevelStart(int level) => SpecialOfferController.Init();

    public override void OnLevelEnd(LevelResult result) => SpecialOfferController.Init();

    /// <summary>Creates the button's picture: blue for removing ads, purple for the beginner's bundle.</summary>
    static Box BuildIcon()
    {
        var gift = IconAnimator.AddTo(HomeIcons.SpecialOffer());
        gift.SetSkin(SpecialOfferController.ShouldShowRemoveAd ? "Blue_OfferGift" : "Purple_OfferGift");
        return gift;
    }
}
