using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The row beside the dock, where a revive lays tiles to be tapped again, and the place that a booster adds.</summary>
public sealed partial class DockBehavior
{
    readonly TileBehavior?[] outBox = new TileBehavior?[DockSize.Most];

    public bool HasExtraSlot => model.MaxSlot == DockSize.Most;

    /// <summary>Whether no tile lies beside the dock.</summary>
    public bool IsOutBoxClear => Array.TrueForAll(outBox, tile => tile is null);

    /// <summary>The tiles in the dock that belong to no triple.</summary>
    public List<TileBehavior> GetInBoxTiles() => model.Loose();

    public IEnumerable<TileBehavior> GetOutBoxTiles() => outBox.OfType<TileBehavior>();

    /// <summary>Lays a tile beside the dock; false when there is no room.</summary>
    public bool SubmitToOutBox(TileBehavior tile)
    {
        var place = Array.IndexOf(outBox, null, 0, model.MaxSlot);
        if (place < 0) return false;
        outBox[place] = tile;
        tile.IsBesideDock = true;
        tile.IsSubmitted = false;
        tile.SubmitMove(GetOutBoxPosition(place), SlotSize, isOnItsWay: false, onTouch: () => { }, onLanded: () => { });
        return true;
    }

    /// <summary>The tile was tapped again: its place beside the dock is free.</summary>
    public void SubmitOutTile(TileBehavior tile)
    {
        outBox[Array.IndexOf(outBox, tile)] = null;
        tile.IsBesideDock = false;
    }

    /// <summary>Adds the eighth place. It counts at once, and shows when its <see cref="SlotBehavior.Appear"/> is called.</summary>
    public SlotBehavior AddExtraSlot()
    {
        model.MaxSlot = DockSize.Most;
        for (var i = 0; i < slots.Count; i++) slots[i].ChangePosition(GetSlotPosition(i), SlotSize, i);
        var zoom = SlotSize / TileBehavior.FullSize.X;
        foreach (var docked in Tiles)
        {
            if (docked.State == DockedState.Resting) SlotBehavior.Swing(docked.Tile, GetSlotPosition(docked.Slot), zoom, docked.Slot);
            else Send(docked, docked.Slot);
        }
        for (var i = 0; i < outBox.Length; i++)
            if (outBox[i] is { } tile) SlotBehavior.Swing(tile, GetOutBoxPosition(i), zoom, i);

        var added = Add(new SlotBehavior(GetSlotPosition(DockSize.Most - 1), SlotSize, "level/dock-place-extra") { Active = false });
        slots.Add(added);
        return added;
    }

    /// <summary>Dims the tray while a lesson points elsewhere.</summary>
    public void Dim(bool isDimmed) => this.LightTo(isDimmed ? TileBehavior.Dimmed : Color.White, 0.3f);

    Vector2 GetOutBoxPosition(int place) => GetSlotPosition(place) + level.Scaler.OutBoxOffset(model.MaxSlot);
}
