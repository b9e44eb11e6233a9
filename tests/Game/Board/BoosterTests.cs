using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tests;

public sealed class BoosterTests
{
    readonly TestLevel game = new("a a a b b b");
    readonly PUUIController bar;

    public BoosterTests()
    {
        game.Game.Lasting.Add(new StateManager());
        GameData.SetLevel(20);
        game.Game.Root.Add(new Canvas { Children = [bar = new(BoosterType.AllBoosters)] });
        bar.OnLevelStarted(game.Level.Boosters);
        game.Hand.Wait();
    }

    [Theory]
    [InlineData("a a a b b b", "", "SME")]
    [InlineData("a a a b b b", "a", "USME")]
    [InlineData("a b", "", "SE")]
    [InlineData("a# b# c", "c", "UE")]
    [InlineData("a b c d e f g h h", "abcdefg", "UE")]
    public void Boosters_are_offered_while_they_would_do_something(string board, string taps, string useful)
    {
        var level = new TestLevel(board);
        level.Tap(taps);
        Assert.Equal(useful, string.Concat(BoosterType.AllBoosters.Where(level.Level.Boosters.CanUsePU).Select(booster => booster.Code)));
    }

    [Theory]
    [InlineData("U", 0.4f)]
    [InlineData("S", 0.5f)]
    [InlineData("M", 0)]
    [InlineData("E", 0)]
    public void A_booster_acts_when_its_icon_arrives_and_is_paid_for_in_that_moment(string code, float arrives)
    {
        var type = BoosterType.AllBoosters.First(booster => booster.Code == code);
        game.Tap("a");
        game.Hand.Wait(1);
        Tap(type);
        if (arrives > 0)
        {
            game.Hand.Wait(arrives - 0.05f);
            Assert.Equal((3, "2"), (type.Stock.Count, Shown(type)));
        }
        game.Hand.Wait(0.1f);
        Assert.Equal(2, type.Stock.Count);
    }

    [Fact]
    public void Refused_or_cut_short_it_costs_nothing()
    {
        Tap(BoosterType.Shuffle);
        game.Level.IsBusy = true;
        game.Hand.Wait(1);
        Assert.Equal((3, "3"), (BoosterType.Shuffle.Stock.Count, Shown(BoosterType.Shuffle)));

        game.Level.IsBusy = false;
        Tap(BoosterType.Shuffle);
        game.Hand.Wait(0.2f);
        game.Level.Close();
        game.Hand.Wait(1);
        Assert.Equal(3, BoosterType.Shuffle.Stock.Count);
        Assert.False(bar.IsUsingBooster);
    }

    [Fact]
    public void While_one_is_on_its_way_no_other_can_be_used()
    {
        Tap(BoosterType.Shuffle);
        Tap(BoosterType.Hint);
        Tap(BoosterType.Shuffle);
        game.Hand.Wait(2);
        Assert.Equal((2, 3), (BoosterType.Shuffle.Stock.Count, BoosterType.Hint.Stock.Count));
    }

    [Fact]
    public void Without_any_left_its_shop_opens()
    {
        StateManager.I.AddPopUp("StateShopHint", () => new StateShopBooster(BoosterType.Hint));
        StateManager.I.AddPopUp(StateShop.Id, () => new EmptyScreen.EmptyPopUp());
        BoosterType.Hint.Stock.Set(0);
        Stock.Coins.Set(BoosterType.Hint.Offer.Price - 1);
        Tap(BoosterType.Hint);
        game.Hand.Wait(1);
        Assert.Equal("aaabbb", game.Free);
        var buy = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button is not VideoButton);
        game.Hand.Tap(buy);
        game.Hand.Wait(1);
        Assert.Equal(("Shop", 0), (StateManager.I.ShowingPopups[^1].Name, BoosterType.Hint.Stock.Count));

        StateManager.I.ExitPopUp();
        Stock.Coins.Change(1, "found");
        game.Hand.Wait(1);
        game.Hand.Tap(buy);
        game.Hand.Tap(buy);
        // What was bought is counted up once it can be seen.
        Assert.True(game.Hand.WaitUntil(() => !StateManager.I.IsPopUpShowing));
        Assert.Equal("0", Shown(BoosterType.Hint));
        game.Hand.Wait(0.5f);
        Assert.Equal((0, 3, "3", false), (Stock.Coins.Count, BoosterType.Hint.Stock.Count, Shown(BoosterType.Hint), StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void One_earned_with_a_video_acts_at_once_if_it_can_and_else_is_kept()
    {
        foreach (var earned in new[] { BoosterType.Hint, BoosterType.TileReturn })
        {
            earned.Stock.Change(1, "video");
            bar.UseAtOnce(earned.Reward);
        }
        game.Hand.Wait(2);
        Assert.Equal((3, 4, "bbb"), (BoosterType.Hint.Stock.Count, BoosterType.TileReturn.Stock.Count, game.Free));
    }

    [Fact]
    public void Undo_gives_back_the_last_tile_of_the_dock()
    {
        game.Tap("ab");
        game.Hand.Wait(1);
        Tap(BoosterType.TileReturn);
        game.Hand.Wait(1);
        Assert.Equal(("a", "aabbb"), (game.Dock, game.Free));
    }

    [Fact]
    public void The_magnet_finishes_what_the_dock_has_most_of()
    {
        game.Tap("b");
        game.Hand.Wait(1);
        Tap(BoosterType.Hint);
        Assert.False(game.Tap("b"));
        game.Hand.Wait(2);
        Assert.Equal(("", "aaa"), (game.Dock, game.Free));
    }

    [Fact]
    public void The_extra_slot_comes_once_in_a_level()
    {
        Tap(BoosterType.ExtraBox);
        game.Hand.Wait(2);
        Tap(BoosterType.ExtraBox);
        game.Hand.Wait(2);
        Assert.Equal((2, 8), (BoosterType.ExtraBox.Stock.Count, game.Level.Dock.Slots.Count));
    }

    [Fact]
    public void A_shuffle_keeps_all_kinds_and_frees_what_the_dock_waits_for()
    {
        for (var seed = 0; seed < 20; seed++)
        {
            var level = new TestLevel("b . . b b", "a a a c c") { Game = { Random = new Random(seed) } };
            level.Tap("aa");
            level.Hand.Wait(1);
            level.Level.Boosters.UsePowerUp(BoosterType.Shuffle);
            level.Hand.Wait(2);
            var tiles = level.Level.Board.Tiles;
            Assert.Equal("abbbcc", string.Concat(tiles.Select(tile => tile.TileData.IconName).Order()));
            Assert.Contains(level.Level.FreeTiles, tile => tile.TileData.IconName == "a");
        }
    }

    void Tap(BoosterType type) => game.Hand.Tap(bar.GetPanel(type));

    /// <summary>The number on its button.</summary>
    string Shown(BoosterType type) => bar.GetPanel(type).Find<Number>()!.Text;
}
