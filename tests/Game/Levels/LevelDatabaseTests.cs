using Trillium.Levels;

namespace Trillium.Tests.Levels;

public sealed class LevelDatabaseTests : IDisposable
{
    readonly string folder = TestLevels.Folder();

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData(99, 99)]
    [InlineData(100, 19)]
    [InlineData(181, 0)]
    [InlineData(-5, 14)]
    [InlineData(int.MaxValue, 66)]
    public void PastItsEndTheCollectionGoesRound(int index, int played)
    {
        var database = Database(levels: 100);
        Assert.Equal(played, database.GetLevelData(index)!.ElementsPerLevel);
    }

    [Fact]
    public void FarBelowZeroAnyLevelPlays() => Assert.NotNull(Database(levels: 100).GetLevelData(-30));

    [Fact]
    public void ADownloadedCollectionServesOnlyWhenItHoldsLevels()
    {
        var database = Database(levels: 1);
        var path = Path.Combine(folder, "newer.dat");
        File.WriteAllBytes(path, LevelWriter.Write([TestLevels.Row(3, kinds: 77)]));
        database.RemoteLevels = () => new(path);
        Assert.Equal(77, database.GetLevelData(0)!.ElementsPerLevel);

        File.WriteAllBytes(path, [1, 2, 3]);
        Assert.Equal(0, database.GetLevelData(0)!.ElementsPerLevel);
    }

    [Fact]
    public void WithoutLevelsThereIsNone() => Assert.Null(Database(levels: 0).GetLevelData(3));

    [Theory]
    [InlineData(8, -2, 27, 6)]
    [InlineData(8, 0, 18, 6)] // a third of the tiles
    [InlineData(8, 2, 60, 10)]
    [InlineData(20, 0, 90, 12)] // all that a new player owns
    [InlineData(3, -9, 27, 1)] // a losing streak never empties the board
    [InlineData(8, 0, 2, 0)]
    public void TheNumberOfKindsKeepsItsBounds(int wished, int addition, int tiles, int dealt) =>
        Assert.Equal(dealt, Database().AvailableForLevel(TestLevels.Row(tiles, wished), addition).Distinct().Count());

    [Fact]
    public void OnlyUnlockedKindsAreDealt()
    {
        var database = Database();
        database.Packs = () => new(Unlocked: 1, UnlockedOfNext: 2, IsPriority: false);
        var kinds = database.AvailableForLevel(TestLevels.Row(90, kinds: 99), 0);
        Assert.Equal(12 + 4 + 2, kinds.Length);
        Assert.Equal(["pack2-0", "pack2-1"], kinds.Where(kind => kind.CollectionID == 2).Select(kind => kind.IconName));
    }

    [Fact]
    public void AFreshPackComesFirst()
    {
        var database = Database();
        database.Packs = () => new(Unlocked: 2, UnlockedOfNext: 0, IsPriority: true);
        var kinds = database.AvailableForLevel(TestLevels.Row(90, kinds: 6), 0);
        Assert.Equal(6, kinds.Length);
        Assert.Equal(4, kinds.Count(kind => kind.CollectionID == 2));
    }

    [Fact]
    public void ALevelGetsTheKindsItAsksForEvenWhenLocked()
    {
        var named = Database().AvailableForLevel(TestLevels.Row(6, kinds: 2, objectID: ["pack2-3", "pack1-0"]), 0);
        Assert.Equal(["pack1-0", "pack2-3"], named.Select(kind => kind.IconName).Order());

        var packed = Database().AvailableForLevel(TestLevels.Row(12, kinds: 4, packID: ["two"]), 0);
        Assert.All(packed, kind => Assert.Equal(2, kind.CollectionID));
    }

    [Fact]
    public void ARunningSeasonBringsItsOwnKinds()
    {
        var database = Database();
        database.InitSeasonalTile(["season/egg", "season/hare"]);
        var level = TestLevels.Row(30, objectID: ["pack1-0"]);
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
    public void TheBackgroundFollowsTheShownLevel(int currentLevel, string picture)
    {
        var database = new LevelDatabase(folder) { BackgroundData = [new("meadow", 1), new("brook", 10), new("night", 25)] };
        database.CurrentLevel = () => currentLevel;
        Assert.Equal(picture, database.GetLastAvailableBackgroundData()!.Picture);
    }

    /// <summary>12 kinds known from the start and two packs of 4; level i asks for i kinds.</summary>
    LevelDatabase Database(int levels = 1)
    {
        foreach (var (pack, number, count) in ((string, int, int)[])[("start", 0, 12), ("one", 1, 4), ("two", 2, 4)])
        {
            var art = Directory.CreateDirectory(Path.Combine(folder, "art", "tiles", $"{number:00}-{pack}")).FullName;
            for (var i = 0; i < count; i++) File.WriteAllText(Path.Combine(art, $"pack{number}-{i}.svg"), "");
        }
        var collection = Path.Combine(folder, "levels", "LevelCollections", "DefaultLevel", "defaultLevels.datgz");
        Directory.CreateDirectory(Path.GetDirectoryName(collection)!);
        File.WriteAllBytes(collection, LevelWriter.Pack([.. Enumerable.Range(0, levels).Select(i => TestLevels.Row(3, kinds: i))]));
        return new(folder) { Random = new Random(5) };
    }
}
