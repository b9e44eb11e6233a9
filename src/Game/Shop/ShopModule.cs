using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Registers the popups and developer tools of the shop and the collection.</summary>
public static class ShopModule
{
    public static void Register(Game game)
    {
        var screens = game.Get<StateManager>();
        screens.AddPopUp(StateShop.Id, () => new StateShop());
        screens.AddPopUp(StateCollectionInfo.Id, () => new StateCollectionInfo());
        screens.AddPopUp(SpecialOfferFeature.PopUpName, () => new StateSpecialOffer(SpecialOfferController.OfferedPack));
        screens.AddPopUp(EventOfferFeature.PopUpName, () => new StateEventOffer(EventOffer.Current!));
        screens.AddPopUp(NoAdsFeature.PopUpName, () => new StateSpecialOffer(Pack.RemoveAds));
        foreach (var booster in BoosterType.AllBoosters.Concat<IPurchasableBooster>(TimedBooster.All))
            screens.AddPopUp(booster.ShopPopUp, () => new StateShopBooster(booster));
        FirebaseRemoteConfigMgr.OnFetchedData += PackageLocation.WarnUnknownNames;
        FirebaseRemoteConfigMgr.OnFetchedData += ProductValueList.WarnUnknownNames;
        // Log a mistake now, although new players see no offer yet.
        FirebaseRemoteConfigMgr.OnFetchedData += () => _ = EventOffer.FromSettings;
        DeveloperPanel.I?.AddHeading("Shop and collection");
        DeveloperPanel.I?.Add("Collection", () => string.Join(' ', ThemeManager.I.Items.Select(item => item.TotalCollectedPieces)),
            [("+1", () => AddPieces(1)), ("FILL", () => AddPieces(CollectionItemData.PieceCount)), ("UNLOCK", CompleteNextPicture)]);
        DeveloperPanel.I?.Add("Offer", () => SpecialOfferController.TimeLeft, [("NEXT", SpecialOfferController.StartNextPeriod)]);
        DeveloperPanel.I?.Add("Piggy bank", () => $"{PiggyBankController.GetPiggybankProgress()}",
            [("FILL", () => PiggyBankController.IncreaseProgress(PiggyBankController.Capacity))]);
    }

    /// <summary>Raises the player's level if the next incomplete picture is still locked, and adds all of its pieces.</summary>
    static void CompleteNextPicture()
    {
        if (ThemeManager.I.Items.FirstOrDefault(item => item.Status is ThemeStatus.Lock or ThemeStatus.Progress) is not { } next) return;
        if (next.Status == ThemeStatus.Lock) DeveloperPanel.I!.SetLevel(next.LevelUnlock - 1);
        ThemeManager.I.AddPieces(next, CollectionItemData.PieceCount);
    }

    static void AddPieces(int count)
    {
        if (ThemeManager.I.Items.FirstOrDefault(item => item.Status == ThemeStatus.Progress) is { } item) ThemeManager.I.AddPieces(item, count);
    }
}
