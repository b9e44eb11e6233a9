using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Restarts the game in the middle of a level, and checks what is restored.</summary>
public sealed class LevelSnapshotTests : IDisposable
{
    readonly FreshGame fresh = new(seed: 3);

    static LevelController Level => GameController.I.Level!;

    public void Dispose() => fresh.Dispose();

    /// <summary>Restarts the game. Continues an unfinished level, or shows the home screen if there is none.</summary>
    /// <param name="secondsInLevel">Seconds to wait after the level has loaded.</param>
    void Restart(float secondsInLevel = 1)
    {
        fresh.Game.RaisePaused(true);
        fresh.Restart();
        StateManager.I.ShowFirst(GameData.HasSaveGame() ? "Game" : "Home", callsOnEnter: true);
        if (GameData.HasSaveGame()) EnterLevel(secondsInLevel);
    }

    void EnterLevel(float secondsInLevel)
    {
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }, timeoutSeconds: 5));
        fresh.Input.Wait(secondsInLevel);
    }

    /// <summary>Starts a level. Skips the lessons on boosters and guests.</summary>
    void StartLevel(int levelNumber)
    {
        GameData.SetLevel(levelNumber - 1);
        TutorialController.IsTileGuestLessonCompleted.Value = true;
        foreach (var booster in BoosterType.AllBoosters) new Stored<bool>(booster.LessonKey, false, StorageScope.Account).Value = true;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        EnterLevel(secondsInLevel: 1);
    }

    static string DescribeLevel()
    {
        var tiles = Level.Board.Tiles.Select(tile => $"{tile.ElementPosition}{tile.ElementPosition.StackTileData.StackIndex} {tile.TileData.Icon} "
            + $"{tile.Effect?.EffectType} {(tile.Effect as IceTileEffect)?.CrackCount} {tile.IsFree} {tile.Position} {tile.HiddenGuest?.LeafCount}");
        return string.Join('\n',
        [
            .. tiles.Order(), .. Level.Dock.Tiles.Select(docked => docked.Tile.TileData.Icon), "beside",
            .. Level.Dock.GetOutBoxTiles().Select(tile => tile.TileData.Icon),
            $"{Gameplay.I.Level} {GameController.I.Page.Combo.StarCount} {Level.Dock.HasExtraSlot} {SecondChance.PriceContinue}",
            $"{GameController.I.Page.Guests.FoundCount}",
        ]);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(33)]
    [InlineData(45)]
    [InlineData(61)]
    [InlineData(87)]
    [InlineData(140)]
    [InlineData(262)]
    public void Unfinished_level_is_restored_exactly(int level)
    {
        StartLevel(level);
        for (var step = 0; Level.IsUndecided && step < 60; step++)
        {
            if (step % 9 == 8) Level.Boosters.UsePowerUp(BoosterType.AllBoosters[step / 9 % 4]);
            else if (Level.FreeTiles.ToArray() is { Length: > 0 } free)
                Level.Tap(free.MaxBy(tile => 3 * Level.Dock.GetInBoxTiles().Count(tile.IsSameType) + free.Count(tile.IsSameType))!);
            if (step % 4 != 3) continue;
            fresh.Input.Wait(2.5f);
            if (!Level.IsUndecided) break;
            var expected = DescribeLevel();
            Restart();
            Assert.Equal(expected, DescribeLevel());
        }
        Assert.True(Level.Board.Tiles.Count < 60);
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 6)]
    public void Ladybirds_found_before_the_network_was_lost_count_when_the_restored_level_is_won(bool isFoundDuringDoubleCollecting, int expectedCount)
    {
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Input.WaitUntil(() => Features.I.Get<WeeklyChallengeGameEvent>().Config is not null, timeoutSeconds: 5));
        if (isFoundDuringDoubleCollecting) WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(1, "test");
        StartLevel(33);
        Level.SubmitElements([.. Level.Board.Tiles.Where(tile => tile.IsWCTile).Take(3)]);
        fresh.Input.Wait(2);
        fresh.Clock.Advance(TimeSpan.FromMinutes(2));
        fresh.Network.IsReachable = false;
        Restart();
        Restart();
        Assert.Equal(3, GameController.I.Page.Guests.FoundCount);
        Gameplay.I.OnWinLevel();
        Assert.Equal(expectedCount, Features.I.Get<WeeklyChallengeGameEvent>().Progress.Collected);
    }

    [Fact]
    public void Double_collecting_does_not_start_in_a_restored_level_without_ladybirds()
    {
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Input.WaitUntil(() => Features.I.Get<WeeklyChallengeGameEvent>().Config is not null, timeoutSeconds: 5));
        StartLevel(33);
        while (Level.Board.Tiles.Where(tile => tile.IsWCTile).Take(3).ToArray() is { Length: > 0 } tiles)
        {
            Level.SubmitElements(tiles);
            fresh.Input.Wait(2);
        }
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "test");
        Restart();
        Assert.False(WeeklyChallengeGameEvent.DoubleCollect.IsRunning);
        Assert.Equal(TimeSpan.FromMinutes(15), WeeklyChallengeGameEvent.DoubleCollect.Left);
    }

    [Fact]
    public void Restored_level_keeps_its_guests_and_gets_none_of_another_event()
    {
        LiveEventSetup.ChangeSetting("ElementHunt", "false", "true");
        GameData.SetLevel(32);
        FirebaseRemoteConfigMgr.Fetch();
        Assert.True(fresh.Input.WaitUntil(() => Features.I.Get<TournamentGameEvent>().HuntItem is not null, timeoutSeconds: 5));
        Features.I.Get<TournamentGameEvent>().Join(isManual: true);
        StartLevel(33);
        Level.Tap(Level.FreeTiles.First());
        List<string?> guests = [GameController.I.Page.Guests.Id];
        Restart();
        guests.Add(GameController.I.Page.Guests.Id);
        Features.I.Get<TournamentGameEvent>().Conclude();
        Restart();
        guests.Add(GameController.I.Page.Guests.Id);
        Assert.Equal(["tournamentV2", "tournamentV2", null], guests);
    }

    [Fact]
    public void Effect_of_a_booster_used_before_the_first_tap_is_restored()
    {
        foreach (var booster in (BoosterType[])[BoosterType.Shuffle, BoosterType.ExtraBox])
        {
            StartLevel(12);
            Level.Boosters.UsePowerUp(booster);
            fresh.Input.Wait(2.5f);
            var expected = DescribeLevel();
            Restart();
            Assert.Equal(expected, DescribeLevel());
            Gameplay.I.OnBackToHome();
            fresh.Input.Wait(3);
        }
    }

    /// <summary>Fills the dock with tiles that match each other as little as possible.</summary>
    void FillDock()
    {
        while (Level.SubmitIsAllowed)
        {
            Level.Tap(Level.FreeTiles.MinBy(tile => Level.Dock.GetInBoxTiles().Count(tile.IsSameType))!);
            fresh.Input.Wait(0.6f);
        }
        fresh.Input.Wait(2);
    }

    [Fact]
    public void Lesson_that_requires_a_certain_tile_does_not_start_in_a_restored_level()
    {
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
        StartLevel(12);
        Level.Tap(Level.FreeTiles.First(tile => tile.Effect is null));
        TutorialController.IsHiddenPictureLessonCompleted.Value = false;
        Restart();
        Assert.Contains(Level.FreeTiles, tile => tile.Effect is UnknownTileEffect);
        Assert.False(GameController.I.Lessons.IsLessonRunning);
    }

    [Fact]
    public void Full_dock_and_a_paid_continuation_are_restored()
    {
        StartLevel(40);
        FillDock();
        var loseStreak = CustomLevel.LoseStreak;
        Restart();
        fresh.Input.Wait(1);
        Assert.Equal(("TimeUp", loseStreak, 900), (StateManager.I.ShowingPopups.Single().Name, CustomLevel.LoseStreak, SecondChance.PriceContinue));

        Assert.True(SecondChance.TryPay());
        Restart();
        fresh.Input.Wait(2);
        Assert.Equal((100, 0, 1350), (Stock.Coins.Count, StateManager.I.ShowingPopups.Count, SecondChance.PriceContinue));
        Assert.True(Level is { IsUndecided: true, SubmitIsAllowed: true });
        // The payment frees slots only once.
        Level.Tap(Level.FreeTiles.First(tile => !Level.Dock.GetInBoxTiles().Exists(tile.IsSameType)));
        Restart();
        Assert.Equal(5, Level.Dock.Tiles.Count);

        FillDock();
        StateManager.I.ExitPopUpAll();
        LevelFlow.I.GiveUp();
        Restart();
        Assert.Equal(("Home", 1), (StateManager.I.CurrentStateName, GameData.GetFailedOnThisLevel()));
    }

    /// <summary>A chained pair can fill the last slot with one tile too many.</summary>
    [Fact]
    public void Paid_continuation_of_an_overfull_dock_is_restored_with_three_free_slots()
    {
        StartLevel(40);
        BoardGallery.LoseWithPair();
        fresh.Input.Wait(2);
        Restart();
        fresh.Input.Wait(1);
        Assert.Equal(("TimeUp", 8), (StateManager.I.ShowingPopups.Single().Name, Level.Dock.Tiles.Count));
        Assert.True(SecondChance.TryPay());
        Restart();
        fresh.Input.Wait(2);
        Assert.Equal((4, 4), (Level.Dock.Tiles.Count, Level.Dock.GetOutBoxTiles().Count()));
    }

    /// <summary>Starts a level and plays it until three tiles are left.</summary>
    void PlayUntilLastTriple(int level)
    {
        StartLevel(level);
        while (Level.Board.Tiles.Count > 3)
        {
            Level.Boosters.UsePowerUp(BoosterType.Hint);
            fresh.Input.Wait(2);
        }
    }

    [Fact]
    public void Win_is_saved_with_the_last_tap()
    {
        PlayUntilLastTriple(4);
        foreach (var tile in Level.Board.Tiles.ToArray()) Level.Tap(tile);
        Assert.Equal((4, 1), (GameData.GetCurrentLevel(), GameData.GetLevelChestRewardNext()));
        var stars = GameData.GetStarChestProgress();
        Assert.True(stars > 0);
        Restart();
        Assert.Equal(("Home", 4, stars), (StateManager.I.CurrentStateName, GameData.GetCurrentLevel(), GameData.GetStarChestProgress()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Magnet_that_takes_the_last_triple_wins_even_if_the_game_restarts(bool isOneTileBesideDock)
    {
        PlayUntilLastTriple(4);
        if (isOneTileBesideDock)
        {
            Level.Tap(Level.FreeTiles.First());
            Level.ReturnTiles(1, isRevive: true, putsBesideDock: true, _ => { });
        }
        Level.Boosters.UsePowerUp(BoosterType.Hint);
        Restart(secondsInLevel: 0);
        Restart();
        Assert.Equal(("Home", 4), (StateManager.I.CurrentStateName, GameData.GetCurrentLevel()));
    }

    [Fact]
    public void Level_with_an_invalid_saved_state_starts_from_the_beginning()
    {
        StartLevel(12);
        Level.Tap(Level.FreeTiles.First());
        var valid = LevelSnapshot.Load()!;
        foreach (var invalid in (LevelSnapshot[])[valid with { Board = [], Dock = [] }, valid with { Board = [], Dock = [], Beside = valid.Board }])
        {
            invalid.Save();
            Restart();
            Assert.Equal((12, valid.Board.Length + 1, false), (Gameplay.I.Level, Level.Board.Tiles.Count, GameData.HasSaveGame()));
        }
    }

    [Fact]
    public void Win_counts_even_if_the_player_pauses_or_leaves_with_the_last_tap()
    {
        PlayUntilLastTriple(4);
        while (Level.Board.Tiles.Count > 1) Level.Tap(Level.FreeTiles.First());
        Gameplay.I.ShowPausePanel();
        Level.Tap(Level.Board.Tiles.Single());
        fresh.Input.Wait();
        Assert.Empty(StateManager.I.ShowingPopups);
        // Leaving during the animation of the win must not change the result.
        LevelFlow.I.GoHome();
        Level.OnChanged();
        Assert.Equal((4, false), (GameData.GetCurrentLevel(), GameData.HasSaveGame()));
        fresh.Input.Wait(4);

        PlayUntilLastTriple(5);
        foreach (var tile in Level.Board.Tiles.ToArray()) Level.Tap(tile);
        Assert.Equal(5, GameData.GetCurrentLevel());
    }
}
