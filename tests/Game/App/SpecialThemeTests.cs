using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests on which days the game has a seasonal theme, and the tiles of the themes.</summary>
public sealed class SpecialThemeTests
{
    static SpecialThemeData? GetThemeAtStart(string day, string setting = "")
    {
        var game = new Game { Time = new ManualClock { UtcNow = DateTime.Parse(day) } };
        // The game chooses the theme before it has fetched its settings, so it uses those stored by the previous start.
        new Stored<string>("SpecialThemeConfig", "", StorageScope.Device).Value = setting;
        return SpecialThemeManager.I.CurrentTheme;
    }

    [Theory]
    [InlineData("2026-12-14", null)]
    [InlineData("2026-12-15", "garden-winter")]
    [InlineData("2026-12-31", "garden-winter")]
    [InlineData("2027-01-06", "garden-winter")]
    [InlineData("2027-01-07", null)]
    [InlineData("2027-03-20", "garden-easter")]
    [InlineData("2027-04-26", null)]
    public void Seasonal_theme_is_shown_only_on_its_days(string day, string? expectedGarden)
    {
        Assert.Equal(expectedGarden, GetThemeAtStart(day)?.Home.Name);
    }

    [Theory]
    [InlineData("""{ "enable": false }""", null)]
    [InlineData("""{ "themes": [{ "name": "Harvest", "start_date": "2000-09-01", "end_date": "2000-12-31" }] }""", null)]
    [InlineData("""{ "themes": [{ "name": "Easter", "start_date": "2000-12-24", "end_date": "2000-12-24" }] }""", "garden-easter")]
    [InlineData("""{ "themes": "none" }""", "garden-winter")]
    [InlineData("""{ "themes": [{ "name": "Easter", "start_date": "24 December", "end_date": "2000-12-31" }] }""", "garden-winter")]
    public void Settings_change_the_days_of_themes_and_unknown_themes_are_ignored(string setting, string? expectedGarden)
    {
        List<string> logLines = [];
        using var _ = Log.Capture(logLines.Add);
        Assert.Equal(expectedGarden, GetThemeAtStart("2026-12-24", setting)?.Home.Name);
        Assert.Equal(setting.Contains("Harvest"), logLines.Exists(line => line.Contains("\"Harvest\" in the setting SpecialTheme")));
    }

    [Fact]
    public void Game_that_stays_open_restarts_in_a_new_season_when_the_player_comes_home()
    {
        using var fresh = new FreshGame(day: new(2026, 12, 10));
        fresh.Game.Register(new GameRestart(() => new()));
        GameData.SetLevel(20);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        fresh.Clock.Advance(TimeSpan.FromDays(10));
        fresh.Input.Wait(3);
        Assert.Null(fresh.Game.Successor);
        StateManager.I.LoadState("Home");
        StateManager.I.Open(new EmptyScreen.EmptyPopUp());
        fresh.Input.Wait(5);
        Assert.Null(fresh.Game.Successor);
        Assert.True(fresh.Input.WaitUntil(() =>
        {
            if (fresh.Game.Successor is not null) return true;
            StateManager.I.ExitPopUpAll();
            return false;
        }, 10));
        Assert.Equal("garden-winter", SpecialThemeManager.I.Home?.Name);
    }

    [Fact]
    public void Level_keeps_its_random_choice_of_seasonal_or_ordinary_tiles()
    {
        using var fresh = new FreshGame(day: new(2026, 12, 24));
        var database = fresh.Game.Get<LevelDatabase>();
        bool ChoosesSeasonalTiles(int level)
        {
            GameData.SetLevel(level);
            return database.AvailableForLevel(database.GetLevelData(level)!, 0).All(kind => kind.Index >= database.Tiles.Length);
        }

        Assert.True(ChoosesSeasonalTiles(40), "the first level of all");
        Assert.True(ChoosesSeasonalTiles(3), "an early one");
        var picks = Enumerable.Range(50, 200).Select(level => (First: ChoosesSeasonalTiles(level), Again: ChoosesSeasonalTiles(level))).ToArray();
        Assert.All(picks, level => Assert.Equal(level.First, level.Again));
        Assert.InRange(picks.Count(level => level.First), 30, 70);
    }

    [Fact]
    public void Every_theme_has_enough_tiles_for_the_level_with_the_most_kinds()
    {
        using var fresh = new FreshGame();
        var database = fresh.Game.Get<LevelDatabase>();
        var maxKinds = Enumerable.Range(0, database.DefaultLevel.TotalLevelCount).Max(level => database.GetLevelData(level)!.ElementsPerLevel);
        foreach (var theme in SpecialThemeData.All.Values)
        {
            var tiles = theme.Tiles.ToArray();
            Assert.True(tiles.Length >= maxKinds, $"{theme.Folder} has {tiles.Length} tiles, a level wants {maxKinds}");
            Assert.All(tiles, tile => Assert.True(File.Exists(Path.Combine(Content.Folder, "art", $"{tile}.svg")), tile));
            Assert.Equal(2, tiles.Count(tile => Path.GetFileName(tile) == theme.TutorialLowTile || Path.GetFileName(tile) == theme.TutorialHighTile));
        }
    }
}
