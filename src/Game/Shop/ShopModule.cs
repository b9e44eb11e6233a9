using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Registers the screens and developer tools of the shop and the collection.</summary>
public static class ShopModule
{
    public static void Register(Game game)
    {
        var screens = game.Get<StateManager>();
        screens.AddPopUp(StateShop.Id, () => new StateShop());
        screens.AddPopUp(StateCollectionInfo.Id, () => new StateCollectionInfo());
        screens.AddPopUp(SpecialOfferFeature.PopUp, () => new StateSpecialOffer(SpecialOfferController.Offered));
        screens.AddPopUp(EventOfferFeature.PopUp, () => new StateEventOffer(EventOffer.Current!));
        screens.AddPopUp(NoAdsFeature.PopUp, () => new StateSpecialOffer(Pack.RemoveAds));
        foreach (var booster in BoosterType.AllBoosters.Concat<IPurchasableBooster>(TimedBooster.All))
            screens.AddPopUp(booster.ShopPopUp, () => new StateShopBooster(booster));
        DeveloperPanel.I?.AddHeading("Shop and collection");
        DeveloperPanel.I?.Add("Collection", () => string.Join(' ', ThemeManager.I.Items.Select(theme => theme.TotalCollectedPieces)),
            [("+1", () => FillPicture(1)), ("FILL", () => FillPicture(CollectionItemData.Pieces)), ("UNLOCK", Unlock)]);
        DeveloperPanel.I?.Add("Offer", () => SpecialOfferController.TimeLeft, [("NEXT", SpecialOfferController.ResetSpecialOffer)]);
        DeveloperPanel.I?.Add("Piggy bank", () => $"{PiggyBankController.GetPiggybankProgress()}",
            [("FILL", () => PiggyBankController.IncreaseProgress(PiggyBankController.Capacity))]);
    }

    /// <summary>Completes the next incomplete picture, and sets the player's level to the one that unlocks it.</summary>
    static void Unlock()
    {
        if (ThemeManager.I.Items.FirstOrDefault(theme => theme.Status is ThemeStatus.Lock or ThemeStatus.Progress) is not { } next) return;
        if (next.Status == ThemeStatus.Lock) DeveloperPanel.I!.SetLevel(next.LevelUnlock - 1);
        ThemeManager.I.AddPieces(next, CollectionItemData.Pieces);
    }

    static void FillPicture(int pieces)
    {
        if (ThemeManager.I.Items.FirstOrDefault(theme => theme.Status == ThemeStatus.Progress) is { } theme) ThemeManager.I.AddPieces(theme, pieces);
    }
}
