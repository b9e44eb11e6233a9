using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tests;

public sealed class LevelDatabaseTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(99, 99)]
    [InlineData(100, 19)]
    [InlineData(180, 99)]
    [InlineData(181, 19)]
    [InlineData(-5, 14)]
    [InlineData(int.MaxValue, 64)]
    public void Past_its_end_the_collection_goes_round(int index, int played)
    {
        var database = Database(levels: 100);
        Assert.Equal(played, database.GetLevelData(index)!.ElementsPerLevel);
    }

    [Fact]
    public void Far_below_zero_any_level_plays() => Assert.NotNull(Database(levels: 100).GetLevelData(-30));

    [Fact]
    public void A_downloaded_collection_serves_only_when_it_holds_levels()
    {
        var database = Database(levels: 1);
        var path = folder.File("newer.dat");
        File.WriteAllBytes(path, LevelWriter.Write([SmallLevels.Row(3, kinds: 77)]));
        database.RemoteLevels = () => new(path);
        Assert.Equal(77, database.GetLevelData(0)!.ElementsPerLevel);

        File.WriteAllBytes(path, [1, 2, 3]);
        Assert.Equal(0, database.GetLevelData(0)!.ElementsPerLevel);
    }

    [Fact]
    public void Without_levels_there_is_none() => Assert.Null(Database(levels: 0).GetLevelData(3));

    [Theory]
    [InlineData(8, -2, 27, 6)]
    [InlineData(8, 0, 18, 6)] // a third of the tiles
    [InlineData(8, 2, 60, 10)]
    [InlineData(20, 0, 90, 12)] // all that a new player owns
    [InlineData(3, -9, 27, 1)] // a losing streak never empties the board
    [InlineData(8, 0, 2, 0)]
    public void The_number_of_kinds_keeps_its_bounds(int wished, int addition, int tiles, int dealt) =>
        Assert.Equal(dealt, Database().AvailableForLevel(SmallLevels.Row(tiles, wished), addition).Distinct().Count());

    [Fact]
    public void Only_unlocked_kinds_are_dealt()
    {
        var database = Database();
        database.Packs = () => new(Unlocked: 1, UnlockedOfNext: 2, IsPriority: false);
        var kinds = database.AvailableForLevel(SmallLevels.Row(90, kinds: 99), 0);
        Assert.Equal(12 + 4 + 2, kinds.Length);
        Assert.Equal(["pack2-0", "pack2-1"], kinds.Where(kind => kind.CollectionID == 2).Select(kind => kind.IconName));
    }

    [Fact]
    public void A_fresh_pack_comes_first()
    {
        var database = Database();
        database.Packs = () => new(Unlocked: 2, UnlockedOfNext: 0, IsPriority: true);
        var kinds = database.AvailableForLevel(SmallLevels.Row(90, kinds: 6), 0);
        Assert.Equal(6, kinds.Length);
        Assert.Equal(4, kinds.Count(kind => kind.CollectionID == 2));
    }

    [Fact]
    public void A_level_gets_the_kinds_it_asks_for_even_when_locked()
    {
        var named = Database().AvailableForLevel(SmallLevels.Row(6, kinds: 2, objectID: ["pack2-3", "pack1-0"]), 0);
        Assert.Equal(["pack1-0", "pack2-3"], named.Select(kind => kind.IconName).Order());

        var packed = Database().AvailableForLevel(SmallLevels.Row(12, kinds: 4, packID: ["two"]), 0);
        Assert.All(packed, kind => Assert.Equal(2, kind.CollectionID));

        // Where kinds are named packs do not count, and a named kind takes no place of those unlocked.
        var database = Database();
        database.Packs = () => new(Unlocked: 1, UnlockedOfNext: 1, IsPriority: false);
        var both = database.AvailableForLevel(SmallLevels.Row(90, kinds: 99, objectID: ["pack2-0"], packID: ["two"]), 0);
        Assert.Equal(["pack2-0", "pack2-1"], both.Where(kind => kind.CollectionID == 2).Select(kind => kind.IconName).Order());
    }

    [Fact]
    public void A_running_season_brings_its_own_kinds()
    {
        var database = Database();
        database.InitSeasonalTile(["season/egg", "season/hare"]);
        var level = SmallLevels.Row(30, objectID: ["pack1-0"]);
        Assert.Contains(database.AvailableForLevel(level, 0), kind => kind.IconName == "pack1-0");

        database.Season = () => new(IsRunning: true, LowTile: "hare", HighTile: "");
        var kinds = database.AvailableForLevel(level, 0);
        Assert.Equal(["egg", "hare"], kinds.Select(kind => kind.IconName).Order());
        Assert.DoesNotContain(kinds, kind => database.Tiles.Contains(kind));
        Assert.Equal("season/hare", database.GetTutorialLowTile()?.Icon);
        Assert.Null(database.GetTutorialHighTile());
    }

    [Theory]
    [InlineData(0, "meadow")]
    [InlineData(8, "meadow")]
    [InlineData(9, "brook")]
    [InlineData(24, "night")]
    [InlineData(500, "night")]
    public void The_background_follows_the_shown_level(int currentLevel, string picture)
    {
        var database = new LevelDatabase(folder.Path) { BackgroundData = [new("meadow", 1), new("brook", 10), new("night", 25)] };
        database.CurrentLevel = () => currentLevel;
        Assert.Equal(picture, database.GetLastAvailableBackgroundData()!.Picture);
    }

    /// <summary>12 kinds known from the start and two packs of 4; level i asks for i kinds.</summary>
    LevelDatabase Database(int levels = 1)
    {
        foreach (var (pack, number, count) in ((string, int, int)[])[("start", 0, 12), ("one", 1, 4), ("two", 2, 4)])
        {
            var art = Directory.CreateDirectory(folder.File($"art/tiles/{number:00}-{pack}")).FullName;
            for (var i = 0; i < count; i++) File.WriteAllText(Path.Combine(art, $"pack{number}-{i}.svg"), "");
        }
        var collection = folder.File("levels/LevelCollections/DefaultLevel/defaultLevels.datgz");
        Directory.CreateDirectory(Path.GetDirectoryName(collection)!);
        File.WriteAllBytes(collection, LevelWriter.Pack([.. Enumerable.Range(0, levels).Select(i => SmallLevels.Row(3, kinds: i))]));
        return new(folder.Path) { Random = new Random(5) };
    }
}
