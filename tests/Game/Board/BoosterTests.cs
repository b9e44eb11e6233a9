using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tests;

/// <summary>Tests the boosters of a level. Their codes are U for undo, S for shuffle, M for magnet and E for the extra slot.</summary>
public sealed class BoosterTests
{
    readonly TestLevel testLevel = new("a a a b b b");
    readonly PUUIController boosterBar;

    public BoosterTests()
    {
        testLevel.Game.Persistent.Add(new StateManager());
        GameData.SetLevel(20);
        testLevel.Game.Root.Add(new Canvas { Children = [boosterBar = new(BoosterType.AllBoosters)] });
        boosterBar.OnLevelStarted(testLevel.Level.Boosters);
        testLevel.Input.Wait();
    }

    [Theory]
    [InlineData("a a a b b b", "", "SME")]
    [InlineData("a a a b b b", "a", "USME")]
    [InlineData("a b", "", "SE")]
    [InlineData("a# b# c", "c", "UE")]
    [InlineData("a b c d e f g h h", "abcdefg", "UE")]
    public void Boosters_are_enabled_only_while_they_have_an_effect(string board, string taps, string expectedCodes)
    {
        var level = new TestLevel(board);
        level.Tap(taps);
        Assert.Equal(expectedCodes, string.Concat(BoosterType.AllBoosters.Where(level.Level.Boosters.CanUsePU).Select(booster => booster.Code)));
    }

    [Theory]
    [InlineData("U", 0.4f)]
    [InlineData("S", 0.5f)]
    [InlineData("M", 0)]
    [InlineData("E", 0)]
    public void Booster_is_used_up_when_it_takes_effect(string code, float effectDelay)
    {
        var type = BoosterType.AllBoosters.First(booster => booster.Code == code);
        testLevel.Tap("a");
        testLevel.Input.Wait(1);
        Tap(type);
        if (effectDelay > 0)
        {
            testLevel.Input.Wait(effectDelay - 0.05f);
            Assert.Equal((3, "2"), (type.Stock.Count, GetDisplayedCount(type)));
        }
        testLevel.Input.Wait(0.1f);
        Assert.Equal(2, type.Stock.Count);
    }

    [Fact]
    public void Rejected_or_interrupted_booster_is_not_used_up()
    {
        Tap(BoosterType.Shuffle);
        testLevel.Level.IsBusy = true;
        testLevel.Input.Wait(1);
        Assert.Equal((3, "3"), (BoosterType.Shuffle.Stock.Count, GetDisplayedCount(BoosterType.Shuffle)));

        testLevel.Level.IsBusy = false;
        Tap(BoosterType.Shuffle);
        testLevel.Input.Wait(0.2f);
        testLevel.Level.Close();
        testLevel.Input.Wait(1);
        Assert.Equal(3, BoosterType.Shuffle.Stock.Count);
        Assert.False(boosterBar.IsUsingBooster);
    }

    [Fact]
    public void Button_is_enabled_as_soon_as_crates_open_because_no_other_tile_is_free()
    {
        var level = new TestLevel("b . a# a# a#");
        level.Game.Persistent.Add(new StateManager());
        GameData.SetLevel(20);
        var bar = new PUUIController(BoosterType.AllBoosters);
        level.Game.Root.Add(new Canvas { Children = [bar] });
        bar.OnLevelStarted(level.Level.Boosters);
        var iconBox = (Visual)bar.GetPanel(BoosterType.Hint).Icon.Parent!;
        level.Input.Wait(0.5f);
        Assert.True(iconBox.Alpha < 1);
        level.Tap("b");
        level.Input.Wait(0.5f);
        Assert.Equal(("aaa", 1), (level.FreeTiles, iconBox.Alpha));
    }

    [Fact]
    public void Only_one_booster_can_be_used_at_a_time()
    {
        Tap(BoosterType.Shuffle);
        Tap(BoosterType.Hint);
        Tap(BoosterType.Shuffle);
        testLevel.Input.Wait(2);
        Assert.Equal((2, 3), (BoosterType.Shuffle.Stock.Count, BoosterType.Hint.Stock.Count));
    }

    [Fact]
    public void Double_click_on_the_last_booster_does_not_open_its_shop()
    {
        StateManager.I.AddPopUp("StateShopHint", () => new EmptyScreen.EmptyPopUp());
        BoosterType.Hint.Stock.Set(1);
        Tap(BoosterType.Hint);
        Tap(BoosterType.Hint);
        Assert.Equal((0, false), (BoosterType.Hint.Stock.Count, StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void Button_of_a_used_up_booster_offers_three_more_for_coins()
    {
        StateManager.I.AddPopUp("StateShopHint", () => new StateShopBooster(BoosterType.Hint));
        StateManager.I.AddPopUp(StateShop.Id, () => new EmptyScreen.EmptyPopUp());
        BoosterType.Hint.Stock.Set(0);
        Stock.Coins.Set(BoosterType.Hint.Offer.Price - 1);
        Tap(BoosterType.Hint);
        testLevel.Input.Wait(1);
        Assert.Equal("aaabbb", testLevel.FreeTiles);
        var buyButton = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button is not VideoButton);
        testLevel.Input.Tap(buyButton);
        testLevel.Input.Wait(1);
        Assert.Equal(("Shop", 0), (StateManager.I.ShowingPopups[^1].Name, BoosterType.Hint.Stock.Count));

        StateManager.I.ExitPopUp();
        Stock.Coins.Change(1, "found");
        testLevel.Input.Wait(1);
        testLevel.Input.Tap(buyButton);
        testLevel.Input.Tap(buyButton);
        // The number on the booster's button changes only once the popup closes, so that the player sees the change.
        Assert.True(testLevel.Input.WaitUntil(() => !StateManager.I.IsPopUpShowing));
        Assert.Equal("0", GetDisplayedCount(BoosterType.Hint));
        testLevel.Input.Wait(0.5f);
        Assert.Equal((0, 3, "3", false),
            (Stock.Coins.Count, BoosterType.Hint.Stock.Count, GetDisplayedCount(BoosterType.Hint), StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void Booster_earned_with_a_video_is_used_at_once_if_it_has_an_effect()
    {
        foreach (var earned in new[] { BoosterType.Hint, BoosterType.TileReturn })
        {
            earned.Stock.Change(1, "video");
            boosterBar.UseEarnedBooster(earned.Reward);
        }
        testLevel.Input.Wait(2);
        Assert.Equal((3, 4, "bbb"), (BoosterType.Hint.Stock.Count, BoosterType.TileReturn.Stock.Count, testLevel.FreeTiles));
    }

    [Fact]
    public void Undo_returns_the_last_tile_of_the_dock()
    {
        testLevel.Tap("ab");
        testLevel.Input.Wait(1);
        Tap(BoosterType.TileReturn);
        testLevel.Input.Wait(1);
        Assert.Equal(("a", "aabbb"), (testLevel.Dock, testLevel.FreeTiles));
    }

    [Fact]
    public void Undo_does_not_return_a_tile_that_was_clicked_after_it()
    {
        testLevel.Tap("a");
        testLevel.Input.Wait(1);
        Tap(BoosterType.TileReturn);
        testLevel.Input.Wait(0.2f);
        testLevel.Input.Tap(testLevel.Level.FreeTiles.First(tile => tile.Name == "b"));
        testLevel.Input.Wait(1);
        Assert.Equal(("", 2), (testLevel.Dock, BoosterType.TileReturn.Stock.Count));
    }

    [Fact]
    public void Magnet_takes_the_tiles_that_complete_a_triple_in_the_dock()
    {
        testLevel.Tap("b");
        testLevel.Input.Wait(1);
        Tap(BoosterType.Hint);
        Assert.False(testLevel.Tap("b"));
        testLevel.Input.Wait(2);
        Assert.Equal(("", "aaa"), (testLevel.Dock, testLevel.FreeTiles));
    }

    [Fact]
    public void Extra_slot_can_be_added_once_in_a_level()
    {
        Tap(BoosterType.ExtraBox);
        testLevel.Input.Wait(2);
        Tap(BoosterType.ExtraBox);
        testLevel.Input.Wait(2);
        Assert.Equal((2, 8), (BoosterType.ExtraBox.Stock.Count, testLevel.Level.Dock.Slots.Count));
    }

    [Fact]
    public void Extra_slot_is_not_for_sale_in_a_level_in_which_it_was_used()
    {
        StateManager.I.AddPopUp("StateShopExtraBox", () => new EmptyScreen.EmptyPopUp());
        BoosterType.ExtraBox.Stock.Set(1);
        for (var tap = 0; tap < 2; tap++)
        {
            Tap(BoosterType.ExtraBox);
            testLevel.Input.Wait(2);
            Assert.Equal((0, false), (BoosterType.ExtraBox.Stock.Count, StateManager.I.IsPopUpShowing));
        }
    }

    [Fact]
    public void Button_is_disabled_when_guests_that_arrive_later_leave_the_booster_without_effect()
    {
        var iconBox = (Visual)boosterBar.GetPanel(BoosterType.Shuffle).Icon.Parent!;
        Assert.Equal(1, iconBox.Alpha);
        foreach (var tile in testLevel.Level.Board.Tiles) tile.InitWCState(TileGuest.Ladybird);
        testLevel.Input.Wait(0.5f);
        Assert.True(iconBox.Alpha < 1);
    }

    [Fact]
    public void Shuffle_keeps_all_kinds_and_frees_a_tile_that_the_dock_needs()
    {
        for (var seed = 0; seed < 20; seed++)
        {
            var level = new TestLevel("b . . b b", "a a a c c") { Game = { Random = new Random(seed) } };
            level.Tap("aa");
            level.Input.Wait(1);
            level.Level.Boosters.UsePowerUp(BoosterType.Shuffle);
            level.Input.Wait(2);
            var tiles = level.Level.Board.Tiles;
            Assert.Equal("abbbcc", string.Concat(tiles.Select(tile => tile.TileData.IconName).Order()));
            Assert.Contains(level.Level.FreeTiles, tile => tile.TileData.IconName == "a");
        }
    }

    void Tap(BoosterType type) => testLevel.Input.Tap(boosterBar.GetPanel(type));

    /// <summary>Returns the number of boosters that the button shows.</summary>
    string GetDisplayedCount(BoosterType type) => boosterBar.GetPanel(type).Find<NumberLabel>()!.Text;
}
