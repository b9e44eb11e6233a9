using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>This part of the dock manages the row beside it, between dock and board, where a revive can put tiles, and the slot that a booster
/// adds.</summary>
public sealed partial class DockBehavior
{
    /// <summary>The tiles beside the dock by place; null for a free place.</summary>
    readonly TileBehavior?[] outBox = new TileBehavior?[DockSize.Max];

    public bool HasExtraSlot => model.MaxSlot == DockSize.Max;

    /// <summary>Whether there is no tile beside the dock.</summary>
    public bool IsOutBoxClear => Array.TrueForAll(outBox, tile => tile is null);

    /// <summary>Returns the tiles in the dock that are not part of a complete triple.</summary>
    public List<TileBehavior> GetInBoxTiles() => model.FindUnmatched();

    /// <summary>Returns the tiles beside the dock.</summary>
    public IEnumerable<TileBehavior> GetOutBoxTiles() => outBox.OfType<TileBehavior>();

    /// <summary>Puts a tile beside the dock. Returns false if there is no space.</summary>
    public bool SubmitToOutBox(TileBehavior tile)
    {
        var index = Array.IndexOf(outBox, null, 0, model.MaxSlot);
        if (index < 0) return false;
        outBox[index] = tile;
        tile.IsBesideDock = true;
        tile.IsSubmitted = false;
        tile.SubmitMove(GetOutBoxPosition(index), SlotSize, isAlreadyFlying: false, onTouch: () => { }, onLanded: () => { });
        return true;
    }

    /// <summary>Frees the place of a tile beside the dock, because the tile was taken again.</summary>
    public void SubmitOutTile(TileBehavior tile)
    {
        outBox[Array.IndexOf(outBox, tile)] = null;
        tile.IsBesideDock = false;
    }

    /// <summary>Adds the eighth slot. It can be used at once, but is hidden until its <see cref="SlotBehavior.Appear"/> is called.</summary>
    public SlotBehavior AddExtraSlot()
    {
        model.MaxSlot = DockSize.Max;
        for (var i = 0; i < slots.Count; i++) slots[i].ChangePosition(GetSlotPosition(i), SlotSize, i);
        var zoom = SlotSize / TileBehavior.FullSize.X;
        foreach (var docked in Tiles)
        {
            if (docked.State == DockedState.Resting) SlotBehavior.MoveAside(docked.Tile, GetSlotPosition(docked.Slot), zoom, docked.Slot);
            else MoveToSlot(docked, docked.Slot);
        }
        for (var i = 0; i < outBox.Length; i++)
            if (outBox[i] is { } tile) SlotBehavior.MoveAside(tile, GetOutBoxPosition(i), zoom, i);

        var newSlot = Add(new SlotBehavior(GetSlotPosition(DockSize.Max - 1), SlotSize, "level/dock-place-extra") { Active = false });
        slots.Add(newSlot);
        return newSlot;
    }

    /// <summary>Dims the dock during a lesson, or removes the dimming.</summary>
    public void Dim(bool isDimmed) => this.LightTo(isDimmed ? TileBehavior.DimmedTint : Color.White, 0.3f);

    Vector2 GetOutBoxPosition(int index) => GetSlotPosition(index) + level.Scaler.OutBoxOffset(model.MaxSlot);
}
