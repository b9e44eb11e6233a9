using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player in the shop, and on popups with offers.</summary>
static class ShopActions
{
    public static readonly ScreenAction[] All =
    [
        new("Shop", TakeVisibleOfferOrLeave),
        new("StateSpecialOffer", TakeOfferOrLeave),
        new("StateNoAds", TakeOfferOrLeave),
        new("StateEventOffer", TakeGiftOrLeave),
        .. BoosterType.AllBoosters.Select(booster => new ScreenAction(booster.ShopPopUp, (player, screen) => BuyOrLeave(player, screen, booster))),
    ];

    /// <summary>Takes one of the visible free offers, or leaves.</summary>
    public static void TakeVisibleOfferOrLeave(SimulatedPlayer player, GameState screen)
    {
        PushButton[] offerButtons = [.. screen.Find<ShopNode>()!.FindAll<PushButton>().Where(button =>
            button is { IsActive: true, Interactable: true, Text: "FREE" or LocalStore.BuyText } && button.Colors != Look.Disabled
            && player.Game.Pointers.HitTest(button.CanvasArea.Center) == button)];
        if (offerButtons.Length == 0 || player.Random.Next(4) == 0)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        var button = player.Choose(offerButtons);
        if (button.FindParent<FreeCoinsCard>() is { } coinCard)
            player.Record(Stock.Coins.Name, ReadAmount(coinCard), button is VideoButton ? "videos" : "free coins");
        else if (button.FindParent<PackCard>() is { } packCard)
        {
            var pack = Pack.All.First(pack => pack.Name == packCard.Name);
            if (pack.Content is [var reward]) player.Record(SimulatedPlayer.GetName(reward.Kind)!, ReadAmount(packCard), "cart");
        }
        else if ((button.FindParent<BundleCard>() ?? (Box?)button.FindParent<FeaturedPackCard>()) is { } bundle)
        {
            player.Record(Stock.Coins.Name, ReadAmount(bundle), "cart");
            foreach (var reward in bundle.FindAll<RewardView>()) player.Record(reward, 1, "cart");
        }
        player.Tap(button);
        player.Input.Wait(2);
    }

    static void TakeOfferOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PackButton>() is not { Text: LocalStore.BuyText } button || player.Random.Next(2) == 0)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        foreach (var reward in screen.FindAll<RewardView>()) player.Record(reward, 1, "cart");
        player.Tap(button);
    }

    /// <summary>Takes the next gift of the season's offer, or leaves.</summary>
    static void TakeGiftOrLeave(SimulatedPlayer player, GameState screen)
    {
        var button = screen.FindAll<PushButton>().FirstOrDefault(button =>
            button is { IsActive: true, Text: "FREE" or LocalStore.BuyText } && button.Colors != Look.Disabled);
        if (button is null || player.Random.Next(3) == 0)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        foreach (var reward in button.FindParent<OfferCard>()!.FindAll<RewardView>()) player.Record(reward, 1, "season's gifts");
        player.Tap(button);
        player.Input.Wait(2);
    }

    /// <summary>Gets boosters for a video or for coins, or leaves.</summary>
    static void BuyOrLeave(SimulatedPlayer player, GameState screen, BoosterType booster)
    {
        var buyButton = screen.FindAll<PushButton>().First(button => button is not VideoButton);
        var price = SimulatedPlayer.ParseAmount(buyButton.Text);
        if (player.DecideOnVideo(screen, "FREE"))
        {
            player.Tap(screen, "FREE");
            player.Input.WaitUntil(() => !StateManager.I.IsPopUpShowing && !GameController.I.Page.Boosters.IsUsingBooster, timeoutSeconds: 5);
            player.Input.Wait(0.5f);
            // Record the number that is left, because the game uses the new booster at once if possible.
            player.Record(booster.Title, (int)GameController.I.Page.Boosters.GetPanel(booster).Find<NumberLabel>()!.Value, "videos");
        }
        else if (price <= player.Ledger.GetExpected(Stock.Coins.Name) && player.Random.Next(3) > 0)
        {
            player.Record(Stock.Coins.Name, -price, "boosters");
            player.Record(booster.Title, BoosterOffer.Amount, "bought");
            player.Tap(buyButton);
        }
        else HomeActions.Leave(player, screen);
    }

    /// <summary>Returns the amount displayed on a card.</summary>
    static int ReadAmount(Node card) =>
        SimulatedPlayer.ParseAmount(card.FindAll<Label>().Select(label => label.Text).First(text => text.Length > 0 && char.IsAsciiDigit(text[^1])));
}
