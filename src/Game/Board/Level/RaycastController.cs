using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Turns fingers on the board into taps on tiles, in the frame in which they come down.</summary>
public sealed class RaycastController(LevelController level) : Node("Taps")
{
    const int MaxTouches = 2;

    readonly List<TileBehavior> hits = [];

    /// <summary>Whether taps are taken: not while tiles are dealt or a booster moves them.</summary>
    public bool IsEnabled { get; private set; }

    public void Enable() => IsEnabled = true;

    public void Disable() => IsEnabled = false;

    /// <summary>The uppermost tile at a point, on the board or beside the dock.</summary>
    public TileBehavior? TileAt(Vector2 point)
    {
        TileBehavior? top = null;
        foreach (var tile in level.Board.Tiles)
            if (IsAbove(tile)) top = tile;
        foreach (var tile in level.Dock.GetOutBoxTiles())
            if (IsAbove(tile)) top = tile;
        return top;

        bool IsAbove(TileBehavior tile) => (top is null || tile.Order > top.Order) && tile.CanvasArea.Contains(point);
    }

    protected override void OnFrame()
    {
        var touches = Game.Pointers.Touches;
        if (!IsEnabled || touches.Count == 0) return;
        // All are aimed before the first acts: two fingers on one tile take that tile, not the one below it as well.
        hits.Clear();
        for (var i = 0; i < Math.Min(touches.Count, MaxTouches); i++)
        {
            if (touches[i] is not { Phase: FingerPhase.Began, IsCaught: false, Id: < MaxTouches } touch) continue;
            if (TileAt(touch.Position) is { } tile) hits.Add(tile);
        }
        foreach (var tile in hits) level.Tap(tile);
    }
}
