using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class DockTests
{
    readonly Game game = new();
    readonly DockModel<TileBehavior> dock = new();

    /// <summary>Adds a tile for each letter. The tiles are at rest at once, without an animation.</summary>
    void Add(string kinds)
    {
        foreach (var kind in kinds) dock.Add(new(new(kind, $"{kind}", "tiles/00-garden/bee", 0), default)).State = DockedState.Resting;
    }

    string DockedKinds => string.Concat(dock.Tiles.Select(docked => docked.Tile.Name));

    [Theory]
    [InlineData("", "a", "a")]
    [InlineData("abc", "d", "abcd")]
    [InlineData("aabc", "a", "aaabc")]
    [InlineData("abcdef", "b", "abbcdef")]
    [InlineData("aaab", "a", "aaaab")]
    public void Tile_is_placed_next_to_others_of_its_kind(string before, string added, string after)
    {
        Add(before);
        Add(added);
        Assert.Equal(after, DockedKinds);
    }

    [Theory]
    [InlineData("abcdef", 7, false)]
    [InlineData("abcdefg", 7, true)]
    [InlineData("abbcdef", 7, true)]
    [InlineData("aaabcdef", 7, false)]
    [InlineData("abcdefg", 8, false)]
    [InlineData("aabbccdd", 8, true)]
    [InlineData("aaabbbcccdefgh", 7, false)]
    public void Dock_is_full_when_tiles_outside_of_triples_fill_all_slots(string kinds, int slotCount, bool isFull)
    {
        dock.MaxSlot = slotCount;
        Add(kinds);
        Assert.Equal(isFull, dock.IsFilled);
    }

    [Fact]
    public void Triple_is_removed_once_and_only_after_all_three_tiles_have_arrived()
    {
        Add("baac");
        var movingTile = dock.Add(dock.Tiles[1].Tile);
        Assert.Null(dock.MarkMatch());
        movingTile.State = DockedState.Resting;
        var match = dock.MarkMatch()!;
        Assert.Equal("aaa", string.Concat(match.Select(docked => docked.Tile.Name)));
        Assert.Null(dock.MarkMatch());

        Add("a");
        Assert.Equal("abc", string.Concat(dock.FindUnmatched().Select(tile => tile.Name).Order()));
        Assert.Equal("cab", string.Concat(dock.TakeBack(5).Select(tile => tile.Name)));
        dock.Remove(match);
        Assert.Empty(dock.Tiles);
    }

    [Fact]
    public void Undo_takes_back_no_tile_of_a_leaving_triple_even_among_five_of_a_kind()
    {
        Add("aaaaa");
        foreach (var docked in dock.Tiles.Take(2)) docked.State = DockedState.Flying;
        TileBehavior[] unmatched = [.. dock.Tiles.Take(2).Select(docked => docked.Tile)];
        Assert.NotNull(dock.MarkMatch());
        Assert.Equal(unmatched, dock.FindUnmatched());
    }

    [Theory]
    [InlineData("bcdeaaa", 1, "e", "bcdaaa")]
    [InlineData("bcdeaaaa", 1, "a", "bcdeaaa")]
    [InlineData("aaabbb", 3, "", "aaabbb")]
    public void Only_tiles_outside_of_triples_are_taken_back(string before, int count, string taken, string after)
    {
        Add(before);
        Assert.Equal(taken, string.Concat(dock.TakeBack(count).Select(tile => tile.Name)));
        Assert.Equal(after, DockedKinds);
    }
}
