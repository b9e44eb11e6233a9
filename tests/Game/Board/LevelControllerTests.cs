using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PlayTests
{
    [Theory]
    [InlineData("ac", "a .", "b c")]
    [InlineData("a", "a", "b c / d e")]
    [InlineData("ab", "a b", "c d e / . f .")]
    [InlineData("ab", "a", "b . / . c / . d")]
    public void A_tile_is_free_when_nothing_lies_on_it(string free, params string[] layers) => Assert.Equal(free, new TestLevel(layers).Free);

    [Fact]
    public void Covered_tiles_lie_in_the_shade_and_leave_it_at_the_latest_when_they_are_fetched()
    {
        var level = new TestLevel("b . .", "a a a");
        var covered = level.Level.Board.Tiles.Single(tile => !tile.IsUncovered);
        Assert.NotEqual(Color.White, covered.Light);
        level.Level.SubmitElements(level.Level.GetTilesHint()!);
        level.Hand.Wait(0.3f);
        Assert.Equal((Color.White, Color.White), (covered.Light, covered.Face.Tint));
    }

    /// <summary>The shades of a whole pile would add up to a dark block, in which free tiles look covered.</summary>
    [Fact]
    public void Of_tiles_straight_above_each_other_only_the_lowest_casts_a_shade()
    {
        var level = new TestLevel("a", "b", "c d / e f").Level;
        Assert.Equal("bcdef", Casting());
        level.SubmitElements(level.Board.Tiles.Where(tile => tile.Name == "b").ToList());
        Assert.Equal("acdef", Casting());

        string Casting() => string.Concat(level.Board.Tiles.Where(tile => tile.Children[0].Active).Select(tile => tile.Name).Order());
    }

    [Fact]
    public void A_board_that_flies_in_lies_as_any_other_after_no_longer_time()
    {
        var settings = new BoardSettings { FliesIn = true };
        var level = new TestLevel(settings, "a", "a b", "a b", "c d", "c d", "c b", "d e f / e f f").Level;
        Assert.All(level.Board.Tiles, tile => Assert.Equal(level.Scaler.GetPosition(tile.ElementPosition), tile.Position));
        Assert.InRange(level.Game.Clock.Game, 0.5, 1.7);
    }

    [Fact]
    public void The_last_triple_wins_once_it_has_left()
    {
        var level = new TestLevel("a b a b a b");
        Assert.True(level.Tap("aabbba"));
        Assert.Equal("aaabbb", level.Dock);
        level.Hand.WaitUntil(() => level.Level.Dock.Tiles.Count < 6);
        Assert.Equal("", level.End);
        level.Hand.Wait(2);
        Assert.Equal("won", level.End);
    }

    [Fact]
    public void A_full_dock_loses_after_half_a_second_unless_a_place_is_added_in_time()
    {
        foreach (var isSaved in (bool[])[false, true])
        {
            var level = new TestLevel("a b c d e f g h h");
            Assert.True(level.Tap("abcdefg"));
            Assert.False(level.Tap("h"));
            if (isSaved) level.Level.Dock.AddExtraSlot();
            level.Hand.Wait(0.4f);
            Assert.Equal("", level.End);
            level.Hand.Wait(0.2f);
            Assert.Equal(isSaved ? "" : "lost", level.End);
            Assert.Equal(isSaved, level.Tap("h"));
        }
    }

    [Fact]
    public void A_finger_takes_the_tile_in_the_frame_in_which_it_comes_down_and_only_that_tile()
    {
        var level = new TestLevel("a", "b");
        var signals = new FrameInput();
        var point = level.Level.FreeTiles.Single().Position;
        signals.Fingers.Add(new(0, point, FingerPhase.Began));
        signals.Fingers.Add(new(1, point + Vector2.One, FingerPhase.Began));
        level.Game.Step(Hand.Frame, signals);
        Assert.Equal("a", level.Dock);
    }

    [Fact]
    public void What_a_popup_catches_does_not_reach_the_board()
    {
        var level = new TestLevel("a b");
        level.Game.Root.Add(new Canvas { Layer = 100, CatchesPointer = true });
        level.Hand.Tap(level.Level.Board.Tiles[0]);
        Assert.Equal("", level.Dock);
    }

    [Fact]
    public void A_tile_taken_back_returns_to_its_cell_and_keeps_the_level_open()
    {
        var level = new TestLevel("a a a b b b");
        level.Tap("aaab");
        level.Hand.WaitUntil(() => level.Level.Dock.Tiles[0].State == DockedState.Leaving);
        var calls = new List<bool>();
        level.Level.ReturnTiles(1, isRevive: false, isSlotOutBox: false, calls.Add);
        Assert.Equal("aaa", level.Dock);
        level.Hand.Wait(1);
        Assert.Equal([true], calls);
        Assert.Equal(("", "bbb"), (level.End, level.Free));
        level.Tap("bbb");
        level.Hand.Wait(2);
        Assert.Equal("won", level.End);

        level.Level.ReturnTiles(1, isRevive: false, isSlotOutBox: false, calls.Add);
        Assert.Equal([true, false], calls);
    }

    [Theory]
    [InlineData(true, "efgh")]
    [InlineData(false, "efgh")]
    public void A_revive_gives_three_tiles_back_beside_the_dock_or_to_their_cells(bool isBeside, string free)
    {
        var level = new TestLevel("a b c d e f g h");
        level.Tap("abcdefg");
        level.Hand.Wait(1);
        level.Level.Revive(isBeside, _ => { });
        level.Hand.Wait(1);
        Assert.Equal(("abcd", free), (level.Dock, level.Free));
        Assert.Equal(isBeside ? 1 : 4, level.Level.Board.Tiles.Count);
        Assert.True(level.Tap("g"));
        Assert.Equal("abcdg", level.Dock);
    }

    [Fact]
    public void Nothing_happens_to_a_level_that_was_left()
    {
        var level = new TestLevel("a a a");
        level.Tap("aaa");
        level.Level.Destroy();
        level.Hand.Wait(3);
        Assert.Equal("", level.End);
    }

    [Fact]
    public void However_senselessly_it_is_played_no_tile_is_lost_and_the_level_ends()
    {
        string[] pictures = [.. new LevelDatabase(Content.Folder).Tiles.Select(tile => tile.Icon).Take(10)];
        var kinds = Enumerable.Range(0, 10).Select(i => new TileData(i, $"{i}", pictures[i], 0)).ToArray();
        for (var seed = 0; seed < 60; seed++)
        {
            var random = new Random(seed);
            Assert.Null(new Monkey(Scatter.Level(random), kinds[..random.Next(1, 10)], seed).Play());
        }
    }

    [Fact]
    public void A_tile_that_is_in_the_dock_already_is_not_sent_there_again()
    {
        var level = new TestLevel("a a a a a a b b b");
        level.Tap("a");
        level.Level.SubmitElements(level.Level.GetTilesHint()!);
        Assert.Equal("aaa", level.Dock);
        level.Hand.Wait(1);
        level.Tap("aaabbb");
        level.Hand.Wait(2);
        Assert.Equal("won", level.End);
    }

    [Fact]
    public void An_undo_under_way_while_a_triple_is_completed_leaves_the_triple_alone()
    {
        var level = new TestLevel("b c d e a a a b f f f c c d d e e b");
        level.Tap("bcdeaa");
        level.Hand.Wait(1);
        level.Tap("ab");
        level.Level.Boosters.UsePowerUp(BoosterType.TileReturn);
        level.Hand.Wait(2);
        Assert.Equal(("bbcd", ""), (level.Dock, level.End));
        Assert.True(level.Tap("f"));
    }
}
