using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Taps the tiles that the player touches, in the same frame as the touch. Ignores the second half of a double click if it would take a
/// tile that the first one has only just revealed.</summary>
public sealed class RaycastController(LevelController level) : Node("Taps")
{
    const int MaxTouches = 2;

    readonly List<TileBehavior> touchedTiles = [];
    TileBehavior? lastTakenTile;

    /// <summary>Whether taps are accepted.</summary>
    public bool IsEnabled { get; private set; }

    public void Enable() => IsEnabled = true;

    public void Disable() => IsEnabled = false;

    /// <summary>Returns the topmost tile at a point, on the board or beside the dock.</summary>
    public TileBehavior? GetTileAt(Vector2 point)
    {
        TileBehavior? top = null;
        foreach (var tile in level.Board.Tiles)
            if (IsHigherAtPoint(tile)) top = tile;
        foreach (var tile in level.Dock.GetOutBoxTiles())
            if (IsHigherAtPoint(tile)) top = tile;
        return top;

        bool IsHigherAtPoint(TileBehavior tile) => (top is null || tile.Order > top.Order) && tile.CanvasArea.Contains(point);
    }

    protected override void OnFrame()
    {
        var touches = Game.Pointers.Touches;
        if (!IsEnabled || touches.Count == 0) return;
        // Find all tiles before the first tap: two fingers on one tile must not take the tile below it as well.
        touchedTiles.Clear();
        for (var i = 0; i < Math.Min(touches.Count, MaxTouches); i++)
        {
            if (touches[i] is not { Phase: FingerPhase.Began, IsHandled: false, Id: < MaxTouches } touch) continue;
            if (GetTileAt(touch.Position) is { } tile && !(touch.IsRepeated && WasHidden(tile))) touchedTiles.Add(tile);
        }
        foreach (var tile in touchedTiles)
            if (level.Tap(tile)) lastTakenTile = tile;
    }

    /// <summary>Whether the tile taken last has hidden this one: it lay exactly above, or on the same stack.</summary>
    bool WasHidden(TileBehavior tile) =>
        lastTakenTile is { } taken && (tile == taken.TileBelow || tile.IsStackTile(taken.ElementPosition));
}
