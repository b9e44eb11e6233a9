using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>How tiles leave the board for the dock, and how they come back.</summary>
public sealed partial class LevelController
{
    static readonly Template<Particles> undo = new("Undo", () => new Particles(
        new Emitter("effects/dust")
        {
            Burst = 7, Life = (0.3f, 0.6f), Distance = (20, 50), Speed = (60, 200), Drag = 3, Size = (50, 90), FadeOut = 1,
        },
        new Emitter("effects/sparkle") { Burst = 8, Life = (0.3f, 0.6f), Speed = (100, 320), Drag = 3, Size = (20, 40), GrowTo = 0 }));

    static readonly Template<Particles> returned = new("ReturnTile", () => new Particles(
        new Emitter("effects/ring") { Burst = 1, Life = 0.35f, Size = 260, GrowFrom = 0.4f, FadeOut = 1, Tints = ["#FFFFFFA0"] },
        new Emitter("effects/sparkle") { Burst = 6, Life = (0.3f, 0.6f), Distance = (50, 80), Speed = (60, 160), Size = (18, 36), GrowTo = 0 }));

    /// <summary>A tile is about to leave, by a finger or a booster.</summary>
    public event Action<TileBehavior>? TileTaken;

    /// <summary>A tile is back on its cell, or lies beside the dock.</summary>
    public event Action? TileReturned;

    /// <summary>Whether the dock takes another tile.</summary>
    public bool SubmitIsAllowed => IsPlaying && !IsLevelFailed && !Dock.IsFilled;

    /// <summary>The tiles that a finger could take now, those beside the dock included.</summary>
    public IEnumerable<TileBehavior> FreeTiles => Board.Tiles.Concat(Dock.GetOutBoxTiles()).Where(tile => tile.CanSelect);

    /// <summary>Does what a finger on the tile does: takes it, or shows that it cannot be taken.</summary>
    public bool Tap(TileBehavior tile)
    {
        VibrateManager.Haptic(IHaptics.Light);
        if (!SubmitIsAllowed || !tile.CanSelect)
        {
            tile.OnObjectLocked();
            return false;
        }
        // Each further one of a kind sounds a step higher, up to the third, which completes them.
        Sounds.I.Play("tileClick", step: Dock.Tiles.Count(docked => docked.Tile.IsSameType(tile)) % 3);
        tile.Face.Rest();
        if (tile.Effect?.BeforeTileSubmitted() ?? true) SubmitElements([tile]);
        return true;
    }

    /// <summary>Sends tiles to the dock together; those that are there already stay as they are.</summary>
    public void SubmitElements(IEnumerable<TileBehavior> submitted)
    {
        TileBehavior[] tiles = [.. submitted.Where(tile => !Dock.Tiles.Any(docked => docked.Tile == tile))];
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
        if (IsDecided) Decided?.Invoke();
        else OnChanged();
    }

    /// <summary>Takes up to this many tiles back out of the dock, each to its cell, or beside the dock as far as there is room. Calls back
    /// once: with false when there was none to take, else when the last has landed.</summary>
    public void ReturnTiles(int count, bool isRevive, bool isSlotOutBox, Action<bool> callback)
    {
        var tiles = Dock.RemoveObjects(count);
        if (tiles.Count == 0)
        {
            callback(false);
            return;
        }
        var left = tiles.Count;
        var delay = 0f;
        foreach (var tile in tiles)
        {
            tile.IsSubmitted = false;
            if (isSlotOutBox && Dock.SubmitToOutBox(tile))
            {
                TileReturned?.Invoke();
                Land();
                continue;
            }
            // By rule it lies on its cell at once, or the level could be won while it is in the air.
            tile.Effect?.BeforeTileUndo();
            Board.AddObject(tile);
            if (!isRevive) Particles.PlayParticle(undo, tile.Position, delay);
            tile.SubmitMoveTileReturn(Scaler.GetPosition(tile.ElementPosition), Scaler.TileSize, delay, () =>
            {
                Particles.PlayParticle(returned, tile.Position);
                if (!isRevive)
                    foreach (var other in Board.Tiles) Gestures.Sink(other.Face);
                TileReturned?.Invoke();
                Land();
            });
            if (!isSlotOutBox) delay += 0.1f;
        }
        UpdateStates();
        OnChanged();

        void Land()
        {
            if (--left == 0) callback(true);
        }
    }

    /// <summary>Puts a tile elsewhere on the board, where it glides to.</summary>
    public void MoveTile(TileBehavior tile, ElementPosition position)
    {
        tile.SetPosition(position);
        tile.MoveTo(Scaler.GetPosition(position), 0.2f);
    }

    /// <summary>Finds out anew which tiles are free, and sees to it that there is always one.</summary>
    public void UpdateStates()
    {
        Board.UpdateStates();
        if (Board.Tiles.Count == 0 || !Dock.IsOutBoxClear || Board.Tiles.Any(tile => tile.IsFree)) return;
        foreach (var tile in Board.Tiles)
            if (tile.IsUncovered) tile.Effect?.Open();
    }
}
