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

    /// <summary>Whether a tile of the level was taken or a booster used.</summary>
    bool isPlayed;

    /// <summary>What is still in the air then changes nothing any more.</summary>
    bool isEnded;

    /// <summary>Its loss was told, and the player has paid to go on.</summary>
    bool isLost, isPaid;

    public MergeGameAdapter(LevelDatabase database)
    {
        game = Add(new GameController(database, () => Gameplay.I.ShowPausePanel()));
        game.LevelLaid += level =>
        {
            level.Decided += () => Gameplay.I.BookWin();
            level.Won += () => Gameplay.I.OnWinLevel();
            level.Lost += () =>
            {
                isLost = true;
                Keep();
                Gameplay.I.OnFailedLevel();
            };
            level.Changed += () =>
            {
                isPlayed = !isEnded;
                Keep();
            };
            level.Dock.MatchCombined += (_, _) => Keep();
        };
    }

    public override string ReportedAs => TrackingManager.LevelModeGeneral;
    public override string ReasonOfLoss => OutOfBoxes;
    public override int? StarCount => game.Page.Combo.StarsAfter(game.Level?.Dock.OpenMatches ?? 0);
    public override bool IsPlayed => isPlayed;
    public override string? PriceOfLeaving => isPlayed && Features.I.Losses.Any() ? "Leaving now counts as a loss" : null;
    public override bool IsBusy => game is not { Level.IsBusy: false, Lessons.IsTeaching: false };
    public override bool CanPause => game is { Page.HasExit: true, Level.IsOpen: true };
    public override bool IsNearlyWon => (game.Level?.Board.Tiles.Count ?? 0) <= FewTiles;

    public override Box BuildSecondChance() => new FreedPlaces([.. game.Level?.Dock.GetInBoxTiles().Select(tile => tile.TileData.Icon) ?? []]);

    public override void Prepare()
    {
        game.Page.HasExit = false;
        game.PrepareBackground();
    }

    public override void Show() => game.LoadBackground();

    public override bool Load()
    {
        var kept = KeptLevel.Find();
        try
        {
            if (!game.LoadLevel(kept)) return false;
        }
        catch (Exception damage) when (kept is not null)
        {
            Log.Warn($"The level that was kept cannot be laid: {damage.Message}");
            KeptLevel.Forget();
            return Load();
        }
        (isPlayed, isLost, isPaid, isEnded) = (kept is not null, kept is { IsLost: true }, kept is { IsPaid: true }, false);
        Gameplay.I.ContinueCount = kept?.Continues ?? 0;
        var level = game.Level!;
        level.Loaded += () =>
        {
            game.Page.HasExit = true;
            game.PrepareBackground();
            if (isPaid) Gameplay.I.OnRevive();
            else if (isLost) Gameplay.I.OfferSecondChance();
            else game.Lessons.Start(level, Gameplay.I.Level);
        };
        return true;
    }

    public override bool TryDealAgain()
    {
        if (IsBusy) return false;
        game.Page.HasExit = false;
        game.Level!.Deal();
        return true;
    }

    /// <summary>Keeps the combo from running out while the game is out of sight.</summary>
    public override void Pause() => game.Page.Combo.PauseComboBar();

    public override void UnPause() => game.Page.Combo.ResumeCombo();

    public override void OnPaid(int coins)
    {
        isPaid = true;
        Keep();
    }

    public override void Revive()
    {
        if (game.Level is not { } level) return;
        isLost = isPaid = false;
        game.Background.React(PlaceMood.Calm);
        var isSlotOutBox = !BoardSettings.Current.LogicContinue;
        level.Revive(isSlotOutBox, hasTiles =>
        {
            if (hasTiles && !isSlotOutBox) level.Run(ShuffleAfterRevive(level));
        });
    }

    public override void UseBooster(RewardKind booster) => game.Page.Boosters.UseAtOnce(booster);

    public override void OnWon()
    {
        GameData.IncreaseLevel();
        CustomLevel.OnWin();
        LevelSave.OnWin();
    }

    public override void OnLost() => CustomLevel.OnLose();

    public override void OnEnded()
    {
        (isPlayed, isEnded) = (false, true);
        KeptLevel.Forget();
    }

    public override void Stop() => game.Level?.Stop();

    public override void Sweep() => game.Level?.Sweep();

    public override void Unload()
    {
        game.UnloadLevel();
        game.UnloadBackground();
    }

    /// <summary>Writes the level down as it lies. The very first one is a lesson, which begins anew.</summary>
    void Keep()
    {
        if (!isPlayed || game.Level is not { } level || Gameplay.I.Level == Constant.LvTutorial) return;
        var kept = level.Keep() with
        {
            Level = Gameplay.I.Level,
            Stars = game.Page.Combo.StarCount,
            Continues = Gameplay.I.ContinueCount,
            IsLost = isLost,
            IsPaid = isPaid,
            Guests = game.Page.Guests.All,
            GuestsFound = game.Page.Guests.Found,
        };
        kept.Save();
    }

    /// <summary>Tiles that went back to their cells would lie as badly as before. This shuffle costs no booster.</summary>
    static IEnumerator<Wait> ShuffleAfterRevive(LevelController level)
    {
        yield return Wait.RealSeconds(0.25f);
        yield return Wait.Until(() => !level.IsBusy);
        level.Boosters.UsePowerUp(BoosterType.Shuffle);
    }
}
