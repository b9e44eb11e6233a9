using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class LessonTests : IDisposable
{
    readonly FreshGame fresh = new(seed: 4);

    public void Dispose() => fresh.Dispose();

    static bool IsLessonRunning => GameController.I.Lessons.IsLessonRunning;

    [Fact]
    public void New_player_who_follows_the_hints_completes_the_lessons_of_all_boosters()
    {
        fresh.Game.Persistent.Add(new Splash(new MainScene(null, () => { })) { PlayLevel = () => Gameplay.I.PlayGame("play_home", 0) });
        var newcomer = new SimulatedNewcomer(fresh.Game);
        newcomer.PlayUntil(() => GameData.GetCurrentLevel() == 10, maxSeconds: 1200);
        Assert.Equal("ACCEPT", newcomer.Pressed[0]);
        Assert.All(BoosterType.AllBoosters, booster => Assert.True(new Stored<bool>(booster.LessonKey, false, StorageScope.Account).Value));
    }

    [Fact]
    public void Levels_with_a_lesson_on_a_booster_or_the_combo_bar_may_have_no_obstacles()
    {
        var stacks = SmallLevels.CreateStacks(1);
        var levelsWithoutObstacles = Enumerable.Range(1, 50)
            .Where(level => LevelValidator.FindViolations(stacks, level).Contains("is not suitable for a lesson"));
        Assert.Equal(BoosterType.AllBoosters.Select(booster => booster.RequiredLevel).Append(Constant.LvUnlockCombo).Order(), levelsWithoutObstacles);
    }

    [Theory]
    [InlineData(105)]
    [InlineData(540)]
    [InlineData(975)]
    public void Hand_points_at_a_tile_and_is_not_cut_off_by_the_screen_edge(float x)
    {
        var (tile, hand) = (new Box { Anchor = Anchor.TopLeft, Position = new(x, 900), Size = new(100, 108) }, new PointingHand());
        fresh.Game.Root.Add(new Canvas { Children = [tile, hand] });
        hand.Point(PointingHand.FromBelow, tile);
        fresh.Input.Wait(1);
        Assert.True(tile.CanvasArea.Contains(hand.CanvasPosition));
        var handArea = hand.Find<Image>()!.CanvasArea;
        Assert.True(handArea.X >= 0 && handArea.Right <= Canvas.DesignSize.X, $"{handArea}");
    }

    [Theory]
    [InlineData(3, "QL_ShowUndo")]
    [InlineData(5, "QL_ShowHint")]
    [InlineData(7, "QL_ShowShuffle")]
    [InlineData(9, "QL_ShowExtra")]
    public void Lesson_given_by_an_earlier_version_is_not_repeated(int level, string key)
    {
        GameData.SetLevel(level - 1);
        Storage.I.SetText(key, "1");
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        fresh.Input.Wait(2);
        Assert.False(IsLessonRunning);
    }

    [Fact]
    public void Lesson_on_guests_waits_for_another_level_if_the_player_has_already_taken_the_free_one()
    {
        GameData.SetLevel(23);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        TileBehavior? guestTile = null;
        GameController.I.LevelCreated += level => (guestTile = level.FreeTiles.First()).InitWCState(TileGuest.Ladybird);
        Gameplay.I.PlayGame("play_home", 0);
        var popUp = StateManager.I.Open(new EmptyScreen.EmptyPopUp());
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        GameController.I.Level!.Tap(guestTile!);
        popUp.Close();
        fresh.Input.Wait(2);
        Assert.False(IsLessonRunning || TutorialController.IsTileGuestLessonCompleted.Value);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    public void Text_of_a_lesson_covers_no_tile_while_the_dock_is_above_the_board(int level)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["TrayPosition"] = "true" });
        GameData.SetLevel(level - 1);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        Assert.True(fresh.Input.WaitUntil(() => IsLessonRunning));
        fresh.Input.Wait(1);
        var textArea = fresh.Game.Root.Find<Box>("Sheet")!.CanvasArea;
        Assert.DoesNotContain(GameController.I.Level!.Board.Tiles, tile => tile.CanvasArea.IntersectsWith(textArea));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    public void Interrupted_lesson_is_repeated_and_a_completed_one_is_not(int level)
    {
        GameData.SetLevel(level - 1);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        foreach (var booster in BoosterType.AllBoosters) booster.Stock.Set(0);

        Gameplay.I.PlayGame("play_home", 0);
        Assert.True(fresh.Input.WaitUntil(() => IsLessonRunning));
        // Interrupt the lesson. On level 3, do so after its first step, a tap on a tile.
        fresh.Input.Wait(1);
        if (level == 3) fresh.Input.Tap(fresh.Game.Root.Find<PointingHand>()!);
        Gameplay.I.RestartGame("", "");
        Assert.True(fresh.Input.WaitUntil(() => !IsLessonRunning));
        Assert.True(fresh.Input.WaitUntil(() => IsLessonRunning));

        new SimulatedNewcomer(fresh.Game).PlayUntil(() => !IsLessonRunning, maxSeconds: 20);
        Assert.All(BoosterType.AllBoosters, booster => Assert.Equal(0, booster.Stock.Count));
        Gameplay.I.RestartGame("", "");
        fresh.Input.Wait(5);
        Assert.False(IsLessonRunning || GameController.I.Level!.IsBusy);
        Assert.NotEmpty(GameController.I.Level!.FreeTiles);
    }
}
