using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tests;

public sealed class LevelControllerTests
{
    [Theory]
    [InlineData("ac", "a .", "b c")]
    [InlineData("a", "a", "b c / d e")]
    [InlineData("ab", "a b", "c d e / . f .")]
    [InlineData("ab", "a", "b . / . c / . d")]
    public void Tile_is_free_when_nothing_lies_on_it(string free, params string[] layers) => Assert.Equal(free, new TestLevel(layers).FreeTiles);

    [Fact]
    public void Covered_tile_is_darker_until_it_is_taken()
    {
        var level = new TestLevel("b . .", "a a a");
        var covered = level.Level.Board.Tiles.Single(tile => !tile.IsUncovered);
        Assert.NotEqual(Color.White, covered.Light);
        level.Level.SubmitElements(level.Level.GetTilesHint()!);
        level.Input.Wait(0.3f);
        Assert.Equal((Color.White, Color.White), (covered.Light, covered.Face.Tint));
    }

    /// <summary>The shadows of several tiles would add up to a dark area, in which free tiles look as if they were covered.</summary>
    [Fact]
    public void Only_the_lowest_of_tiles_in_the_same_position_casts_a_shadow()
    {
        var level = new TestLevel("a", "b", "c d / e f").Level;
        Assert.Equal("bcdef", GetTilesWithShadow());
        level.SubmitElements(level.Board.Tiles.Where(tile => tile.Name == "b").ToList());
        Assert.Equal("acdef", GetTilesWithShadow());

        string GetTilesWithShadow() => string.Concat(level.Board.Tiles.Where(tile => tile.Children[0].Active).Select(tile => tile.Name).Order());
    }

    [Fact]
    public void Board_whose_tiles_fly_in_is_ready_in_less_than_two_seconds()
    {
        var settings = new BoardSettings { TilesFlyIn = true };
        var level = new TestLevel(settings, "a", "a b", "a b", "c d", "c d", "c b", "d e f / e f f").Level;
        Assert.All(level.Board.Tiles, tile => Assert.Equal(level.Scaler.GetPosition(tile.ElementPosition), tile.Position));
        Assert.InRange(level.Game.Clock.Game, 0.5, 1.7);
    }

    [Fact]
    public void Level_is_won_once_the_last_triple_has_left_the_dock()
    {
        var level = new TestLevel("a b a b a b");
        Assert.True(level.Tap("aabbba"));
        Assert.Equal("aaabbb", level.Dock);
        level.Input.WaitUntil(() => level.Level.Dock.Tiles.Count < 6);
        Assert.Equal("", level.Result);
        level.Input.Wait(2);
        Assert.Equal("won", level.Result);
    }

    /// <summary>Players who see a part of the tile below can take both with a quick double click.</summary>
    [Theory]
    [InlineData(0.15f, "a", "a", "b")]
    [InlineData(0.15f, "a", "ba")]
    [InlineData(0.4f, "ab", "a", "b")]
    [InlineData(0.25f, "ab", "a", "b c / d e")]
    public void Second_half_of_a_double_click_takes_no_tile_that_was_hidden(float seconds, string dock, params string[] layers)
    {
        var level = new TestLevel(layers);
        var tiles = level.Level.Board.Tiles;
        var point = (tiles.Single(tile => tile.Name == "a").CanvasPosition + tiles.Single(tile => tile.Name == "b").CanvasPosition) / 2;
        level.Input.Tap(point);
        level.Input.Wait(seconds);
        level.Input.Tap(point);
        Assert.Equal(dock, level.Dock);
    }

    [Fact]
    public void Full_dock_loses_after_half_a_second_unless_a_slot_is_added_in_time()
    {
        foreach (var hasExtraSlot in (bool[])[false, true])
        {
            var level = new TestLevel("a b c d e f g h h");
            Assert.True(level.Tap("abcdefg"));
            Assert.False(level.Tap("h"));
            if (hasExtraSlot) level.Level.Dock.AddExtraSlot();
            level.Input.Wait(0.4f);
            Assert.Equal("", level.Result);
            level.Input.Wait(0.2f);
            Assert.Equal(hasExtraSlot ? "" : "lost", level.Result);
            Assert.Equal(hasExtraSlot, level.Tap("h"));
        }
    }

    [Fact]
    public void Two_fingers_in_the_same_place_take_only_the_topmost_tile()
    {
        var level = new TestLevel("a", "b");
        var frameInput = new FrameInput();
        var point = level.Level.FreeTiles.Single().Position;
        frameInput.Fingers.Add(new(0, point, FingerPhase.Began));
        frameInput.Fingers.Add(new(1, point + Vector2.One, FingerPhase.Began));
        level.Game.Step(InputSimulator.FrameSeconds, frameInput);
        Assert.Equal("a", level.Dock);
    }

    [Fact]
    public void Taps_on_a_popup_do_not_reach_the_board()
    {
        var level = new TestLevel("a b");
        level.Game.Root.Add(new Canvas { Layer = 100, CatchesPointer = true });
        level.Input.Tap(level.Level.Board.Tiles[0]);
        Assert.Equal("", level.Dock);
    }

    [Fact]
    public void Undone_tile_returns_to_its_cell_and_prevents_the_end_of_the_level()
    {
        var level = new TestLevel("a a a b b b");
        level.Tap("aaab");
        level.Input.WaitUntil(() => level.Level.Dock.Tiles[0].State == DockedState.Leaving);
        var results = new List<bool>();
        level.Level.ReturnTiles(1, isRevive: false, putsBesideDock: false, results.Add);
        Assert.Equal("aaa", level.Dock);
        level.Input.Wait(1);
        Assert.Equal([true], results);
        Assert.Equal(("", "bbb"), (level.Result, level.FreeTiles));
        level.Tap("bbb");
        level.Input.Wait(2);
        Assert.Equal("won", level.Result);

        level.Level.ReturnTiles(1, isRevive: false, putsBesideDock: false, results.Add);
        Assert.Equal([true, false], results);
    }

    [Theory]
    [InlineData(true, "efgh")]
    [InlineData(false, "efgh")]
    public void Revive_moves_three_tiles_beside_the_dock_or_back_to_their_cells(bool putsBesideDock, string free)
    {
        var level = new TestLevel("a b c d e f g h");
        level.Tap("abcdefg");
        level.Input.Wait(1);
        level.Level.Revive(putsBesideDock, _ => { });
        level.Input.Wait(1);
        Assert.Equal(("abcd", free), (level.Dock, level.FreeTiles));
        Assert.Equal(putsBesideDock ? 1 : 4, level.Level.Board.Tiles.Count);
        Assert.True(level.Tap("g"));
        Assert.Equal("abcdg", level.Dock);
    }

    [Theory]
    [InlineData("abcdef", false, true)]
    [InlineData("abcdef", false, false)]
    [InlineData("abcdefg", true, true)]
    public void Revive_frees_three_slots_even_if_a_chained_pair_came_with_one_free_slot_left(string taken, bool hasExtraSlot, bool putsBesideDock)
    {
        var level = new TestLevel("a b c d e f g h> i");
        if (hasExtraSlot) level.Level.Dock.AddExtraSlot();
        level.Tap(taken + "h");
        level.Input.Wait(1);
        Assert.Equal(("lost", taken + "hi"), (level.Result, level.Dock));
        level.Level.Revive(putsBesideDock, _ => { });
        level.Input.Wait(1);
        Assert.Equal((3, 9), (level.Level.Dock.Slots.Count - level.Dock.Length, level.Dock.Length + level.FreeTiles.Length));
    }

    [Fact]
    public void Destroyed_level_reports_no_result()
    {
        var level = new TestLevel("a a a");
        level.Tap("aaa");
        level.Level.Destroy();
        level.Input.Wait(3);
        Assert.Equal("", level.Result);
    }

    [Fact]
    public void Random_play_loses_no_tile_and_ends_the_level()
    {
        string[] pictures = [.. new LevelDatabase(Content.Folder).Tiles.Select(tile => tile.Icon).Take(10)];
        var kinds = Enumerable.Range(0, 10).Select(i => new TileData(i, $"{i}", pictures[i], 0)).ToArray();
        for (var seed = 0; seed < 60; seed++)
        {
            var random = new Random(seed);
            Assert.Null(new BoardMonkey(RandomLevel.Create(random), kinds[..random.Next(1, 10)], seed).Play());
        }
    }

    [Fact]
    public void Tile_already_in_the_dock_is_not_moved_there_again()
    {
        var level = new TestLevel("a a a a a a b b b");
        level.Tap("a");
        level.Level.SubmitElements(level.Level.GetTilesHint()!);
        Assert.Equal("aaa", level.Dock);
        level.Input.Wait(1);
        level.Tap("aaabbb");
        level.Input.Wait(2);
        Assert.Equal("won", level.Result);
    }

    [Fact]
    public void Undo_does_not_affect_a_triple_that_is_completed_meanwhile()
    {
        var level = new TestLevel("b c d e a a a b f f f c c d d e e b");
        level.Tap("bcdeaa");
        level.Input.Wait(1);
        level.Tap("ab");
        level.Level.Boosters.UsePowerUp(BoosterType.TileReturn);
        level.Input.Wait(2);
        Assert.Equal(("bbcd", ""), (level.Dock, level.Result));
        Assert.True(level.Tap("f"));
    }
}
