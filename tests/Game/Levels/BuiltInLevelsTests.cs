using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>Checks the levels that are shipped with the game.</summary>
public sealed class BuiltInLevelsTests
{
    [Fact]
    public void Every_level_can_be_dealt_in_whole_triples()
    {
        var database = new LevelDatabase(Content.Folder);
        var levels = Enumerable.Range(0, database.DefaultLevel.TotalLevelCount).Select(index => database.GetLevelData(index)!).ToList();
        Assert.InRange(levels.Count, 600, 10_000);
        Assert.Null(database.DefaultLevel.FindError(levels.Count));
        Assert.All(levels, level =>
        {
            var tileCount = level.GetAmountOfFilledCells();
            Assert.True(tileCount > 0 && tileCount % 3 == 0);
            Assert.InRange(database.AvailableForLevel(level, 0).Length, 3, tileCount / 3);
        });
    }

    /// <summary>Players could get stuck if they left many tiles with hidden pictures to the end of a level.</summary>
    [Fact]
    public void Few_tiles_hide_their_pictures()
    {
        var database = new LevelDatabase(Content.Folder);
        for (var index = 0; index < database.DefaultLevel.TotalLevelCount; index++)
        {
            var hidden = new BoardLayout(database.GetLevelData(index)!).Tiles.Where(tile => tile.Effect == TileEffectType.Unknown).ToList();
            var uncovered = hidden.Where(tile => tile.CoveredBy.Count == 0).ToList();
            Assert.True(hidden.Count <= 6 && uncovered.Count <= 4, $"level {index + 1}");
            Assert.True(uncovered.TrueForAll(tile => tile.Covers.Count < 6), $"In level {index + 1} a hidden tile lies on many others");
        }
    }

    [Fact]
    public void Themed_level_uses_tiles_of_its_packs()
    {
        var database = new LevelDatabase(Content.Folder);
        var levels = Enumerable.Range(0, database.DefaultLevel.TotalLevelCount).Select(index => database.GetLevelData(index)!)
            .Where(level => level.PackID.Length > 0).ToList();
        Assert.NotEmpty(levels);
        Assert.Empty(levels.SelectMany(level => level.PackID).Except(database.Tiles.SelectMany(kind => kind.PackID)));
        Assert.All(levels, level =>
        {
            var kinds = database.AvailableForLevel(level, 0);
            Assert.True(kinds.Count(kind => kind.PackID.Any(level.PackID.Contains)) >= Math.Min(kinds.Length, 12));
        });
    }

    [Fact]
    public void First_level_has_two_rows_of_three_tiles_on_the_bottom_layer()
    {
        var tiles = FirstLevel.CreateTiles(new LevelDatabase(Content.Folder)).Tiles;
        Assert.Equal(6, tiles.Length);
        Assert.All(tiles, tile => Assert.Equal(1, tile.ElementPosition.LayerId));
        Assert.All(tiles.GroupBy(tile => tile.TileData), row => Assert.Single(row.Select(tile => tile.ElementPosition.Y).Distinct()));
    }
}
