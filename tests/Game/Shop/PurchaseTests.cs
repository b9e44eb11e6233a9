using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Checks that a purchase gives its content once or not at all, even if it is interrupted.</summary>
public sealed class PurchaseTests : IDisposable
{
    const string PiggyBank = "Piggy Bank";

    readonly FreshGame fresh = new();

    public PurchaseTests()
    {
        fresh.Input.Wait(0.5f);
        PiggyBankController.IncreaseProgress(4000);
        fresh.Input.Wait(1);
    }

    public static TheoryData<string> Products => [.. Pack.All.Select(pack => pack.Name), PiggyBank];

    [Theory]
    [MemberData(nameof(Products))]
    public void Each_product_gives_its_content_once_and_closes_the_store_for_the_day(string name)
    {
        var button = AddButton(name);
        var (expected, product) = (DescribeInventoryAfter(button), name == "RemoveAdsOffer" ? "RemoveAds" : name);
        fresh.Input.Tap(button);
        fresh.Input.Tap(button);
        fresh.Input.Wait(3);
        // The button now says that the store opens again tomorrow. The piggy bank's button does not, because the bank has to be filled first.
        Assert.Equal((expected, name == PiggyBank ? LocalStore.BuyText : "TOMORROW", Look.Disabled),
            (DescribeInventory(), button.Text, button.Colors));
        // The game remembers that the beginner pack was bought. This pack and the removal of ads start the next period of special offers.
        var startsOfferPeriod = name is "Beginner" or "RemoveAds" or "RemoveAdsOffer";
        Assert.Equal((name == "Beginner", startsOfferPeriod),
            (SpecialOfferController.DidBuyBeginner, SpecialOfferController.TimeToNextSpecialOffer > TimeSpan.Zero));
        fresh.Input.Tap(button);
        fresh.Input.Wait(1);
        Assert.Equal(expected, DescribeInventory());
        Assert.True(PurchasedSpendHistory.DidBuy($"local.{product}"));
    }

    /// <summary>Players take a free product every day for years. Earlier versions remembered each of them.</summary>
    [Fact]
    public void Each_product_is_remembered_once()
    {
        var stored = new Stored<string>("purchasedSpendHistory", "", StorageScope.Account);
        stored.Value = """{ "Prices": [{ "ProductId": "a" }, { "ProductId": "b" }, { "ProductId": "a" }, { "ProductId": "a" }] }""";
        PurchasedSpendHistory.Add(new("b"));
        Assert.Equal((true, true, 2), (PurchasedSpendHistory.DidBuy("a"), PurchasedSpendHistory.DidBuy("b"), stored.Value.Split("ProductId").Length - 1));
    }

    [Theory]
    [MemberData(nameof(Products))]
    public void Failed_or_cancelled_purchase_gives_nothing_and_can_be_repeated(string name)
    {
        var inventoryBefore = DescribeInventory();
        foreach (var result in new[] { PurchaseResult.Failed, PurchaseResult.Cancelled })
        {
            fresh.Game.Register<IStore>(new ScriptedStore(result));
            fresh.Input.Tap(AddButton(name));
            fresh.Input.Wait(3);
            Assert.Equal((inventoryBefore, true, false), (DescribeInventory(), PurchasedSpendHistory.IsEmpty, StateManager.I.IsInputBlocked));
        }

        fresh.Game.Register<IStore>(new ScriptedStore(PurchaseResult.Obtained));
        fresh.Input.Tap(AddButton(name));
        fresh.Input.Wait(3);
        Assert.False(PurchasedSpendHistory.IsEmpty);
    }

    [Theory]
    [MemberData(nameof(Products))]
    public void Purchase_is_completed_even_if_its_screen_closes_before_the_store_answers(string name)
    {
        var button = AddButton(name);
        var expected = DescribeInventoryAfter(button);
        button.Click();
        button.Destroy();
        fresh.Input.Wait(1);
        Assert.Equal(expected, DescribeInventory());
    }

    [Fact]
    public void Content_is_shown_even_if_the_player_leaves_the_shop_before_the_store_answers()
    {
        var button = AddButton("Legend");
        button.Click();
        button.Active = false;
        Assert.True(fresh.Input.WaitUntil(() => Overlay.I.Find<RewardView>() is not null, 3));
    }

    /// <summary>The game crashes some frames after the tap.</summary>
    [Theory]
    [MemberData(nameof(Products))]
    public void Purchase_is_saved_completely_or_not_at_all_when_the_game_crashes(string name)
    {
        HashSet<bool> outcomes = [];
        foreach (var frameCount in new[] { 0, 1, 3, 6, 12, 20 })
        {
            var (button, inventoryBefore) = (AddButton(name), DescribeInventory());
            var inventoryAfter = DescribeInventoryAfter(button);
            button.Click();
            fresh.Input.Wait(frameCount * InputSimulator.FrameSeconds);
            Restart();
            var isSaved = !PurchasedSpendHistory.IsEmpty;
            outcomes.Add(isSaved);
            Assert.Equal((isSaved ? inventoryAfter : inventoryBefore, isSaved), (DescribeInventory(), fresh.Game.Get<IStore>().Closure is not null));
            if (isSaved) break;
        }
        Assert.Equal(2, outcomes.Count);
    }

    [Fact]
    public void Purchase_is_saved_completely_or_not_at_all_when_the_game_is_closed()
    {
        for (var frameCount = 1; PurchasedSpendHistory.IsEmpty; frameCount++)
        {
            var (button, inventoryBefore) = (AddButton("Legend"), DescribeInventory());
            var inventoryAfter = DescribeInventoryAfter(button);
            button.Click();
            fresh.Input.Wait(frameCount * InputSimulator.FrameSeconds);
            fresh.Game.RaisePaused(true);
            Restart();
            Assert.Equal(PurchasedSpendHistory.IsEmpty ? inventoryBefore : inventoryAfter, DescribeInventory());
        }
    }

    [Theory]
    [InlineData(3)]
    [InlineData(300)]
    public void Screen_is_blocked_until_a_slow_store_answers(int seconds)
    {
        fresh.Game.Register<IStore>(new ScriptedStore(PurchaseResult.Obtained, seconds));
        var (button, inventoryBefore) = (AddButton("Legend"), DescribeInventory());
        var inventoryAfter = DescribeInventoryAfter(button);
        fresh.Input.Tap(button);
        fresh.Input.Wait(seconds - 2);
        fresh.Input.Tap(button);
        Assert.Equal((inventoryBefore, true), (DescribeInventory(), RestorePanel.I.IsStarted));
        fresh.Input.Wait(4);
        Assert.Equal((inventoryAfter, false, false), (DescribeInventory(), RestorePanel.I.IsStarted, StateManager.I.IsInputBlocked));
    }

    public void Dispose() => fresh.Dispose();

    /// <summary>Describes the coins, the boosters and the piggy bank, and whether there are ads.</summary>
    static string DescribeInventory() => Describe([], PiggyBankController.GetPiggybankProgress(), GameData.IsRemovedAds());

    /// <summary>Describes the inventory that is expected after the purchase.</summary>
    static string DescribeInventoryAfter(BuyButton button) =>
        Describe(button.GetContent(), button is BreakButton ? 0 : PiggyBankController.GetPiggybankProgress(),
            GameData.IsRemovedAds() || button.Name.StartsWith("RemoveAds", StringComparison.Ordinal));

    static string Describe(IReadOnlyList<Reward> newRewards, int piggyBankCoins, bool hasNoAds)
    {
        int CountNew(RewardKind kind) => newRewards.Where(reward => reward.Kind == kind).Sum(reward => reward.Quantity);
        var boosters = BoosterType.AllBoosters.Select(booster => booster.Stock.Count + CountNew(booster.Reward));
        return $"{Stock.Coins.Count + CountNew(Rewards.I.Coins)} coins, {string.Join(' ', boosters)}, "
            + $"{piggyBankCoins} in the bank, {(hasNoAds ? "no ads" : "ads")}";
    }

    BuyButton AddButton(string name)
    {
        BuyButton button = name == PiggyBank ? new BreakButton { OnObtained = _ => { } }
            : new PackButton(Pack.All.First(pack => pack.Name == name), isInShop: true) { OnObtained = _ => { } };
        (button.Name, button.Anchor) = (name, Anchor.Center);
        fresh.Game.Root.Add(new Canvas { Children = [button] });
        fresh.Input.Wait();
        return button;
    }

    void Restart()
    {
        fresh.Restart();
        fresh.Input.Wait(0.5f);
    }
}
