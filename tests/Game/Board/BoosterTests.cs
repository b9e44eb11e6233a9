using Trillium.App;
using Trillium.Board;
using Trillium.Engine;

namespace Trillium.Tests.Board;

public class BoosterTests
{
    readonly TestLevel game = new("a a a b b b");
    readonly PUUIController bar;

    public BoosterTests()
    {
        game.Player.Lasting.Add(new StateManager());
        GameData.SetLevel(20);
        game.Player.Root.Add(new Canvas { Children = [bar = new()] });
        bar.OnLevelStarted(game.Level);
        game.Hand.Wait();
    }

    [Theory]
    [InlineData("a a a b b b", "", "Shuffle Hint ExtraSlot")]
    [InlineData("a a a b b b", "a", "Undo Shuffle Hint ExtraSlot")]
    [InlineData("a b", "", "Shuffle ExtraSlot")]
    [InlineData("a# b# c", "c", "Undo ExtraSlot")]
    public void Boosters_are_offered_while_they_would_do_something(string board, string taps, string useful)
    {
        var level = new TestLevel(board);
        level.Tap(taps);
        Assert.Equal(useful, string.Join(' ', Enum.GetValues<PUType>().Where(level.Level.Boosters.CanUsePU)));
    }

    [Theory]
    [InlineData(PUType.Undo, 0.4f)]
    [InlineData(PUType.Shuffle, 0.5f)]
    [InlineData(PUType.Hint, 0)]
    [InlineData(PUType.ExtraSlot, 0)]
    public void A_booster_acts_when_its_icon_arrives_and_is_paid_for_in_that_moment(PUType type, float arrives)
    {
        game.Tap("a");
        game.Hand.Wait(1);
        Tap(type);
        if (arrives > 0)
        {
            game.Hand.Wait(arrives - 0.05f);
            Assert.Equal((3, "2"), (Count(type), Shown(type)));
        }
        game.Hand.Wait(0.1f);
        Assert.Equal(2, Count(type));
    }

    [Fact]
    public void Refused_or_cut_short_it_costs_nothing()
    {
        Tap(PUType.Shuffle);
        game.Level.IsBusy = true;
        game.Hand.Wait(1);
        Assert.Equal((3, "3"), (Count(PUType.Shuffle), Shown(PUType.Shuffle)));

        game.Level.IsBusy = false;
        Tap(PUType.Shuffle);
        game.Hand.Wait(0.2f);
        game.Level.Close();
        game.Hand.Wait(1);
        Assert.Equal(3, Count(PUType.Shuffle));
        Assert.False(bar.IsUsingBooster);
    }

    [Fact]
    public void While_one_is_on_its_way_no_other_can_be_used()
    {
        Tap(PUType.Shuffle);
        Tap(PUType.Hint);
        Tap(PUType.Shuffle);
        game.Hand.Wait(2);
        Assert.Equal((2, 3), (Count(PUType.Shuffle), Count(PUType.Hint)));
    }

    [Fact]
    public void Without_any_left_its_shop_opens()
    {
        StateManager.I.Add("StateShopHint", () => new BoosterGift(PUSettings.Of(PUType.Hint)));
        BoosterType.Hint.SetTotal(0);
        Tap(PUType.Hint);
        game.Hand.Wait(1);
        Assert.Equal("aaabbb", game.Free);
        game.Hand.Tap(StateManager.I.FindStateByName("StateShopHint")!.Find<Control>("TAKE")!);
        game.Hand.Wait(1.5f);
        Assert.Equal((3, "3", false), (Count(PUType.Hint), Shown(PUType.Hint), StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void One_earned_with_a_video_acts_at_once_if_it_can_and_else_is_kept()
    {
        bar.AfterRewardAds(BoosterType.Hint);
        bar.AfterRewardAds(BoosterType.TileReturn);
        game.Hand.Wait(2);
        Assert.Equal((3, 4, "bbb"), (Count(PUType.Hint), Count(PUType.Undo), game.Free));
    }

    [Fact]
    public void Undo_gives_back_the_last_tile_of_the_dock()
    {
        game.Tap("ab");
        game.Hand.Wait(1);
        Tap(PUType.Undo);
        game.Hand.Wait(1);
        Assert.Equal(("a", "aabbb"), (game.Dock, game.Free));
    }

    [Fact]
    public void The_magnet_finishes_what_the_dock_has_most_of()
    {
        game.Tap("b");
        game.Hand.Wait(1);
        Tap(PUType.Hint);
        Assert.False(game.Tap("b"));
        game.Hand.Wait(2);
        Assert.Equal(("", "aaa"), (game.Dock, game.Free));
    }

    [Fact]
    public void The_extra_slot_comes_once_in_a_level()
    {
        Tap(PUType.ExtraSlot);
        game.Hand.Wait(2);
        Tap(PUType.ExtraSlot);
        game.Hand.Wait(2);
        Assert.Equal((2, 8), (Count(PUType.ExtraSlot), game.Level.Dock.Slots.Count));
    }

    [Fact]
    public void A_shuffle_keeps_all_kinds_and_frees_what_the_dock_waits_for()
    {
        for (var seed = 0; seed < 20; seed++)
        {
            var level = new TestLevel("b . . b b", "a a a c c") { Player = { Random = new Random(seed) } };
            level.Tap("aa");
            level.Hand.Wait(1);
            level.Level.Boosters.UsePowerUp(PUType.Shuffle);
            level.Hand.Wait(2);
            var tiles = level.Level.Board.Tiles;
            Assert.Equal("abbbcc", string.Concat(tiles.Select(tile => tile.TileData.IconName).Order()));
            Assert.Contains(level.Level.FreeTiles, tile => tile.TileData.IconName == "a");
        }
    }

    void Tap(PUType type) => game.Hand.Tap(bar.GetPanel(type));

    static int Count(PUType type) => PUSettings.Of(type).Booster.GetTotal();

    /// <summary>The number on its button.</summary>
    string Shown(PUType type) => bar.GetPanel(type).Find<Trillium.Kit.Number>()!.Text;
}
