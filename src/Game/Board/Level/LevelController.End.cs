using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>This part of a level detects its end, and continues it after a loss.</summary>
public sealed partial class LevelController
{
    /// <summary>Seconds until a full dock turns red. Meanwhile the last tile flies to the dock.</summary>
    const float ShowLossDelay = 0.25f;

    /// <summary>Raised when the last tile was taken, so that the level can no longer be lost.</summary>
    public event Action? WinDecided;

    /// <summary>Raised when the last triple has left the dock.</summary>
    public event Action? Won;
    public event Action? Lost;

    /// <summary>Whether the level is in progress. False after a loss, until a revive.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>True for a moment after the dock has become full. Then the level is lost, unless a booster has made space.</summary>
    public bool IsLevelFailed { get; private set; }

    /// <summary>Whether the player can still influence how the level ends.</summary>
    public bool IsUndecided => IsPlaying && !IsLevelFailed && Board.Tiles.Concat(Dock.GetOutBoxTiles()).Any(tile => !tile.IsSubmitted);

    /// <summary>Whether all remaining tiles are in the dock and form complete triples.</summary>
    bool IsWinDecided => IsPlaying && Board.Tiles.Count == 0 && Dock.IsOutBoxClear && Dock.GetInBoxTiles().Count == 0;

    /// <summary>Pitch of the sound for a match, as the number of notes above that of the first match of a combo.</summary>
    public int MatchPitchStep { get; set; }

    /// <summary>Continues a lost level. Moves tiles from the dock back to the board, or beside the dock, until three slots are free.</summary>
    /// <param name="onReturned">Called with whether there were tiles to remove.</param>
    public void Revive(bool putsBesideDock, Action<bool> onReturned)
    {
        IsPlaying = true;
        IsBusy = !putsBesideDock;
        Dock.HideLoss();
        ReturnTiles(DockSize.GetReviveCount(Dock.GetInBoxTiles().Count, Dock.Slots.Count), isRevive: true, putsBesideDock, hasTiles =>
        {
            IsBusy = false;
            onReturned(hasTiles);
        });
    }

    /// <summary>Ends the level. Flying tiles still land.</summary>
    public void Stop()
    {
        IsPlaying = false;
        Taps.Disable();
    }

    /// <summary>Ends the level, stops its animations and lets all tiles vanish.</summary>
    public void Clear()
    {
        Stop();
        Scope.Cancel();
        Dock.HideLoss();
        List<TileBehavior> tiles = [.. Board.GetSortedTiles(), .. Dock.GetOutBoxTiles(), .. Dock.Tiles.Select(docked => docked.Tile)];
        for (var i = 0; i < tiles.Count; i++)
        {
            tiles[i].KillTweens();
            tiles[i].ScaleTo(0, 0.25f).With(Ease.InBack).After(0.25f - 0.25f * i / tiles.Count);
        }
    }

    /// <summary>Ends the level and removes it.</summary>
    public void Close()
    {
        IsPlaying = false;
        Active = false;
        Destroy();
    }

    void OnMatchCompleted()
    {
        VibrateManager.Haptic(IHaptics.Medium);
        Sounds.I.Play("mergeSound", 0.5f, MatchPitchStep);
        if (!IsPlaying || Board.Tiles.Count > 0 || !Dock.IsClear) return;
        IsPlaying = false;
        Sounds.I.Play("levelComplete");
        Won?.Invoke();
    }

    void OnSlotsFilled()
    {
        if (!IsPlaying || IsLevelFailed) return;
        IsLevelFailed = true;
        Scope.After(ShowLossDelay, () =>
        {
            if (IsPlaying && Dock.IsFilled) Dock.ShowLoss();
        });
        Scope.AfterReal(0.5f, () =>
        {
            IsLevelFailed = false;
            // A booster that was used just before may have made space in the dock.
            if (!Dock.IsFilled) Dock.HideLoss();
            if (!IsPlaying || !Dock.IsFilled) return;
            IsPlaying = false;
            Sounds.I.Play("levelFailed");
            Lost?.Invoke();
        });
    }
}
