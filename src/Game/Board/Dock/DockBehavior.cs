using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The dock as it is seen. Its tiles have their places by rule at once; here their pictures are sent after them.</summary>
public sealed partial class DockBehavior : Visual
{
    readonly DockModel<TileBehavior> model = new();
    readonly List<SlotBehavior> slots = [];
    readonly LevelController level;

    public DockBehavior(LevelController level) : base("Dock")
    {
        this.level = level;
        Add(Tray("level/dock-tray"));
        Add(lostTray = Tray("level/dock-tray-lost"));
        lostTray.Alpha = 0;
        for (var i = 0; i < model.MaxSlot; i++) slots.Add(Add(new SlotBehavior(GetSlotPosition(i), SlotSize)));
    }

    /// <summary>A tile was given a place; its picture is still on the way.</summary>
    public event Action<TileBehavior>? ElementAdded;

    /// <summary>A tile has come that leaves no room for another.</summary>
    public event Action? Filled;

    public IReadOnlyList<SlotCase<TileBehavior>> Tiles => model.Tiles;

    /// <summary>The places as they are seen, from left to right.</summary>
    public IReadOnlyList<SlotBehavior> Slots => slots;

    public bool IsFilled => model.IsFilled;

    /// <summary>Triples that are complete and still to leave.</summary>
    public int OpenMatches => (Tiles.Count(docked => docked.State != DockedState.Leaving) - model.Loose().Count) / 3;

    /// <summary>Whether no tile is left in the dock or beside it.</summary>
    public bool IsClear => Tiles.Count == 0 && IsOutBoxClear;

    /// <summary>The width of a tile in the dock.</summary>
    public float SlotSize => LevelScaler.SlotSize(model.MaxSlot);

    public Vector2 GetSlotPosition(int index) => level.Scaler.GetSlotPosition(index, model.MaxSlot);

    /// <summary>Gives tiles their places and lets them fly there.</summary>
    public void SubmitToSlots(IReadOnlyList<TileBehavior> tiles)
    {
        foreach (var tile in tiles) model.Add(tile);
        Arrange();
        foreach (var tile in tiles) ElementAdded?.Invoke(tile);
        if (IsFilled) Filled?.Invoke();
    }

    /// <summary>Lays tiles where they were when the level was left.</summary>
    public void Lay(IReadOnlyList<TileBehavior> docked, IReadOnlyList<TileBehavior> beside, bool hasExtraSlot)
    {
        if (hasExtraSlot) AddExtraSlot().Appear();
        foreach (var tile in docked)
        {
            model.Add(tile).State = DockedState.Resting;
            tile.IsSubmitted = true;
        }
        for (var i = 0; i < Tiles.Count; i++)
        {
            Tiles[i].Slot = i;
            Tiles[i].Tile.Lie(GetSlotPosition(i), SlotSize);
        }
        for (var i = 0; i < beside.Count; i++)
        {
            outBox[i] = beside[i];
            beside[i].IsBesideDock = true;
            beside[i].Lie(GetOutBoxPosition(i), SlotSize);
        }
    }

    /// <summary>Lets triples go that were complete when the level was left.</summary>
    public void LetGo()
    {
        while (model.TakeMatch() is { } match) RemoveMatch(match);
    }

    /// <summary>Takes up to this many tiles out again, the rightmost first, but none of a complete triple.</summary>
    public List<TileBehavior> RemoveObjects(int count)
    {
        var taken = model.TakeBack(count);
        Arrange();
        return taken;
    }

    /// <summary>Sends every picture after its tile whose place has changed.</summary>
    void Arrange()
    {
        for (var i = 0; i < Tiles.Count; i++)
            if (Tiles[i].Slot != i) Send(Tiles[i], i);
    }

    void Send(SlotCase<TileBehavior> docked, int slot)
    {
        var isOnItsWay = docked.Slot >= 0;
        docked.Slot = slot;
        if (docked.State == DockedState.Leaving) return;
        if (docked.State == DockedState.Flying)
        {
            docked.Tile.SubmitMove(GetSlotPosition(slot), SlotSize, isOnItsWay,
                onTouch: () => slots.ElementAtOrDefault(slot)?.Touch(), onLanded: () => Rest(docked));
            return;
        }
        docked.State = DockedState.Sliding;
        docked.Tile.DockShuffleMove(GetSlotPosition(slot), SlotSize, () => Rest(docked));
    }

    Image Tray(string picture) => new(SeasonArt.Of(picture))
    {
        Anchor = Anchor.TopLeft, Position = level.Scaler.DockCenter - new Vector2(0, 2), Order = DrawOrder.Tray,
    };

    void Rest(SlotCase<TileBehavior> docked)
    {
        docked.State = DockedState.Resting;
        if (model.TakeMatch() is { } match) RemoveMatch(match);
    }
}
