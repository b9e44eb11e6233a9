using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The row of slots that collects the taken tiles. <see cref="DockModel{TTile}"/> determines their order; this class moves them to their
/// slots.</summary>
public sealed partial class DockBehavior : Visual
{
    readonly DockModel<TileBehavior> model = new();
    readonly List<SlotBehavior> slots = [];
    readonly LevelController level;

    public DockBehavior(LevelController level) : base("Dock")
    {
        this.level = level;
        Add(CreateTray("level/dock-tray"));
        Add(redTray = CreateTray("level/dock-tray-lost"));
        redTray.Alpha = 0;
        for (var i = 0; i < model.MaxSlot; i++) slots.Add(Add(new SlotBehavior(GetSlotPosition(i), SlotSize)));
    }

    /// <summary>Raised when the dock is full of tiles that form no complete triple.</summary>
    public event Action? Filled;

    public IReadOnlyList<SlotCase<TileBehavior>> Tiles => model.Tiles;

    /// <summary>All slots from left to right, also empty ones.</summary>
    public IReadOnlyList<SlotBehavior> Slots => slots;

    /// <summary>Whether the dock is full of tiles that form no complete triple.</summary>
    public bool IsFilled => model.IsFilled;

    /// <summary>Number of complete triples that have not begun to leave the dock.</summary>
    public int PendingMatchCount => (Tiles.Count(docked => docked.State != DockedState.Leaving) - model.FindUnmatched().Count) / 3;

    /// <summary>Whether there is no tile in the dock or beside it.</summary>
    public bool IsClear => Tiles.Count == 0 && IsOutBoxClear;

    /// <summary>The width of a tile in the dock.</summary>
    public float SlotSize => LevelScaler.SlotSize(model.MaxSlot);

    public Vector2 GetSlotPosition(int index) => level.Scaler.GetSlotPosition(index, model.MaxSlot);

    /// <summary>Assigns slots to tiles and lets them fly there.</summary>
    public void SubmitToSlots(IReadOnlyList<TileBehavior> tiles)
    {
        foreach (var tile in tiles) model.Add(tile);
        MoveTiles();
        if (IsFilled) Filled?.Invoke();
    }

    /// <summary>Puts tiles of a saved level in the dock and beside it.</summary>
    public void Restore(IReadOnlyList<TileBehavior> dockedTiles, IReadOnlyList<TileBehavior> tilesBeside, bool hasExtraSlot)
    {
        if (hasExtraSlot) AddExtraSlot().Appear();
        foreach (var tile in dockedTiles)
        {
            model.Add(tile).State = DockedState.Resting;
            tile.IsSubmitted = true;
        }
        for (var i = 0; i < Tiles.Count; i++)
        {
            Tiles[i].Slot = i;
            Tiles[i].Tile.PlaceAtDock(GetSlotPosition(i), SlotSize);
        }
        for (var i = 0; i < tilesBeside.Count; i++)
        {
            outBox[i] = tilesBeside[i];
            tilesBeside[i].IsBesideDock = true;
            tilesBeside[i].PlaceAtDock(GetOutBoxPosition(i), SlotSize);
        }
    }

    /// <summary>Removes triples that were complete when the level was saved.</summary>
    public void RemoveMatches()
    {
        while (model.MarkMatch() is { } match) RemoveMatch(match);
    }

    /// <summary>Frees the slots of up to this many tiles, starting on the right, and returns these tiles. Complete triples stay.</summary>
    public List<TileBehavior> RemoveObjects(int count)
    {
        var taken = model.TakeBack(count);
        MoveTiles();
        return taken;
    }

    /// <summary>Moves tiles whose slot has changed.</summary>
    void MoveTiles()
    {
        for (var i = 0; i < Tiles.Count; i++)
            if (Tiles[i].Slot != i) MoveToSlot(Tiles[i], i);
    }

    void MoveToSlot(SlotCase<TileBehavior> docked, int slotIndex)
    {
        var hadSlot = docked.Slot >= 0;
        docked.Slot = slotIndex;
        if (docked.State == DockedState.Leaving) return;
        if (docked.State == DockedState.Flying)
        {
            docked.Tile.SubmitMove(GetSlotPosition(slotIndex), SlotSize, hadSlot,
                onTouch: () => slots.ElementAtOrDefault(slotIndex)?.OnTileLanded(), onLanded: () => OnTileArrived(docked));
            return;
        }
        docked.State = DockedState.Sliding;
        docked.Tile.DockShuffleMove(GetSlotPosition(slotIndex), SlotSize, () => OnTileArrived(docked));
    }

    Image CreateTray(string picture) => new(SeasonArt.FindPicture(picture))
    {
        Anchor = Anchor.TopLeft, Position = level.Scaler.DockCenter - new Vector2(0, 2), Order = DrawOrder.Tray,
    };

    void OnTileArrived(SlotCase<TileBehavior> docked)
    {
        docked.State = DockedState.Resting;
        if (model.MarkMatch() is { } match) RemoveMatch(match);
    }
}
