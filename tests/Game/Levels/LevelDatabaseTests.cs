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
    public void Levels_repeat_after_the_end_of_the_collection(int index, int expectedIndex)
    {
        var database = CreateDatabase(levelCount: 100);
        Assert.Equal(expectedIndex, database.GetLevelData(index)!.ElementsPerLevel);
    }

    [Fact]
    public void Negative_index_returns_a_level() => Assert.NotNull(CreateDatabase(levelCount: 100).GetLevelData(-30));

    [Fact]
    public void Downloaded_collection_is_used_only_if_it_contains_levels()
    {
        var database = CreateDatabase(levelCount: 1);
        var path = folder.GetPath("newer.dat");
        File.WriteAllBytes(path, LevelWriter.Write([SmallLevels.CreateRow(3, kindCount: 77)]));
        database.RemoteLevels = () => new(path);
        Assert.Equal(77, database.GetLevelData(0)!.ElementsPerLevel);

        File.WriteAllBytes(path, [1, 2, 3]);
        Assert.Equal(0, database.GetLevelData(0)!.ElementsPerLevel);
    }

    [Fact]
    public void Empty_collection_returns_no_level() => Assert.Null(CreateDatabase(levelCount: 0).GetLevelData(3));

    [Theory]
    [InlineData(8, -2, 27, 6)]
    [InlineData(8, 0, 18, 6)] // At most a third of the number of tiles.
    [InlineData(8, 2, 60, 10)]
    [InlineData(20, 0, 90, 12)] // All kinds that a new player has.
    [InlineData(3, -9, 27, 1)] // A losing streak reduces the number of kinds, but at least one remains.
    [InlineData(8, 0, 2, 0)]
    public void Number_of_kinds_stays_within_its_limits(int requestedCount, int change, int tileCount, int expectedCount) =>
        Assert.Equal(expectedCount, CreateDatabase().AvailableForLevel(SmallLevels.CreateRow(tileCount, requestedCount), change).Distinct().Count());

    [Fact]
    public void Only_unlocked_kinds_are_dealt()
    {
        var database = CreateDatabase();
        database.Packs = () => new(Unlocked: 1, UnlockedKindsOfNext: 2, IsPriority: false);
        var kinds = database.AvailableForLevel(SmallLevels.CreateRow(90, kindCount: 99), 0);
        Assert.Equal(12 + 4 + 2, kinds.Length);
        Assert.Equal(["pack2-0", "pack2-1"], kinds.Where(kind => kind.CollectionID == 2).Select(kind => kind.IconName));
    }

    [Fact]
    public void Kinds_of_a_new_pack_are_preferred()
    {
        var database = CreateDatabase();
        database.Packs = () => new(Unlocked: 2, UnlockedKindsOfNext: 0, IsPriority: true);
        var kinds = database.AvailableForLevel(SmallLevels.CreateRow(90, kindCount: 6), 0);
        Assert.Equal(6, kinds.Length);
        Assert.Equal(4, kinds.Count(kind => kind.CollectionID == 2));
    }

    [Fact]
    public void Level_gets_the_kinds_it_requests_even_if_they_are_locked()
    {
        var requestedKinds = CreateDatabase().AvailableForLevel(SmallLevels.CreateRow(6, kindCount: 2, kindNames: ["pack2-3", "pack1-0"]), 0);
        Assert.Equal(["pack1-0", "pack2-3"], requestedKinds.Select(kind => kind.IconName).Order());

        var kindsOfRequestedPack = CreateDatabase().AvailableForLevel(SmallLevels.CreateRow(12, kindCount: 4, packNames: ["two"]), 0);
        Assert.All(kindsOfRequestedPack, kind => Assert.Equal(2, kind.CollectionID));

        // If a level requests both single kinds and a pack, the pack stays locked. Of its kinds, only the requested one and an unlocked one are used
        // here.
        var database = CreateDatabase();
        database.Packs = () => new(Unlocked: 1, UnlockedKindsOfNext: 1, IsPriority: false);
        var kinds = database.AvailableForLevel(SmallLevels.CreateRow(90, kindCount: 99, kindNames: ["pack2-0"], packNames: ["two"]), 0);
        Assert.Equal(["pack2-0", "pack2-1"], kinds.Where(kind => kind.CollectionID == 2).Select(kind => kind.IconName).Order());
    }

    [Fact]
    public void Season_replaces_all_kinds_with_its_own()
    {
        var database = CreateDatabase();
        database.InitSeasonalTile(["season/egg", "season/hare"]);
        var level = SmallLevels.CreateRow(30, kindNames: ["pack1-0"]);
        Assert.Contains(database.AvailableForLevel(level, 0), kind => kind.IconName == "pack1-0");

        database.Season = () => new(IsInUse: true, LowTileName: "hare", HighTileName: "");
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
    public void Background_depends_on_the_level_number_counted_from_1(int levelIndex, string picture)
    {
        var database = new LevelDatabase(folder.Path) { BackgroundData = [new("meadow", 1), new("brook", 10), new("night", 25)] };
        database.CurrentLevel = () => levelIndex;
        Assert.Equal(picture, database.GetLastAvailableBackgroundData()!.Picture);
    }

    /// <summary>Creates a database with 12 kinds of tiles that are unlocked from the start, and two packs of 4 kinds. Level i, counted from 0,
    /// requests i kinds.</summary>
    LevelDatabase CreateDatabase(int levelCount = 1)
    {
        foreach (var (pack, packNumber, count) in ((string, int, int)[])[("start", 0, 12), ("one", 1, 4), ("two", 2, 4)])
        {
            var artFolder = Directory.CreateDirectory(folder.GetPath($"art/tiles/{packNumber:00}-{pack}")).FullName;
            for (var i = 0; i < count; i++) File.WriteAllText(Path.Combine(artFolder, $"pack{packNumber}-{i}.svg"), "");
        }
        var collectionPath = folder.GetPath("levels/LevelCollections/DefaultLevel/defaultLevels.datgz");
        Directory.CreateDirectory(Path.GetDirectoryName(collectionPath)!);
        File.WriteAllBytes(collectionPath,
            LevelWriter.Pack([.. Enumerable.Range(0, levelCount).Select(i => SmallLevels.CreateRow(3, kindCount: i))]));
        return new(folder.Path) { Random = new Random(5) };
    }
}
