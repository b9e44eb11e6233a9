using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class NewPackControllerTests
{
    public NewPackControllerTests()
    {
        _ = new Game();
        NewPackController.Tiles = [new(0, "everybody's"), .. Enumerable.Range(4, 47 * 4 - 4).Select(i => new PackTile(i / 4, $"{i / 4}.{i % 4}"))];
    }

    [Fact]
    public void Early_packs_unlock_whole_and_later_ones_in_halves_and_13_levels_prefer_new_tiles()
    {
        List<int> unlockedCounts = [];
        HashSet<string> seenTiles = [];
        while (NewPackController.HasObjectToUnlock())
        {
            GameData.SetLevel(GameData.GetCurrentLevel() + 20);
            NewPackController.IncreaseTotalObjectUnlocked();
            var newTileCount = NewPackController.GetNewPackObj().Count(seenTiles.Add);
            Assert.Equal(newTileCount, NewPackController.NewTileUnlock);
            unlockedCounts.Add(newTileCount);
        }
        Assert.Equal([.. Enumerable.Repeat(4, 43), .. Enumerable.Repeat(2, 6)], unlockedCounts);
        Assert.True(NewPackController.IsPriority());
        GameData.SetLevel(GameData.GetCurrentLevel() + 13);
        Assert.False(NewPackController.IsPriority());
        GameData.DeleteDeviceData();
        GameData.SetLevel(13);
        Assert.False(NewPackController.IsPriority());
    }

    /// <summary>Tiles are unlocked by the win itself, because players can close the game before the screens that present the tiles.</summary>
    [Fact]
    public void New_tiles_are_unlocked_by_the_last_required_win()
    {
        for (var winCount = 1; winCount <= 9; winCount++)
        {
            NewPackController.OnWin();
            Assert.Equal((winCount / 4, winCount % 4), (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()));
            Assert.Equal(winCount < 4 ? 0 : 4, NewPackController.LevelsForNewTiles);
        }
        NewPackController.SetTotalPackUnlocked(46);
        NewPackController.OnWin();
        Assert.Equal(1, NewPackController.GetLevelProgressUnlockPack());
    }

    /// <summary>The popup with new tiles tells players to look out for them in the next levels.</summary>
    [Fact]
    public void New_tiles_appear_within_a_few_levels()
    {
        using var fresh = new FreshGame();
        var database = fresh.Game.Get<LevelDatabase>();
        var (newTiles, levelsWithoutThem) = (Array.Empty<string>(), 0);
        while (NewPackController.HasObjectToUnlock())
        {
            GameData.IncreaseLevel();
            NewPackController.OnWin();
            if (NewPackController.GetLevelProgressUnlockPack() == 0)
                (newTiles, levelsWithoutThem) = ([.. NewPackController.GetNewPackObj().TakeLast(NewPackController.NewTileUnlock)], 0);
            if (newTiles.Length == 0) continue;
            var level = database.GetLevelData(GameData.GetCurrentLevel())!;
            if (database.AvailableForNormalLevel(level, 0).Any(kind => newTiles.Contains(kind.Icon))) newTiles = [];
            else Assert.True(++levelsWithoutThem < 4, $"{string.Join(", ", newTiles)} have not appeared up to level {GameData.LevelNumber}");
        }
    }

    [Fact]
    public void Level_loads_even_if_the_stored_number_of_unlocked_packs_is_invalid()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(23);
        NewPackController.SetTotalPackUnlocked(-1);
        Assert.True(GameController.I.LoadLevel());
    }

    [Theory]
    [InlineData(0, 4)]
    [InlineData(6, 4)]
    [InlineData(7, 6)]
    [InlineData(11, 6)]
    [InlineData(12, 10)]
    [InlineData(30, 10)]
    [InlineData(31, 12)]
    public void Later_packs_take_more_levels_to_unlock(int unlockedPackCount, int expectedLevelCount)
    {
        NewPackController.SetTotalPackUnlocked(unlockedPackCount);
        Assert.Equal(expectedLevelCount, NewPackController.LevelsToUnlockNewObject());
    }
}
