using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class LevelEndTests
{
    readonly Game game = new() { Random = new(1) };

    [Theory]
    [InlineData(1, 0.5f, null, false)]
    [InlineData(4, 0.5f, null, false)]
    [InlineData(5, 1.25f, null, false)]
    [InlineData(6, 1.25f, "StarMultiple", false)]
    [InlineData(11, 1.25f, "StarMultiple", false)]
    [InlineData(12, 1.25f, "StatePiggyBankAnimation", true)]
    [InlineData(600, 1.25f, "StatePiggyBankAnimation", true)]
    public void Popup_after_a_win_depends_on_the_level(int level, float maxPause, string? popUp, bool fillsPiggyBank) =>
        Assert.Equal(new WinRoute(maxPause, popUp, fillsPiggyBank), WinRoute.After(level));

    [Fact]
    public void Piggy_bank_does_not_fill_while_the_store_is_closed_for_good()
    {
        game.Register<IRemoteConfiguration>(new Settings { ["ThingsPerDay"] = "0" });
        Assert.Equal(new WinRoute(1.25f, StateStarMultiple.Id, FillsPiggyBank: false), WinRoute.After(600));
    }

    [Theory]
    [InlineData(0, 5)]
    [InlineData(59, 5)]
    [InlineData(60, 4)]
    [InlineData(-156, 4)]
    [InlineData(157, 3)]
    [InlineData(-200, 3)]
    [InlineData(234, 3)]
    [InlineData(236, 2)]
    [InlineData(-267, 2)]
    public void Stars_are_multiplied_by_the_band_below_the_pointer(float x, int multiplier) =>
        Assert.Equal(multiplier, StarMultipliers.GetMultiplier(x));

    [Theory]
    [InlineData(LevelOutcome.Won, 1, 30)]
    [InlineData(LevelOutcome.Lost, 0, 0)]
    [InlineData(LevelOutcome.Left, 0, 0)]
    public void Only_a_won_level_adds_a_flower_and_its_stars_to_the_chests(LevelOutcome outcome, int flowers, int stars)
    {
        foreach (var chest in new HomeChest[] { new LevelChest(), new StarChest() }) chest.OnLevelEnd(new(14, outcome, Stars: 30));
        Assert.Equal((flowers, stars), (GameData.GetLevelChestRewardNext(), GameData.GetStarChestProgress()));
    }

    [Fact]
    public void Stars_of_a_level_can_be_multiplied_and_surplus_stars_count_towards_the_next_chest()
    {
        var chest = new StarChest();
        chest.OnLevelEnd(new(14, LevelOutcome.Won, Stars: 120));
        chest.MultiplyLastGain(3);
        Assert.Equal(360, GameData.GetStarChestProgress());
        chest.MultiplyLastGain(5);
        Assert.Equal(1000, GameData.GetStarChestProgress());
        chest.OnClaimed();
        Assert.Equal(800, GameData.GetStarChestProgress());
    }

    [Theory]
    [InlineData("", 900, 1350, 1800)]
    [InlineData("901", 901, 1351, 1801)]
    [InlineData("-5", 900, 1350, 1800)]
    public void Price_to_continue_rises_with_each_payment_in_a_level(string configuredPrice, params int[] prices)
    {
        game.Register<IRemoteConfiguration>(new Settings { ["CoinToContinue"] = configuredPrice });
        Assert.Equal(prices, Enumerable.Range(0, 3).Select(SecondChance.GetPrice));
    }

    [Fact]
    public void Chest_is_paid_once_and_emptied_at_the_same_time()
    {
        var boosterChestCount = 0;
        for (var i = 0; i < 200; i++)
        {
            GameData.SetLevel(20);
            GameData.SetStarChestProgress(1000);
            var (coins, boosterCount) = (GameData.GetGem(), CountBoosters());
            var claim = new ChestClaim(new StarChest());
            var content = claim.Content;
            Assert.True(claim.Pay(multiplier: 2));
            Assert.False(claim.Pay());
            Assert.Equal(0, GameData.GetStarChestProgress());
            var isBooster = content.Kind != Rewards.I.Coins;
            Assert.Equal((isBooster ? 0 : 2 * content.Quantity, isBooster ? 2 : 0), (GameData.GetGem() - coins, CountBoosters() - boosterCount));
            if (isBooster) boosterChestCount++;
            else Assert.InRange(content.Quantity, 50, 99);
        }
        Assert.InRange(boosterChestCount, 70, 130);

        static int CountBoosters() => BoosterType.AllBoosters.Sum(booster => booster.Stock.Count);
    }

    [Fact]
    public void Chests_of_new_players_contain_only_rewards_they_can_use()
    {
        GameData.SetLevel(2);
        HashSet<string> codes = [];
        for (var i = 0; i < 100; i++)
        {
            var claim = new ChestClaim(new LevelChest());
            codes.Add(claim.Content.Kind.Code);
            claim.Pay();
        }
        Assert.Equal(["C", "U"], codes.Order());
    }

    [Fact]
    public void Content_of_an_opened_chest_stays_the_same_until_it_is_paid()
    {
        foreach (var booster in BoosterType.AllBoosters) Rewards.I.Add(booster.Reward);
        GameData.SetLevel(20);
        var content = new ChestClaim(new LevelChest()).Content;
        for (var i = 0; i < 20; i++) Assert.Equal(content, new ChestClaim(new LevelChest()).Content);
        Assert.True(ChestClaim.HasUnclaimedContent);

        Assert.True(new ChestClaim(new LevelChest()).Pay(multiplier: 2));
        Assert.False(ChestClaim.HasUnclaimedContent);
    }

    [Theory]
    [InlineData("C 8O")]
    [InlineData("C 99999999999")]
    [InlineData("80")]
    public void Chest_whose_stored_content_is_damaged_gets_new_content(string stored)
    {
        Storage.I.SetText("ChestContent", stored);
        Assert.True(new ChestClaim(new LevelChest()).Pay());
    }
}
