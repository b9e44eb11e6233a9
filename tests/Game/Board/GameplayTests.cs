using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

/// <summary>A level through the board's door, from its start to what is booked at its end.</summary>
public sealed class LevelRoundTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly LevelDatabase database = new(Content.Folder);
    readonly Gameplay play;
    readonly List<string> calls = [];

    public LevelRoundTests()
    {
        hand = new(game);
        EmptyScreen.Register(game, "Home", "Game", "Pause").Begin("Game", enters: true);
        play = game.Lasting.Add(new Gameplay(new MergeGameAdapter(database), () => GameData.GetCurrentLevel() + 1));
        play.LevelStarted += (level, placement) => calls.Add($"{level} starts from {placement}");
        play.LevelCompleted += level => calls.Add($"{level} is completed");
        play.Won += _ => calls.Add($"won, {GameData.GetCurrentLevel() + 1} is next");
        play.Lost += () => calls.Add("lost");
        play.LevelEnded += (level, isWon, reason) => calls.Add($"{level} ends {(isWon ? "well" : reason)}");
    }

    sealed class Told(List<string> calls) : Feature
    {
        public override void OnLevelStart(int level) => calls.Add($"{level} begun");
        public override void OnLevelEnd(LevelResult result) => calls.Add($"{result.Level} {result.Outcome}");
    }

    LevelController Level => GameController.I.Level!;

    void Play()
    {
        play.PlayGame("play_home", 0.5f);
        hand.WaitUntil(() => GameController.I.Level is { IsBusy: false });
        hand.Wait(0.1f);
    }

    /// <summary>Until the last triple is in the air.</summary>
    void TakeAll()
    {
        while (Level.GetTilesHint() is { } triple)
        {
            Level.SubmitElements(triple);
            hand.Wait(0.1f);
        }
    }

    [Fact]
    public void A_won_level_is_booked_before_anything_follows()
    {
        Play();
        TakeAll();
        hand.Wait(3);
        Assert.Equal(["1 starts from play_home", "1 is completed", "won, 2 is next", "1 ends well"], calls);
        Assert.Equal((1, 1), (CustomLevel.WinStreak, LevelSave.DisplayLevelIndex));
    }

    [Fact]
    public void Features_hear_the_end_of_each_level_once_when_nothing_can_change_it_any_more()
    {
        List<string> told = [];
        Features.I.Add(new Told(told));
        Play();
        play.OnFailedLevel();
        play.OnRevive();
        hand.Wait(1);
        TakeAll();
        hand.Wait(3);
        play.OnBackToHome();
        hand.Wait(1);
        Assert.Equal(["1 begun", "1 Won"], told);

        told.Clear();
        Play();
        play.OnFailedLevel();
        play.GiveUp();
        play.RestartGame("replay", "replay");
        hand.Wait(3);
        Level.SubmitElements(Level.GetTilesHint()!);
        play.RestartGame("restart", "fail");
        hand.Wait(3);
        play.OnBackToHome();
        play.OnBackToHome();
        Assert.Equal(["2 begun", "2 Lost", "2 begun", "2 Left", "2 begun", "2 Unplayed"], told);
    }

    [Fact]
    public void Going_on_costs_more_each_time_until_the_level_begins_anew()
    {
        Play();
        Assert.True(SecondChance.TryPay());
        Assert.Equal((100, 1350), (Stock.Coins.Count, SecondChance.PriceContinue));
        Assert.False(SecondChance.TryPay());
        play.RestartGame("restart", "fail");
        hand.Wait(3);
        Assert.Equal((100, 900), (Stock.Coins.Count, SecondChance.PriceContinue));
    }

    [Fact]
    public void Begun_twice_it_is_laid_once_and_a_restart_is_a_loss()
    {
        play.PlayGame("play_home", 1.5f);
        hand.Wait(0.5f);
        Play();
        hand.Wait(2);
        var first = Level;
        Assert.Single(game.Root.FindAll<LevelController>());

        Assert.True(Level.Tap(Level.FreeTiles.First()));
        play.RestartGame("restart", "fail");
        Assert.False(first.Taps.IsEnabled);
        hand.Wait(3);
        Assert.NotSame(first, Assert.Single(game.Root.FindAll<LevelController>()));
        Assert.Equal(1, CustomLevel.LoseStreak);
        Assert.Equal(["1 starts from restart", "1 ends fail"], calls.Where(call => call.Contains("restart") || call.Contains("ends")));
    }

    [Fact]
    public void Begun_anew_before_its_first_tile_a_level_is_neither_lost_nor_a_better_one()
    {
        GameData.SetLevel(23);
        Play();
        var tiles = Level.Board.Tiles.Select(tile => tile.Kind).ToArray();
        for (var press = 0; press < 3; press++)
        {
            play.RestartGame("restart", "fail");
            Assert.False(Level.Taps.IsEnabled);
            Assert.True(hand.WaitUntil(() => !Level.IsBusy));
        }
        Assert.Equal(tiles, Level.Board.Tiles.Select(tile => tile.Kind));
        Assert.Equal((0, 1), (CustomLevel.LoseStreak, calls.Count));

        Assert.True(Level.Tap(Level.FreeTiles.First()));
        play.RestartGame("restart", "fail");
        Assert.Equal(1, CustomLevel.LoseStreak);
    }

    [Fact]
    public void Going_home_clears_the_table_once_home_is_there_also_while_a_level_is_still_to_come()
    {
        Play();
        play.OnBackToHome();
        hand.Wait(1);
        Assert.Null(GameController.I.Level);
        Assert.False(play.IsInGamePlay);

        play.PlayGame("play_home", 1.5f);
        play.OnBackToHome();
        hand.Wait(3);
        Assert.Null(GameController.I.Level);
    }

    [Fact]
    public void A_level_that_cannot_be_played_leads_home_again()
    {
        var file = Path.GetTempFileName();
        File.WriteAllBytes(file, LevelWriter.Write([SmallLevels.Row(1)]));
        database.RemoteLevels = () => new(file);
        GameData.SetLevel(3);
        StateManager.I.Transition = game.Lasting.Add(new PetalTransition { Layer = Layers.Transition });
        StateManager.I.Begin("Home", enters: true);
        StateManager.I.LoadState("Game", withHomeTransition: true);
        play.PlayGame("play_home", 1.5f);
        hand.Wait(8);
        Assert.Equal("Home", StateManager.I.CurrentStateName);
        File.Delete(file);
    }

    [Fact]
    public void Who_leaves_while_the_last_tiles_fly_has_not_won()
    {
        StateManager.I.Transition = game.Lasting.Add(new PetalTransition { Layer = Layers.Transition });
        Play();
        TakeAll();
        play.OnBackToHome();
        hand.Wait(3);
        Assert.Null(GameController.I.Level);
        Assert.DoesNotContain(calls, call => call.Contains("won"));
    }

    [Fact]
    public void Given_up_while_it_is_dealt_a_level_leaves_nothing_behind()
    {
        GameData.SetLevel(23);
        play.PlayGame("play_home", 0);
        hand.Wait(0.5f);
        var first = Level;
        play.RestartGame("restart", "fail");
        hand.Wait(0.55f);
        Assert.Same(first, Level);
        Assert.All(first.Board.Tiles, tile => Assert.Equal(0, tile.Zoom, 0.01f));
    }

    [Fact]
    public void The_way_out_is_open_only_while_the_level_may_still_end()
    {
        GameData.SetLevel(3);
        play.PlayGame("play_home", 0);
        hand.Wait(0.3f);
        play.ShowPausePanel();
        hand.Wait(1);
        Assert.False(StateManager.I.IsPopUpShowing);
        hand.Wait(1);
        play.ShowPausePanel();
        hand.Wait(1);
        Assert.True(StateManager.I.IsShowingPopUp(Gameplay.PausePopUp));
        StateManager.I.ExitPopUp();
        hand.Wait(1);
        TakeAll();
        foreach (var seconds in new[] { 0, 1.5f })
        {
            hand.Wait(seconds);
            play.ShowPausePanel();
            hand.Wait(0.2f);
            Assert.False(StateManager.I.IsPopUpShowing);
        }
    }

    [Fact]
    public void Who_keeps_losing_finds_fewer_kinds_until_the_next_win()
    {
        game.Register<IRemoteConfiguration>(new Settings { ["LoseStreak"] = """{"level": {"from1": {"streak": [2, 3]}}}""" });
        Play();
        List<int> changes = [];
        foreach (var end in new[] { play.OnFailedLevel, play.OnFailedLevel, play.OnWinLevel, play.OnFailedLevel })
        {
            end();
            changes.Add(CustomLevel.StreakTileCount);
        }
        Assert.Equal([0, -3, 0, 0], changes);
    }

    [Theory]
    [InlineData(5, 2, 1)]
    [InlineData(5, 1, 0)]
    [InlineData(2, 9, 0)]
    [InlineData(7, 1, 3)]
    [InlineData(8, 1, 4)]
    [InlineData(9, 1, 5)]
    public void Streaks_change_the_number_of_kinds_by_the_rule_of_the_level(int level, int inARow, int change)
    {
        var table = Streak.Read("""
            {"level": {"5": {"streak": [2, 1]}, "from3": {"streak": [1, 3]}, "from8": {"streak": [1, 4], "9": {"streak": [1, 5]}},
                "x": {}, "6": {"streak": [1]}, "4": {"streak": [2.5, "1"]}}}
            """);
        Assert.Equal(change, table.ChangeFor(level, inARow));
        Assert.Equal(0, Streak.Read("no table").ChangeFor(level, inARow));
    }
}
