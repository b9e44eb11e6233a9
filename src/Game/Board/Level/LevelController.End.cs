using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>What wins a level, what loses it, and how a lost one goes on.</summary>
public sealed partial class LevelController
{
    const int RevivedTiles = 3;

    /// <summary>By then the last tile has landed in the dock.</summary>
    const float LandingTime = 0.25f;

    /// <summary>The last tile was taken, and all will match: the level can no longer be lost.</summary>
    public event Action? Decided;

    /// <summary>The last three have left.</summary>
    public event Action? Won;
    public event Action? Lost;

    /// <summary>The level may still be won or lost.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>The dock has filled up, and the loss is about to be told. No tile may be taken.</summary>
    public bool IsLevelFailed { get; private set; }

    /// <summary>How it ends is still up to the player: neither is the dock full, nor is the last tile on its way there.</summary>
    public bool IsOpen =>
        IsPlaying && !IsLevelFailed && Board.Tiles.Concat(Dock.GetOutBoxTiles()).Any(tile => !tile.IsSubmitted);

    /// <summary>All tiles are in the dock, and match.</summary>
    bool IsDecided => IsPlaying && Board.Tiles.Count == 0 && Dock.IsOutBoxClear && Dock.GetInBoxTiles().Count == 0;

    /// <summary>How many steps higher the next triple sounds when it leaves.</summary>
    public int MatchStep { get; set; }

    /// <summary>Goes on after a loss, with room for three tiles in the dock.</summary>
    /// <param name="callback">Told whether there were tiles to take out of the dock, once they have landed.</param>
    public void Revive(bool isSlotOutBox, Action<bool> callback)
    {
        IsPlaying = true;
        IsBusy = !isSlotOutBox;
        Dock.ForgetLoss();
        ReturnTiles(RevivedTiles, isRevive: true, isSlotOutBox, hasTiles =>
        {
            IsBusy = false;
            callback(hasTiles);
        });
    }

    /// <summary>Ends the level without a result; what is in the air still lands.</summary>
    public void Stop()
    {
        IsPlaying = false;
        Taps.Disable();
    }

    /// <summary>Ends the level and all that goes on in it: its tiles make room for new ones, the uppermost first.</summary>
    public void Sweep()
    {
        Stop();
        Scope.Cancel();
        List<TileBehavior> tiles = [.. Board.GetSortedTiles(), .. Dock.GetOutBoxTiles(), .. Dock.Tiles.Select(docked => docked.Tile)];
        for (var i = 0; i < tiles.Count; i++)
        {
            tiles[i].KillTweens();
            tiles[i].ScaleTo(0, 0.25f).With(Ease.InBack).After(0.25f - 0.25f * i / tiles.Count);
        }
    }

    /// <summary>Ends the level without a result.</summary>
    public void Close()
    {
        IsPlaying = false;
        Active = false;
        Destroy();
    }

    void OnMatchCompleted()
    {
        VibrateManager.Haptic(IHaptics.Medium);
        Sounds.I.Play("mergeSound", 0.5f, MatchStep);
        if (!IsPlaying || Board.Tiles.Count > 0 || !Dock.IsClear) return;
        IsPlaying = false;
        Sounds.I.Play("levelComplete");
        Won?.Invoke();
    }

    void OnSlotsFilled()
    {
        if (!IsPlaying || IsLevelFailed) return;
        IsLevelFailed = true;
        Scope.After(LandingTime, () =>
        {
            if (IsPlaying && Dock.IsFilled) Dock.ShowLoss();
        });
        Scope.AfterReal(0.5f, () =>
        {
            IsLevelFailed = false;
            // A tile taken back at the last moment saves the level.
            if (!Dock.IsFilled) Dock.ForgetLoss();
            if (!IsPlaying || !Dock.IsFilled) return;
            IsPlaying = false;
            Sounds.I.Play("levelFailed");
            Lost?.Invoke();
        });
    }
}
