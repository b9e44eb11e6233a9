using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.MiniGames;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player on the home screen and on its popups.</summary>
static class HomeActions
{
    public static readonly ScreenAction[] All =
    [
        new("Home", ActAtHome),
        new("OpenChest", OpenChest),
        new("StatePiggyBank", BreakPiggyBankOrLeave),
        new("StateFreeCoins", TakeFreeCoinsOrLeave),
        new("DailyReward", ClaimDailyRewardOrLeave),
        new("StateGuildAutoShow", Leave),
    ];

    /// <summary>Acts on the open tab of the home screen. On the home tab, also checks the displayed coins.</summary>
    static void ActAtHome(SimulatedPlayer player, GameState screen)
    {
        // The coins in a feast's chest are shown when it opens, shortly after the home screen.
        if (StateHome.I.Pages.Current == TabType.Home && Features.I.All.Any(feature => feature.CoinsToShow > 0))
        {
            if (!player.Input.WaitUntil(() => StateManager.I.IsPopUpShowing, timeoutSeconds: 10))
                throw new InvalidOperationException("home does not show the chest of a feast");
            return;
        }
        if (StateHome.I.Pages.Current == TabType.Home && StateHome.I.Coins.Number.Value != player.Ledger.GetExpected(Stock.Coins.Name))
            throw new InvalidOperationException(
                $"home shows {StateHome.I.Coins.Number.Value} coins instead of {player.Ledger.GetExpected(Stock.Coins.Name)}");
        if (StateHome.I.Pages.Current == TabType.Shop)
        {
            ShopActions.TakeVisibleOfferOrLeave(player, screen);
            return;
        }
        if (StateHome.I.Pages.Current == TabType.Collection)
        {
            CollectionActions.ClaimOrLeave(player, screen);
            return;
        }
        if (player.Random.Next(4) > 0 && player.Input.WaitUntil(() => StateManager.I.IsPopUpShowing, timeoutSeconds: 3)) return;
        // Something may be about to open.
        if (StateManager.I.IsInputBlocked) return;
        if (player.Random.Next(4) == 0)
        {
            player.Input.Tap(StateHome.I.Pages.GetTab(player.Choose(TabType.Shop, TabType.Collection)));
            player.Input.Wait(1);
        }
        else if (player.Random.Next(4) == 0 && player.Choose([.. screen.FindAll<SideButton>().Where(IsEventOrGame)]) is { IsActive: true } button)
        {
            player.Input.Tap(button);
            player.Input.Wait(1);
        }
        else player.Tap(StateHome.I.PlayButton);
    }

    static bool IsEventOrGame(SideButton button) =>
        Features.I.All.Any(feature => feature is GameEvent or MiniGameFeature && feature.Button?.Name == button.Name);

    static void OpenChest(SimulatedPlayer player, GameState screen)
    {
        var (isStarChest, reward) = (screen.Find<Ribbon>()!.Title == "Star Chest", screen.Find<RewardView>()!);
        var isDoubled = player.DecideOnVideo(screen, "Claim x2");
        player.Record(reward, isDoubled ? 2 : 1, "chests");
        player.RecordOpenedChest(isStarChest);
        player.Tap(screen, isDoubled ? "Claim x2" : "Claim");
    }

    static void BreakPiggyBankOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<BreakButton>() is { Text: LocalStore.BuyText }) BreakPiggyBank(player, (Node)screen);
        else Leave(player, screen);
    }

    /// <summary>Buys the piggy bank, on any screen that offers it.</summary>
    public static void BreakPiggyBank(SimulatedPlayer player, Node offer)
    {
        var coins = (int)offer.Find<NumberLabel>()!.Value;
        player.Record(Stock.Coins.Name, coins, "piggy bank");
        player.Record("piggy bank", -coins, "broken");
        player.Tap(offer.Find<BreakButton>()!);
    }

    static void ClaimDailyRewardOrLeave(SimulatedPlayer player, GameState screen)
    {
        var text = player.DecideOnVideo(screen, "Claim x2") ? "Claim x2" : player.DecideOnVideo(screen, "Get more") ? "Get more" : "Claim";
        var button = screen.FindAll<PushButton>().FirstOrDefault(button => button is { IsActive: true, Interactable: true } && button.Text == text);
        if (button is null)
        {
            Leave(player, screen);
            return;
        }
        var (card, factor) = (screen.Find<TodayCard>()!, text == "Claim x2" ? 2 : 1);
        foreach (var reward in card.FindAll<RewardView>()) player.Record(reward, factor, "daily reward");
        if (card.Find<RewardView>() is null) player.Record(Stock.Coins.Name, factor * ReadGain(card), "daily reward");
        player.Tap(button);
        player.Input.Wait(2);
    }

    static void TakeFreeCoinsOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (!player.DecideOnVideo(screen, "FREE"))
        {
            Leave(player, screen);
            return;
        }
        player.Record(Stock.Coins.Name, ReadGain(screen), "free coins");
        player.Tap(screen, "FREE");
    }

    /// <summary>Returns the first amount that is written like "+100".</summary>
    static int ReadGain(Node parent) => SimulatedPlayer.ParseAmount(parent.FindAll<Label>().First(label => label.Text.StartsWith('+')).Text);

    public static void Leave(SimulatedPlayer player, GameState screen) => player.Input.Press(Key.Back);
}
