using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Tracking;

namespace Trillium.Board;

/// <summary>The board's only door: the levels of the road, played with tiles.</summary>
public sealed class MergeGameAdapter : GameModeController
{
    /// <summary>With this many on the board a level was nearly won.</summary>
    const int FewTiles = 15;

    readonly GameController game;

    /// <summary>Whether a tile of the level was taken.</summary>
    bool isPlayed;

    public MergeGameAdapter(LevelDatabase database)
    {
        game = Add(new GameController(database, () => Gameplay.I.ShowPausePanel()));
        game.LevelLaid += level =>
        {
            level.Won += () => Gameplay.I.OnWinLevel();
            level.Lost += () => Gameplay.I.OnFailedLevel();
            level.TileTaken += _ => isPlayed = true;
        };
    }

    public override string ReportedAs => TrackingManager.LevelModeGeneral;
    public override string ReasonOfLoss => "out_of_boxes";
    public override int? StarCount => game.Page.Combo.StarCount;
    public override bool IsPlayed => isPlayed;
    public override bool IsBusy => game is not { Level.IsBusy: false, Lessons.IsTeaching: false };
    public override bool CanPause => game is { Page.HasExit: true, Level.IsOpen: true };
    public override bool IsNearlyWon => (game.Level?.Board.Tiles.Count ?? 0) <= FewTiles;

    public override Box BuildSecondChance() => new FreedPlaces([.. game.Level?.Dock.Tiles.Select(docked => docked.Tile.TileData.Icon) ?? []]);

    /// <summary>The cards know the tiles that are found on the road.</summary>
    public override Box? BuildProgress(bool isWon) => null;

    public override void Prepare()
    {
        game.Page.HasExit = false;
        game.PrepareBackground();
    }

    public override void Show() => game.LoadBackground();

    public override bool Load()
    {
        if (!game.LoadLevel()) return false;
        isPlayed = false;
        var level = game.Level!;
        level.Loaded += () =>
        {
            game.Page.HasExit = true;
            game.Lessons.Start(level, Gameplay.I.Level);
        };
        return true;
    }

    /// <summary>Keeps the combo from running out while the game is out of sight.</summary>
    public override void Pause() => game.Page.Combo.PauseComboBar();

    public override void UnPause() => game.Page.Combo.ResumeCombo();

    public override void Revive()
    {
        if (game.Level is not { } level) return;
        game.Background.React(PlaceMood.Calm);
        var isSlotOutBox = !BoardSettings.Current.LogicContinue;
        level.Revive(isSlotOutBox, hasTiles =>
        {
            if (hasTiles && !isSlotOutBox) level.Run(ShuffleAfterRevive(level));
        });
    }

    public override void UseBooster(RewardKind booster)
    {
        if (BoosterType.AllBoosters.FirstOrDefault(each => each.Reward == booster) is { } known) game.Page.Boosters.UseAtOnce(known);
    }

    public override void OnWon()
    {
        GameData.IncreaseLevel();
        CustomLevel.OnWin();
        LevelSave.OnWin();
    }

    public override void OnLost() => CustomLevel.OnLose();

    public override void Stop() => game.Level?.Stop();

    public override void Sweep() => game.Level?.Sweep();

    public override void Unload()
    {
        game.UnloadLevel();
        game.UnloadBackground();
    }

    /// <summary>Tiles that went back to their cells would lie as badly as before. This shuffle costs no booster.</summary>
    static IEnumerator<Wait> ShuffleAfterRevive(LevelController level)
    {
        yield return Wait.RealSeconds(0.25f);
        yield return Wait.Until(() => !level.IsBusy);
        level.Boosters.UsePowerUp(BoosterType.Shuffle);
    }
}
