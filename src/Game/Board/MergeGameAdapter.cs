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

    LevelStage stage;

    /// <summary>A lost level can be continued until it has ended. If tiles still move after the end, the level must not be saved again.</summary>
    enum LevelStage { Untouched, Played, Lost, RevivePaid, Ended }

    public MergeGameAdapter(LevelDatabase database)
    {
        game = Add(new GameController(database, () => Gameplay.I.ShowPausePanel()));
        game.LevelCreated += level =>
        {
            level.WinDecided += () => Gameplay.I.RecordWin();
            level.Won += () => Gameplay.I.OnWinLevel();
            level.Lost += () =>
            {
                stage = LevelStage.Lost;
                SaveSnapshot();
                Gameplay.I.OnFailedLevel();
            };
            level.Changed += () =>
            {
                if (stage == LevelStage.Untouched) stage = LevelStage.Played;
                SaveSnapshot();
            };
            level.Dock.MatchCombined += (_, _) => SaveSnapshot();
        };
    }

    public override string AnalyticsName => TrackingManager.LevelModeGeneral;
    public override string LossReason => DockFullReason;
    public override int? StarCount => game.Page.Combo.GetStarCountAfter(game.Level?.Dock.PendingMatchCount ?? 0);
    public override bool HasPlayerActed => stage is not (LevelStage.Untouched or LevelStage.Ended);
    public override bool IsBusy => game is not { Level.IsBusy: false, Lessons.IsLessonRunning: false };
    public override bool CanPause => game is { Page.HasPauseButton: true, Level.IsUndecided: true };
    public override bool IsNearlyWon => (game.Level?.Board.Tiles.Count ?? 0) <= MaxTilesWhenNearlyWon;

    public override Box BuildSecondChance() => game.Level is { Dock: var dock }
        ? new RevivePreview([.. dock.GetInBoxTiles().Select(tile => tile.TileData.Icon)], dock.Slots.Count)
        : base.BuildSecondChance();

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
        stage = saved switch
        {
            null => LevelStage.Untouched,
            { IsPaid: true } => LevelStage.RevivePaid,
            { IsLost: true } => LevelStage.Lost,
            _ => LevelStage.Played,
        };
        Gameplay.I.ContinueCount = saved?.Continues ?? 0;
        var level = game.Level!;
        level.Loaded += () =>
        {
            game.Page.HasPauseButton = true;
            game.PreloadPictures();
            if (stage == LevelStage.RevivePaid) Gameplay.I.OnRevive();
            else if (stage == LevelStage.Lost) Gameplay.I.OfferSecondChance();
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
        stage = LevelStage.RevivePaid;
        SaveSnapshot();
    }

    public override void Revive()
    {
        if (game.Level is not { } level) return;
        stage = LevelStage.Played;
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
        stage = LevelStage.Ended;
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
        if (!HasPlayerActed || game.Level is not { } level || Gameplay.I.Level == Constant.LvTutorial) return;
        var snapshot = LevelSnapshot.Create(level) with
        {
            Level = Gameplay.I.Level,
            Stars = game.Page.Combo.StarCount,
            Continues = Gameplay.I.ContinueCount,
            IsLost = stage is LevelStage.Lost or LevelStage.RevivePaid,
            IsPaid = stage == LevelStage.RevivePaid,
            Guests = game.Page.Guests.TotalCount,
            GuestId = game.Page.Guests.Id,
            GuestsFound = game.Page.Guests.FoundCount,
            GuestPoints = game.Page.Guests.Points,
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
