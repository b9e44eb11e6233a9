using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PiggyBankTests
{
    [Fact]
    public void However_much_a_level_brings_it_is_full_and_no_more()
    {
        _ = new Game();
        for (var level = 0; level < 2; level++) PiggyBankController.IncreaseProgress(int.MaxValue);
        Assert.True(PiggyBankController.IsFull());
    }

    [Theory]
    [InlineData(PiggyBankController.BuyableFrom - 1, 0)]
    [InlineData(PiggyBankController.BuyableFrom, PiggyBankController.BuyableFrom)]
    [InlineData(PiggyBankController.Capacity + 50, PiggyBankController.Capacity)]
    public void It_holds_only_so_much_and_pays_it_once_when_that_is_enough(int coins, int paid)
    {
        using var fresh = new FreshGame();
        PiggyBankController.IncreaseProgress(coins);
        var button = StateManager.I.LoadPopup("StatePiggyBank")!.Find<BreakButton>()!;
        fresh.Hand.Wait(1);
        fresh.Hand.Tap(button);
        fresh.Hand.Tap(button);
        fresh.Hand.Wait(3);
        Assert.Equal((1000 + paid, coins < PiggyBankController.BuyableFrom ? coins : 0), (Stock.Coins.Count, PiggyBankController.GetPiggybankProgress()));
    }
}
