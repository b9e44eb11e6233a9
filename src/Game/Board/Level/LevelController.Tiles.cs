using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>This part of a level moves tiles from the board to the dock, and back.</summary>
public sealed partial class LevelController
{
    static readonly Template<Particles> takeOffParticles = new("Undo", () => new Particles(
        new Emitter("effects/dust")
        {
            Burst = 7, Lifetime = (0.3f, 0.6f), Offset = (20, 50), Speed = (60, 200), Drag = 3, Size = (50, 90), FadeOut = 1,
        },
        new Emitter("effects/sparkle") { Burst = 8, Lifetime = (0.3f, 0.6f), Speed = (100, 320), Drag = 3, Size = (20, 40), EndScale = 0 }));

    static readonly Template<Particles> landingParticles = new("ReturnTile", () => new Particles(
        new Emitter("effects/ring") { Burst = 1, Lifetime = 0.35f, Size = 260, StartScale = 0.4f, FadeOut = 1, Tints = ["#FFFFFFA0"] },
        new Emitter("effects/sparkle")
        {
            Burst = 6, Lifetime = (0.3f, 0.6f), Offset = (50, 80), Speed = (60, 160), Size = (18, 36), EndScale = 0,
        }));

    /// <summary>Raised before a tile moves to the dock, because of a tap or a booster.</summary>
    public event Action<TileBehavior>? TileTaken;

    /// <summary>Raised when a tile has returned to its cell, or was put beside the dock.</summary>
    public event Action? TileReturned;

    /// <summary>Raised when the level has to be saved again.</summary>
    public event Action? Changed;

    /// <summary>Whether the state of the level allows taking tiles.</summary>
    public bool SubmitIsAllowed => IsPlaying && !IsLevelFailed && !Dock.IsFilled;

    /// <summary>The tiles that nothing blocks, including those beside the dock.</summary>
    public IEnumerable<TileBehavior> FreeTiles => Board.Tiles.Concat(Dock.GetOutBoxTiles()).Where(tile => tile.CanSelect);

    public void OnChanged() => Changed?.Invoke();

    /// <summary>Takes a tile that was tapped, or shows that it is blocked. Returns whether the tile was taken.</summary>
    public bool Tap(TileBehavior tile)
    {
        VibrateManager.Haptic(IHaptics.Light);
        if (!SubmitIsAllowed || !tile.CanSelect)
        {
            tile.OnObjectLocked();
            return false;
        }
        // The pitch rises with each tile of a triple.
        Sounds.I.Play("tileClick", step: Dock.Tiles.Count(docked => docked.Tile.IsSameType(tile)) % 3);
        tile.Face.Reset();
        if (tile.Effect?.BeforeTileSubmitted() ?? true) SubmitElements([tile]);
        return true;
    }

    /// <summary>Sends tiles to the dock together, except for those that are already there.</summary>
    public void SubmitElements(IEnumerable<TileBehavior> chosenTiles)
    {
        TileBehavior[] tiles = [.. chosenTiles.Where(tile => !Dock.Tiles.Any(docked => docked.Tile == tile))];
        foreach (var tile in tiles)
        {
            TileTaken?.Invoke(tile);
            tile.IsSubmitted = true;
            tile.SetState(true);
            tile.Effect?.OnTileSubmitted();
            foreach (var other in Board.Tiles) other.Effect?.OnAnyTileSubmitted(tile);
            if (tile.IsBesideDock) Dock.SubmitOutTile(tile);
            Board.RemoveObject(tile);
        }
        Dock.SubmitToSlots(tiles);
        UpdateStates();
        if (IsWinDecided) WinDecided?.Invoke();
        else OnChanged();
    }

    /// <summary>Moves up to this many tiles from the dock back to their cells, or beside the dock. Calls <paramref name="onReturned"/> with whether
    /// there were any.</summary>
    public void ReturnTiles(int count, bool isRevive, bool putsBesideDock, Action<bool> onReturned)
    {
        var tiles = Dock.RemoveObjects(count);
        if (tiles.Count == 0)
        {
            onReturned(false);
            return;
        }
        var remainingCount = tiles.Count;
        var delay = 0f;
        foreach (var tile in tiles)
        {
            tile.IsSubmitted = false;
            if (putsBesideDock && Dock.SubmitToOutBox(tile))
            {
                TileReturned?.Invoke();
                OnTileReturned();
                continue;
            }
            // Add the tile to the board before it lands: otherwise the level could be won meanwhile.
            tile.Effect?.BeforeTileUndo();
            Board.AddObject(tile);
            if (!isRevive) Particles.PlayParticle(takeOffParticles, tile.Position, delay);
            tile.SubmitMoveTileReturn(Scaler.GetPosition(tile.ElementPosition), Scaler.TileSize, delay, () =>
            {
                Particles.PlayParticle(landingParticles, tile.Position);
                if (!isRevive)
                    foreach (var other in Board.Tiles) FeedbackAnimations.Dip(other.Face);
                TileReturned?.Invoke();
                OnTileReturned();
            });
            if (!putsBesideDock) delay += 0.1f;
        }
        UpdateStates();
        OnChanged();

        void OnTileReturned()
        {
            if (--remainingCount == 0) onReturned(true);
        }
    }

    public void MoveTile(TileBehavior tile, ElementPosition position)
    {
        tile.SetPosition(position);
        tile.MoveTo(Scaler.GetPosition(position), 0.2f);
    }

    /// <summary>Updates which tiles are free. Opens the obstacles on uncovered tiles that the player could not open, or all of them if the player
    /// can take no tile.</summary>
    public void UpdateStates()
    {
        Board.UpdateStates();
        var isStuck = Dock.IsOutBoxClear && !Board.Tiles.Any(tile => tile.IsFree);
        foreach (var tile in Board.Tiles)
            if (tile.IsUncovered && (isStuck || tile.Effect is { CanPlayerOpen: false })) tile.Effect?.Open();
    }
}
