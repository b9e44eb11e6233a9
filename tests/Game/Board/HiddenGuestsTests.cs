using Trillium.App;
using Trillium.Board;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests guests, such as ladybirds, that are hidden under leaves on tiles.</summary>
public sealed class HiddenGuestsTests
{
    sealed class FakeGuests : Feature, ITileGuests
    {
        public int GuestCount, FoundCount;
        public override ITileGuests Guests => this;
        public TileGuest Guest { get; set; } = TileGuest.Ladybird;
        public string Id => "fake";
        public bool AreInNextLevel => true;
        public int Points { get; set; }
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
    public void Level_has_no_ordinary_tile_that_looks_like_its_guests()
    {
        using var fresh = new FreshGame(day: new(2027, 4, 1));
        NewPackController.SetTotalPackUnlocked(37);
        var (database, level) = (fresh.Game.Get<LevelDatabase>(), SmallLevels.CreateRow(900, kindCount: 300));
        string[] GetOrdinaryAndEasterTiles() =>
            [.. database.AvailableForNormalLevel(level, 0).Concat(database.AvailableForLevel(level, 0)).Select(kind => kind.IconName)];

        var allTiles = GetOrdinaryAndEasterTiles();
        var fakeGuests = Features.I.Add(new FakeGuests());
        string FindMissingTiles(TileGuest guest)
        {
            fakeGuests.Guest = guest;
            return string.Join(' ', allTiles.Except(GetOrdinaryAndEasterTiles()));
        }

        var hunt = new TournamentEventConfig { Type = "ElementHunt", CollectibleObjectsID = [1, 2, 3] };
        Assert.Equal(["ladybird", "butterfly"], WeeklyAnimal.All.Select(animal => FindMissingTiles(animal.Guest)));
        Assert.Equal(["mushroom", "butterfly", "trillium"], Enumerable.Range(1, 3).Select(season => FindMissingTiles(hunt.GetHuntItem(season)!)));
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
