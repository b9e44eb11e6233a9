using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PiggyBankTests
{
    [Fact]
    public void Piggy_bank_stays_full_and_does_not_overflow()
    {
        _ = new Game();
        for (var level = 0; level < 2; level++) PiggyBankController.IncreaseProgress(int.MaxValue);
        Assert.True(PiggyBankController.IsFull());
    }

    [Fact]
    public void Reducing_the_capacity_removes_no_coins()
    {
        var game = new Game();
        PiggyBankController.IncreaseProgress(5000);
        game.Register<IRemoteConfiguration>(new Settings { ["PiggyCapacity"] = "1200", ["PiggyBuyableFrom"] = "600" });
        PiggyBankController.IncreaseProgress(20);
        Assert.Equal((5000, true), (PiggyBankController.GetPiggybankProgress(), PiggyBankController.IsFull()));
    }

    [Theory]
    [InlineData(1199, false)]
    [InlineData(1200, true)]
    public void Only_a_full_piggy_bank_opens_on_the_first_visit_of_a_day(int coins, bool expected)
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(20);
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["PiggyCapacity"] = "1200", ["PiggyBuyableFrom"] = "600" });
        PiggyBankController.IncreaseProgress(coins);
        fresh.Input.Wait(1);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.WaitUntil(() => StateManager.I.IsPopUpShowing);
        Assert.Equal(expected, StateManager.I.IsShowingPopUp(StatePiggyBank.Id));
    }

    [Theory]
    [InlineData(599, 0)]
    [InlineData(600, 600)]
    [InlineData(1250, 1200)]
    public void Piggy_bank_pays_at_most_its_capacity_and_nothing_below_the_minimum(int coins, int paidCoins)
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["PiggyCapacity"] = "1200", ["PiggyBuyableFrom"] = "600" });
        PiggyBankController.IncreaseProgress(coins);
        var button = StateManager.I.LoadPopup(StatePiggyBank.Id)!.Find<BreakButton>()!;
        fresh.Input.Wait(1);
        fresh.Input.Tap(button);
        fresh.Input.Tap(button);
        fresh.Input.Wait(3);
        Assert.Equal((1000 + paidCoins, coins < 600 ? coins : 0), (Stock.Coins.Count, PiggyBankController.GetPiggybankProgress()));
    }

    [Fact]
    public void Full_piggy_bank_asks_to_be_broken_now_only_if_there_is_still_a_gift_today()
    {
        using var fresh = new FreshGame();
        PiggyBankController.IncreaseProgress(int.MaxValue);
        fresh.Input.WaitUntil(() => Checkout.I.IsOpen);
        Assert.True(AsksToBreakNow());
        StateManager.I.ExitPopUpAll();
        fresh.Game.Get<IStore>().Buy("gift", _ => { });
        fresh.Input.Wait(1);
        Assert.False(AsksToBreakNow());

        bool AsksToBreakNow()
        {
            var popUp = StateManager.I.LoadPopup(StatePiggyBank.Id)!;
            fresh.Input.Wait(1);
            return popUp.FindAll<Label>().Any(label => label.Text.Contains("now", StringComparison.Ordinal));
        }
    }
}
