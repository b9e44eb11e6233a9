using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Tracking;

namespace Trillium.Board;

/// <summary>The game mode of ordinary levels.</summary>
public sealed class MergeGameAdapter : GameModeController
{
    /// <summary>A level counts as nearly won if at most this many tiles are left on the board.</summary>
    const int MaxTilesWhenNearlyWon = 15;

    readonly GameController game;

    /// <summary>Whether a tile was taken or a booster used in the current level. False again once the level has ended.</summary>
    bool hasPlayerActed;

    /// <summary>Whether the level has ended. If tiles still move afterwards, the level must not be saved again.</summary>
    bool isEnded;

    /// <summary>Whether the player has seen that the level is lost, and whether they have paid to continue it.</summary>
    bool isLost, isRevivePaid;

    public MergeGameAdapter(LevelDatabase database)
    {
        game = Add(new GameController(database, () => Gameplay.I.ShowPausePanel()));
        game.LevelCreated += level =>
        {
            level.WinDecided += () => Gameplay.I.RecordWin();
            level.Won += () => Gameplay.I.OnWinLevel();
            level.Lost += () =>
            {
                isLost = true;
                SaveSnapshot();
                Gameplay.I.OnFailedLevel();
            };
            level.Changed += () =>
            {
                hasPlayerActed = !isEnded;
                SaveSnapshot();
            };
            level.Dock.MatchCombined += (_, _) => SaveSnapshot();
        };
    }

    public override string AnalyticsName => TrackingManager.LevelModeGeneral;
    public override string LossReason => DockFullReason;
    public override int? StarCount => game.Page.Combo.GetStarCountAfter(game.Level?.Dock.PendingMatchCount ?? 0);
    public override bool HasPlayerActed => hasPlayerActed;
    public override bool IsBusy => game is not { Level.IsBusy: false, Lessons.IsLessonRunning: false };
    public override bool CanPause => game is { Page.HasPauseButton: true, Level.IsUndecided: true };
    public override bool IsNearlyWon => (game.Level?.Board.Tiles.Count ?? 0) <= MaxTilesWhenNearlyWon;

    public override Box BuildSecondChance() => new RevivePreview([.. game.Level?.Dock.GetInBoxTiles().Select(tile => tile.TileData.Icon) ?? []]);

    public override void Prepare()
    {
        game.Page.HasPauseButton = false;
        game.PreloadPictures();
    }

    public override void ShowBackground() => game.LoadBackground();

    public override bool Load()
    {
        var saved = LevelSnapshot.Load();
        try
        {
            if (!game.LoadLevel(saved)) return false;
        }
        catch (Exception error) when (saved is not null)
        {
            Log.Warn($"Cannot restore the saved level, it starts again: {error.Message}");
            LevelSnapshot.Delete();
            return Load();
        }
        (hasPlayerActed, isLost, isRevivePaid, isEnded) = (saved is not null, saved is { IsLost: true }, saved is { IsPaid: true }, false);
        Gameplay.I.ContinueCount = saved?.Continues ?? 0;
        var level = game.Level!;
        level.Loaded += () =>
        {
            game.Page.HasPauseButton = true;
            game.PreloadPictures();
            if (isRevivePaid) Gameplay.I.OnRevive();
            else if (isLost) Gameplay.I.OfferSecondChance();
            else game.Lessons.Start(level, Gameplay.I.Level);
        };
        return true;
    }

    public override bool TryRestartUnchanged()
    {
        if (IsBusy) return false;
        game.Page.HasPauseButton = false;
        game.Level!.ShowTiles();
        return true;
    }

    /// <summary>Stops the timer of the combo bar.</summary>
    public override void Pause() => game.Page.Combo.PauseComboBar();

    public override void UnPause() => game.Page.Combo.ResumeCombo();

    public override void OnContinuePaid(int coins)
    {
        isRevivePaid = true;
        SaveSnapshot();
    }

    public override void Revive()
    {
        if (game.Level is not { } level) return;
        isLost = isRevivePaid = false;
        game.Background.React(AnimalMood.Calm);
        var putsBesideDock = !BoardSettings.Current.LogicContinue;
        level.Revive(putsBesideDock, hasTiles =>
        {
            if (hasTiles && !putsBesideDock) level.Run(ShuffleAfterRevive(level));
        });
    }

    public override void OnBoosterEarned(RewardKind booster) => game.Page.Boosters.UseEarnedBooster(booster);

    public override void OnWon()
    {
        GameData.IncreaseLevel();
        CustomLevel.OnWin();
        LevelSave.OnWin();
    }

    public override void OnLost() => CustomLevel.OnLose();

    public override void OnEnded()
    {
        (hasPlayerActed, isEnded) = (false, true);
        LevelSnapshot.Delete();
    }

    public override void Stop() => game.Level?.Stop();

    public override void ClearForRestart() => game.Level?.Clear();

    public override void Unload()
    {
        game.UnloadLevel();
        game.UnloadBackground();
    }

    /// <summary>Saves the level once the player has acted in it. The first level is not saved, because its lesson always starts again.</summary>
    void SaveSnapshot()
    {
        if (!hasPlayerActed || game.Level is not { } level || Gameplay.I.Level == Constant.LvTutorial) return;
        var snapshot = LevelSnapshot.Create(level) with
        {
            Level = Gameplay.I.Level,
            Stars = game.Page.Combo.StarCount,
            Continues = Gameplay.I.ContinueCount,
            IsLost = isLost,
            IsPaid = isRevivePaid,
            Guests = game.Page.Guests.TotalCount,
            GuestId = game.Page.Guests.Id,
            GuestsFound = game.Page.Guests.FoundCount,
        };
        snapshot.Save();
    }

    /// <summary>Shuffles the board, because the returned tiles would otherwise be as hard to match as before.</summary>
    static IEnumerator<Wait> ShuffleAfterRevive(LevelController level)
    {
        yield return Wait.RealSeconds(0.25f);
        yield return Wait.Until(() => !level.IsBusy);
        level.Boosters.UsePowerUp(BoosterType.Shuffle);
    }
}
