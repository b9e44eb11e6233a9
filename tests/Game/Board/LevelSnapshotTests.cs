using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tests;

/// <summary>Players close the game in the middle of a level and find it again.</summary>
public sealed class KeptLevelTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    Game game = null!;
    Hand hand = null!;

    public KeptLevelTests() => Start();

    static LevelController Level => GameController.I.Level!;

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    /// <summary>Closes the game, if it runs, and opens it anew, as the splash does.</summary>
    /// <param name="look">How long the player looks at the level before anything happens.</param>
    void Start(float look = 1)
    {
        game?.Pause(true);
        game?.Scope.Cancel();
        game = new() { Random = new(3), Time = new HandClock() };
        hand = new(game);
        Program.RegisterAll(game, new StartOptions { DataFolder = folder.Path });
        StateManager.I.Begin(GameData.BeginsInLevel ? "Game" : "Home", enters: true);
        if (GameData.BeginsInLevel) Enter(look);
    }

    void Enter(float look)
    {
        Gameplay.I.PlayGame("test", 0);
        Assert.True(hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }, atMost: 5));
        hand.Wait(look);
    }

    void Begin(int level)
    {
        GameData.SetLevel(level - 1);
        TutorialController.GuestsWereShown.Value = true;
        foreach (var booster in BoosterType.AllBoosters) new Stored<bool>(booster.LessonKey, false, Fate.Device).Value = true;
        StateManager.I.Begin("Game", enters: true);
        Enter(look: 1);
    }

    static string Describe()
    {
        var tiles = Level.Board.Tiles.Select(tile => $"{tile.ElementPosition}{tile.ElementPosition.StackTileData.StackIndex} {tile.TileData.Icon} "
            + $"{tile.Effect?.EffectType} {(tile.Effect as IceTileEffect)?.Cracks} {tile.IsFree} {tile.Position} {tile.Leaves?.Count}");
        return string.Join('\n',
        [
            .. tiles.Order(), .. Level.Dock.Tiles.Select(docked => docked.Tile.TileData.Icon), "beside",
            .. Level.Dock.GetOutBoxTiles().Select(tile => tile.TileData.Icon),
            $"{Gameplay.I.Level} {GameController.I.Page.Combo.StarCount} {Level.Dock.HasExtraSlot} {SecondChance.PriceContinue}",
            $"{GameController.I.Page.Guests.Found}",
        ]);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(33)]
    [InlineData(61)]
    [InlineData(87)]
    [InlineData(140)]
    [InlineData(262)]
    public void A_level_lies_as_it_was_left_whenever_that_was(int level)
    {
        Begin(level);
        for (var step = 0; Level.IsOpen && step < 60; step++)
        {
            if (step % 9 == 8) Level.Boosters.UsePowerUp(BoosterType.AllBoosters[step / 9 % 4]);
            else if (Level.FreeTiles.ToArray() is { Length: > 0 } free)
                Level.Tap(free.MaxBy(tile => 3 * Level.Dock.GetInBoxTiles().Count(tile.IsSameType) + free.Count(tile.IsSameType))!);
            if (step % 4 != 3) continue;
            hand.Wait(2.5f);
            if (!Level.IsOpen) break;
            var former = Describe();
            Start();
            Assert.Equal(former, Describe());
        }
        Assert.True(Level.Board.Tiles.Count < 60);
    }

    [Fact]
    public void A_booster_that_was_used_before_the_first_tile_is_not_used_up_in_vain()
    {
        foreach (var booster in (BoosterType[])[BoosterType.Shuffle, BoosterType.ExtraBox])
        {
            Begin(12);
            Level.Boosters.UsePowerUp(booster);
            hand.Wait(2.5f);
            var former = Describe();
            Start();
            Assert.Equal(former, Describe());
            Gameplay.I.OnBackToHome();
            hand.Wait(3);
        }
    }

    /// <summary>Takes what lies free and matches nothing.</summary>
    void FillDock()
    {
        while (Level.SubmitIsAllowed)
        {
            Level.Tap(Level.FreeTiles.MinBy(tile => Level.Dock.GetInBoxTiles().Count(tile.IsSameType))!);
            hand.Wait(0.6f);
        }
        hand.Wait(2);
    }

    [Fact]
    public void A_full_dock_is_still_full_after_a_start_and_what_was_paid_to_go_on_is_paid()
    {
        Begin(40);
        FillDock();
        var losses = CustomLevel.LoseStreak;
        Start();
        hand.Wait(1);
        Assert.Equal(("TimeUp", losses, 900), (StateManager.I.ShowingPopups.Single().Name, CustomLevel.LoseStreak, SecondChance.PriceContinue));

        Assert.True(SecondChance.TryPay());
        Start();
        hand.Wait(2);
        Assert.Equal((100, 0, 1350), (Stock.Coins.Count, StateManager.I.ShowingPopups.Count, SecondChance.PriceContinue));
        Assert.True(Level is { IsOpen: true, SubmitIsAllowed: true });

        FillDock();
        StateManager.I.ExitPopUpAll();
        LevelRoad.I.GiveUp();
        Start();
        Assert.Equal(("Home", 1), (StateManager.I.CurrentStateName, GameData.GetFailedOnThisLevel()));
    }

    /// <summary>Plays a level up to its last three tiles.</summary>
    void BeginEnd(int level)
    {
        Begin(level);
        while (Level.Board.Tiles.Count > 3)
        {
            Level.Boosters.UsePowerUp(BoosterType.Hint);
            hand.Wait(2);
        }
    }

    [Fact]
    public void The_last_tap_wins_whatever_happens_then()
    {
        BeginEnd(4);
        foreach (var tile in Level.Board.Tiles.ToArray()) Level.Tap(tile);
        Assert.Equal((4, 1), (GameData.GetCurrentLevel(), GameData.GetLevelChestRewardNext()));
        var stars = GameData.GetStarChestProgress();
        Assert.True(stars > 0);
        Start();
        Assert.Equal(("Home", 4, stars), (StateManager.I.CurrentStateName, GameData.GetCurrentLevel(), GameData.GetStarChestProgress()));
    }

    [Fact]
    public void A_magnet_that_pulls_the_last_three_wins_however_often_the_game_is_closed_meanwhile()
    {
        BeginEnd(4);
        Level.Boosters.UsePowerUp(BoosterType.Hint);
        Start(look: 0);
        Start();
        Assert.Equal(("Home", 4), (StateManager.I.CurrentStateName, GameData.GetCurrentLevel()));
    }

    [Fact]
    public void A_level_that_was_left_in_a_state_that_cannot_be_laid_begins_anew()
    {
        Begin(12);
        Level.Tap(Level.FreeTiles.First());
        var whole = KeptLevel.Find()!;
        foreach (var broken in (KeptLevel[])[whole with { Board = [], Dock = [] }, whole with { Board = [], Dock = [], Beside = whole.Board }])
        {
            broken.Save();
            Start();
            Assert.Equal((12, whole.Board.Length + 1, false), (Gameplay.I.Level, Level.Board.Tiles.Count, GameData.HasSaveGame()));
        }
    }

    [Fact]
    public void Who_wants_a_pause_with_the_last_tap_has_won_and_wins_the_next_level_too()
    {
        BeginEnd(4);
        while (Level.Board.Tiles.Count > 1) Level.Tap(Level.FreeTiles.First());
        Gameplay.I.ShowPausePanel();
        Level.Tap(Level.Board.Tiles.Single());
        hand.Wait();
        Assert.Empty(StateManager.I.ShowingPopups);
        // Whatever else leads home now.
        LevelRoad.I.GoHome();
        Level.OnChanged();
        Assert.Equal((4, false), (GameData.GetCurrentLevel(), GameData.HasSaveGame()));
        hand.Wait(4);

        BeginEnd(5);
        foreach (var tile in Level.Board.Tiles.ToArray()) Level.Tap(tile);
        Assert.Equal(5, GameData.GetCurrentLevel());
    }
}
