using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

/// <summary>Starts and ends levels through <see cref="Gameplay"/>.</summary>
public sealed class GameplayTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly LevelDatabase database = new(Content.Folder);
    readonly Gameplay gameplay;
    readonly List<string> calls = [];

    public GameplayTests()
    {
        input = new(game);
        EmptyScreen.Register(game, "Home", "Game", "Pause").ShowFirst("Game", callsOnEnter: true);
        gameplay = game.Persistent.Add(new Gameplay(new MergeGameAdapter(database), () => GameData.LevelNumber));
        gameplay.LevelStarted += (level, placement) => calls.Add($"{level} starts from {placement}");
        gameplay.LevelCompleted += level => calls.Add($"{level} is completed");
        gameplay.Won += _ => calls.Add($"won, {GameData.LevelNumber} is next");
        gameplay.Lost += () => calls.Add("lost");
        gameplay.LevelEnded += (level, isWon, reason) => calls.Add($"{level} ends {(isWon ? "well" : reason)}");
    }

    sealed class RecordingFeature(List<string> calls) : Feature
    {
        public override void OnLevelStart(int level) => calls.Add($"{level} begun");
        public override void OnLevelEnd(LevelResult result) => calls.Add($"{result.Level} {result.Outcome}");
    }

    LevelController Level => GameController.I.Level!;

    void StartLevel()
    {
        gameplay.PlayGame("play_home", 0.5f);
        input.WaitUntil(() => GameController.I.Level is { IsBusy: false });
        input.Wait(0.1f);
    }

    /// <summary>Takes all tiles in triples, which wins the level. Returns while the last triple is still moving to the dock.</summary>
    void TakeAllTiles()
    {
        while (Level.GetTilesHint() is { } triple)
        {
            Level.SubmitElements(triple);
            input.Wait(0.1f);
        }
    }

    [Fact]
    public void Progress_is_saved_before_a_win_is_reported()
    {
        StartLevel();
        TakeAllTiles();
        input.Wait(3);
        Assert.Equal(["1 starts from play_home", "1 is completed", "won, 2 is next", "1 ends well"], calls);
        Assert.Equal((1, 1), (CustomLevel.WinStreak, LevelSave.DisplayLevelIndex));
    }

    [Fact]
    public void Features_are_notified_of_each_result_once_when_it_is_final()
    {
        List<string> notifications = [];
        Features.I.Add(new RecordingFeature(notifications));
        StartLevel();
        gameplay.OnFailedLevel();
        gameplay.OnRevive();
        input.Wait(1);
        TakeAllTiles();
        input.Wait(3);
        gameplay.OnBackToHome();
        input.Wait(1);
        Assert.Equal(["1 begun", "1 Won"], notifications);

        notifications.Clear();
        StartLevel();
        gameplay.OnFailedLevel();
        gameplay.GiveUp();
        gameplay.RestartGame("replay", "replay");
        input.Wait(3);
        Level.SubmitElements(Level.GetTilesHint()!);
        gameplay.RestartGame("restart", "fail");
        input.Wait(3);
        gameplay.OnBackToHome();
        gameplay.OnBackToHome();
        Assert.Equal(["2 begun", "2 Lost", "2 begun", "2 Left", "2 begun", "2 Unplayed"], notifications);
    }

    [Fact]
    public void Price_to_continue_rises_until_the_level_is_restarted()
    {
        StartLevel();
        Assert.True(SecondChance.TryPay());
        Assert.Equal((100, 1350), (Stock.Coins.Count, SecondChance.PriceContinue));
        Assert.False(SecondChance.TryPay());
        gameplay.RestartGame("restart", "fail");
        input.Wait(3);
        Assert.Equal((100, 900), (Stock.Coins.Count, SecondChance.PriceContinue));
    }

    [Fact]
    public void Level_started_twice_is_created_once_and_a_restart_after_a_tap_counts_as_a_loss()
    {
        gameplay.PlayGame("play_home", 1.5f);
        input.Wait(0.5f);
        StartLevel();
        input.Wait(2);
        var firstLevel = Level;
        Assert.Single(game.Root.FindAll<LevelController>());

        Assert.True(Level.Tap(Level.FreeTiles.First()));
        gameplay.RestartGame("restart", "fail");
        Assert.False(firstLevel.Taps.IsEnabled);
        input.Wait(3);
        Assert.NotSame(firstLevel, Assert.Single(game.Root.FindAll<LevelController>()));
        Assert.Equal(1, CustomLevel.LoseStreak);
        Assert.Equal(["1 starts from restart", "1 ends fail"], calls.Where(call => call.Contains("restart") || call.Contains("ends")));
    }

    [Fact]
    public void Restart_before_the_first_tap_loads_another_level_if_a_tester_has_chosen_one()
    {
        GameData.SetLevel(23);
        StartLevel();
        var firstLevel = Level;
        GameData.SetLevel(24);
        gameplay.RestartGame("developer", "developer");
        input.Wait(3);
        Assert.NotSame(firstLevel, Level);
    }

    [Fact]
    public void Restart_before_the_first_tap_is_no_loss_and_deals_the_same_tiles()
    {
        GameData.SetLevel(23);
        StartLevel();
        var tiles = Level.Board.Tiles.Select(tile => tile.Kind).ToArray();
        for (var restart = 0; restart < 3; restart++)
        {
            gameplay.RestartGame("restart", "fail");
            Assert.False(Level.Taps.IsEnabled);
            Assert.True(input.WaitUntil(() => !Level.IsBusy));
        }
        Assert.Equal(tiles, Level.Board.Tiles.Select(tile => tile.Kind));
        Assert.Equal((0, 1), (CustomLevel.LoseStreak, calls.Count));

        Assert.True(Level.Tap(Level.FreeTiles.First()));
        gameplay.RestartGame("restart", "fail");
        Assert.Equal(1, CustomLevel.LoseStreak);
    }

    [Fact]
    public void Returning_home_removes_the_level_even_before_it_has_started()
    {
        StartLevel();
        gameplay.OnBackToHome();
        input.Wait(1);
        Assert.Null(GameController.I.Level);
        Assert.False(gameplay.IsInGamePlay);

        gameplay.PlayGame("play_home", 1.5f);
        gameplay.OnBackToHome();
        input.Wait(3);
        Assert.Null(GameController.I.Level);
    }

    [Fact]
    public void Unplayable_level_returns_to_the_home_screen()
    {
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, LevelWriter.Write([SmallLevels.CreateRow(1)]));
        database.RemoteLevels = () => new(file);
        GameData.SetLevel(3);
        StateManager.I.Transition = game.Persistent.Add(new PetalTransition { Layer = Layers.Transition });
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateManager.I.LoadState("Game", withTransition: true);
        gameplay.PlayGame("play_home", 1.5f);
        input.Wait(8);
        Assert.Equal("Home", StateManager.I.CurrentStateName);
        File.Delete(file);
    }

    [Fact]
    public void Win_is_not_announced_if_the_player_leaves_while_the_last_tiles_move()
    {
        StateManager.I.Transition = game.Persistent.Add(new PetalTransition { Layer = Layers.Transition });
        StartLevel();
        TakeAllTiles();
        gameplay.OnBackToHome();
        input.Wait(3);
        Assert.Null(GameController.I.Level);
        Assert.DoesNotContain(calls, call => call.Contains("won"));
    }

    [Fact]
    public void Level_restarted_while_it_is_dealt_leaves_no_tiles_behind()
    {
        GameData.SetLevel(23);
        gameplay.PlayGame("play_home", 0);
        input.Wait(0.5f);
        var firstLevel = Level;
        gameplay.RestartGame("restart", "fail");
        input.Wait(0.55f);
        Assert.Same(firstLevel, Level);
        Assert.All(firstLevel.Board.Tiles, tile => Assert.Equal(0, tile.Zoom, 0.01f));
    }

    [Fact]
    public void Pause_menu_opens_only_while_the_level_is_played()
    {
        GameData.SetLevel(3);
        gameplay.PlayGame("play_home", 0);
        input.Wait(0.3f);
        gameplay.ShowPausePanel();
        input.Wait(1);
        Assert.False(StateManager.I.IsPopUpShowing);
        input.Wait(1);
        gameplay.ShowPausePanel();
        input.Wait(1);
        Assert.True(StateManager.I.IsShowingPopUp(Gameplay.PausePopUp));
        StateManager.I.ExitPopUp();
        input.Wait(1);
        TakeAllTiles();
        foreach (var seconds in new[] { 0, 1.5f })
        {
            input.Wait(seconds);
            gameplay.ShowPausePanel();
            input.Wait(0.2f);
            Assert.False(StateManager.I.IsPopUpShowing);
        }
    }

    [Fact]
    public void Losing_streak_reduces_the_number_of_kinds_until_the_next_win()
    {
        game.Register<IRemoteConfiguration>(new Settings { ["LoseStreak"] = """{"level": {"from1": {"streak": [2, 3]}}}""" });
        StartLevel();
        List<int> kindCountChanges = [];
        foreach (var endLevel in new[] { gameplay.OnFailedLevel, gameplay.OnFailedLevel, gameplay.OnWinLevel, gameplay.OnFailedLevel })
        {
            endLevel();
            kindCountChanges.Add(CustomLevel.StreakTileCount);
        }
        Assert.Equal([0, -3, 0, 0], kindCountChanges);
    }

    [Theory]
    [InlineData(5, 2, 1)]
    [InlineData(5, 1, 0)]
    [InlineData(2, 9, 0)]
    [InlineData(7, 1, 3)]
    [InlineData(8, 1, 4)]
    [InlineData(9, 1, 5)]
    public void Streaks_change_the_number_of_kinds_by_the_rule_of_the_level(int level, int countInARow, int kindCountChange)
    {
        var rules = Streak.Parse("""
            {"level": {"5": {"streak": [2, 1]}, "from3": {"streak": [1, 3]}, "from8": {"streak": [1, 4], "9": {"streak": [1, 5]}},
                "x": {}, "6": {"streak": [1]}, "4": {"streak": [2.5, "1"]}}}
            """);
        Assert.Equal(kindCountChange, rules.GetKindCountChange(level, countInARow));
        Assert.Equal(0, Streak.Parse("no table").GetKindCountChange(level, countInARow));
    }
}
