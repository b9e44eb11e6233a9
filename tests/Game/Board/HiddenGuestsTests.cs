using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Tests guests, such as ladybirds, that are hidden under leaves on tiles.</summary>
public sealed class HiddenGuestsTests
{
    sealed class FakeGuests : ITileGuests
    {
        public int GuestCount, FoundCount;
        public string Id => "fake";
        public bool AreInNextLevel => true;
        public void OnEnterGame(int count) => GuestCount = count;
        public void OnGuestFound() => FoundCount++;
    }

    [Fact]
    public void Uncovered_guest_loses_a_leaf_with_each_taken_tile_and_is_found_only_while_it_has_leaves()
    {
        var level = new TestLevel("b . . . . .", "a a a b c c");
        var fakeGuests = new FakeGuests();
        _ = new HiddenGuests(level.Level, fakeGuests);
        var guestTiles = level.Level.Board.Tiles.Where(tile => tile.IsWCTile).ToArray();
        int[] GetLeafCounts() => [.. guestTiles.Select(tile => tile.HiddenGuest!.LeafCount)];

        level.Tap("c");
        Assert.Equal([4, 3, 3], GetLeafCounts());
        level.Tap("a");
        Assert.Equal([4, 0, 2], GetLeafCounts());
        level.Tap("bcb");
        Assert.Equal([2, 0, 0], GetLeafCounts());
        level.Tap("aa");
        Assert.Equal((3, 2), (fakeGuests.GuestCount, fakeGuests.FoundCount));
    }

    [Fact]
    public void Magnet_finds_the_guests_on_all_tiles_that_it_takes()
    {
        var level = new TestLevel("a a a b b c");
        var fakeGuests = new FakeGuests();
        _ = new HiddenGuests(level.Level, fakeGuests);
        level.Tap("bbc");
        level.Level.Boosters.UsePowerUp(BoosterType.Hint);
        level.Input.Wait(2);
        Assert.Equal(3, fakeGuests.FoundCount);
    }

    [Fact]
    public void Tile_whose_guest_has_left_is_shuffled_like_any_other()
    {
        var level = new TestLevel("d . . . .", "a a a c c c d d e e e f f");
        foreach (var tile in level.Level.Board.Tiles.Where(tile => tile.Name == "a"))
        {
            tile.InitWCState(TileGuest.Ladybird);
            while (tile.IsWCTile) tile.HiddenGuest!.RemoveLeaf(0);
        }
        level.Tap("aa");
        level.Input.Wait(1);
        Assert.DoesNotContain(level.Level.FreeTiles, tile => tile.TileData.IconName == "a");
        level.Level.Boosters.UsePowerUp(BoosterType.Shuffle);
        level.Input.Wait(2);
        Assert.Contains(level.Level.FreeTiles, tile => tile.TileData.IconName == "a");
    }

    [Theory]
    [InlineData("a a a a b b b b b b", "b")]
    [InlineData("a a a a b b b b b", "")]
    [InlineData("a* a* a* b b b", "b")]
    [InlineData("a* a a a b b", "a")]
    [InlineData("a a a a a a a a a a a a b b b", "b")]
    [InlineData("a a a a a a a a a a a a", "a")]
    public void Only_whole_triples_of_plain_tiles_hide_guests(string row, string expectedKind)
    {
        var level = new TestLevel(row);
        var picked = HiddenGuests.PickTilesByPriorityIconGroup(level.Level.Board.Tiles, new Random(1));
        Assert.Equal(expectedKind, string.Concat(picked.Select(tile => tile.Name).Distinct()));
    }

    [Fact]
    public void Equal_tiles_match_whether_or_not_they_hide_a_guest()
    {
        var level = new TestLevel("a a a b");
        level.Level.Board.Tiles[0].InitWCState(TileGuest.Ladybird);
        Assert.Equal(3, level.Level.GetTilesHint()?.Count);
        level.Tap("aaa");
        level.Input.Wait(2);
        Assert.Equal("", level.Dock);
    }
}
