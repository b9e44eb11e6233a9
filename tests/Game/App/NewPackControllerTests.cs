using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class NewPackControllerTests
{
    public NewPackControllerTests()
    {
        _ = new Game();
        NewPackController.Tiles = [new(0, "everybody's"), .. Enumerable.Range(4, 47 * 4 - 4).Select(i => new PackTile(i / 4, $"{i / 4}.{i % 4}"))];
    }

    /// <summary>Every step tells the truth about itself: what is called new is what was not there before.</summary>
    [Fact]
    public void Packs_open_whole_and_later_by_halves()
    {
        List<int> steps = [];
        HashSet<string> seen = [];
        while (NewPackController.HasObjectToUnlock())
        {
            GameData.SetLevel(GameData.GetCurrentLevel() + 20);
            NewPackController.IncreaseTotalObjectUnlocked();
            var fresh = NewPackController.GetNewPackObj().Count(seen.Add);
            Assert.Equal(fresh, NewPackController.NewTileUnlock);
            steps.Add(fresh);
        }
        Assert.Equal([.. Enumerable.Repeat(4, 43), .. Enumerable.Repeat(2, 6)], steps);
        Assert.True(NewPackController.IsPriority());
        GameData.SetLevel(GameData.GetCurrentLevel() + 13);
        Assert.False(NewPackController.IsPriority());
        GameData.DeleteDeviceData();
        GameData.SetLevel(13);
        Assert.False(NewPackController.IsPriority());
    }

    /// <summary>Whatever becomes of the screens after it: they only show what the player has.</summary>
    [Fact]
    public void New_tiles_come_with_the_win_that_completes_them()
    {
        for (var level = 1; level <= 9; level++)
        {
            NewPackController.OnWin();
            Assert.Equal((level / 4, level % 4), (NewPackController.GetTotalPackUnlocked(), NewPackController.GetLevelProgressUnlockPack()));
            Assert.Equal(level < 4 ? 0 : 4, NewPackController.LevelsOfNewTiles);
        }
        NewPackController.SetTotalPackUnlocked(46);
        NewPackController.OnWin();
        Assert.Equal(1, NewPackController.GetLevelProgressUnlockPack());
    }

    [Fact]
    public void With_a_damaged_number_of_packs_there_are_still_tiles_to_play_with()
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
    public void Later_packs_take_more_levels(int packs, int levels)
    {
        NewPackController.SetTotalPackUnlocked(packs);
        Assert.Equal(levels, NewPackController.LevelsToUnlockNewObject());
    }
}
