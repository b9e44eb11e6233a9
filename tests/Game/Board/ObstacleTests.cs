using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>Tests the obstacles of tiles. TestLevel explains the symbols that describe a level.</summary>
public sealed class ObstacleTests
{
    [Theory]
    [InlineData("a# b c", "b", "ac")]
    [InlineData("a# b c", "c", "b")]
    // Without a tile beside it, the crate is open from the start.
    [InlineData("a# . b", "b", "a")]
    [InlineData("a# b c d", "cb", "ad")]
    public void Crate_opens_when_a_tile_beside_it_is_taken(string row, string taps, string free)
    {
        var level = new TestLevel(row);
        Assert.True(level.Tap(taps));
        Assert.Equal(free, level.FreeTiles);
    }

    [Fact]
    public void Covered_crate_does_not_open_when_a_tile_beside_it_is_taken()
    {
        var level = new TestLevel(". e . . .", "f a# b c d");
        Assert.True(level.Tap("be"));
        Assert.Equal("cdf", level.FreeTiles);
    }

    [Fact]
    public void Crate_opens_once_uncovered_if_all_tiles_beside_it_were_taken()
    {
        var level = new TestLevel("e . . .", "a# b c d");
        Assert.True(level.Tap("b"));
        Assert.Equal("cde", level.FreeTiles);
        Assert.True(level.Tap("e"));
        Assert.Equal("acd", level.FreeTiles);
    }

    [Fact]
    public void Crate_without_a_neighbour_in_a_saved_level_of_an_earlier_version_opens()
    {
        var level = new TestLevel("a# b c d");
        var snapshot = LevelSnapshot.Create(level.Level);
        (snapshot with { Level = 1, Board = [.. snapshot.Board.Where(tile => tile.X != 1)] }).Save();
        var saved = LevelSnapshot.Load()!;
        var restored = level.Game.Root.Add(new LevelController(saved.LevelData, saved.Tiles, new BoardSettings(), saved));
        level.Input.Wait(1);
        Assert.Equal(3, restored.FreeTiles.Count());
    }

    [Fact]
    public void Crate_does_not_open_when_a_tile_set_aside_by_a_revive_is_taken()
    {
        var level = new TestLevel(". e . . . . . . .", "i a# g b c d f h i");
        level.Tap("bcdfhge");
        level.Input.Wait(1);
        level.Level.Revive(true, _ => { });
        level.Input.Wait(1);
        Assert.True(level.Tap("g"));
        Assert.DoesNotContain('a', level.FreeTiles);
    }

    [Fact]
    public void Ice_melts_with_the_third_tile_taken_after_it_was_uncovered()
    {
        var level = new TestLevel("e . . . . .", "a* b c d f g");
        Assert.True(level.Tap("bec"));
        Assert.Equal("dfg", level.FreeTiles);
        Assert.True(level.Tap("df"));
        Assert.Equal("ag", level.FreeTiles);
    }

    [Theory]
    [InlineData("a> b c", "a", "ab")]
    [InlineData("a> b c", "b", "ab")]
    // The chain leads to an empty cell, so it has no effect.
    [InlineData("a > b c", "a", "a")]
    public void Chained_tiles_are_taken_together(string row, string tapped, string dock)
    {
        var level = new TestLevel(row.Replace("a >", "a> ."));
        Assert.True(level.Tap(tapped));
        Assert.Equal(dock, level.Dock);
        level.Input.Wait(1);
        Assert.All(level.Level.Dock.Tiles, docked => Assert.Equal(DockedState.Resting, docked.State));
    }

    [Fact]
    public void Chained_tiles_stay_while_one_of_them_is_covered()
    {
        var level = new TestLevel("c .", "a> b");
        Assert.Equal("c", level.FreeTiles);
        Assert.True(level.Tap("cb"));
        Assert.Equal("cab", level.Dock);
    }

    [Fact]
    public void Chain_stays_between_its_tiles_after_it_blocked_a_tap()
    {
        var level = new TestLevel("c .", "a> b");
        var padlock = level.Game.Root.Find<Chain>()!.FindAll<Image>().Last();
        var position = padlock.CanvasPosition;
        Assert.False(level.Level.Tap(level.Level.Board.Tiles.First(tile => tile.Name == "a")));
        level.Input.Wait(0.1f);
        Assert.NotEqual(position, padlock.CanvasPosition);
        level.Input.Wait(1);
        Assert.Equal(position, padlock.CanvasPosition);
    }

    [Fact]
    public void Only_the_top_tile_of_a_stack_can_be_taken_and_undo_returns_it_to_the_top()
    {
        var level = new TestLevel("abc d");
        Assert.Equal("cd", level.FreeTiles);
        Assert.True(level.Tap("cb"));
        level.Level.ReturnTiles(1, isRevive: false, putsBesideDock: false, _ => { });
        level.Input.Wait(1);
        Assert.Equal("bd", level.FreeTiles);
        Assert.Equal(1, level.Level.Board.Tiles.Single(tile => tile.Name == "b").ElementPosition.StackTileData.StackIndex);
    }

    [Fact]
    public void Hidden_picture_is_revealed_on_the_way_to_the_dock()
    {
        var level = new TestLevel("a? b");
        var tile = level.Level.Board.Tiles[0];
        Assert.Equal(TileEffectType.Unknown, tile.Effect?.EffectType);
        level.Tap("a");
        for (var frame = 0; frame < 60; frame++)
        {
            level.Input.Wait();
            // A shadow wider than its tile would be a dark square.
            Assert.Equal(tile.Face.Scale.X, tile.Shadow.Scale.X, 0.01f);
        }
        Assert.Null(tile.Effect);
        Assert.Equal(1, tile.Face.Scale.X, 0.01f);
    }

    [Theory]
    [InlineData("ab", "a# b#")]
    [InlineData("ab", "a* b#")]
    public void Obstacles_open_when_no_other_tile_can_be_taken(string free, string row) => Assert.Equal(free, new TestLevel(row).FreeTiles);
}
