using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The holder in front of the tray, which collects the pieces that the player takes. <see cref="DockModel{TTile}"/> assigns slots at once;
/// this class moves the pieces there.</summary>
public sealed class Holder(TableView table) : Node
{
    const float FlightSeconds = 0.45f, SlideSeconds = 0.2f, MatchSeconds = 0.3f;

    readonly DockModel<DragableObject> model = new();
    readonly BoxManager slots = new(table.Camera);

    /// <summary>Raised when three matching pieces begin to disappear. Provides where they meet on the canvas, and after how many seconds.</summary>
    public event Action<Vector2, float>? MatchCombined;

    /// <summary>Raised when three matching pieces have disappeared.</summary>
    public event Action? MatchRemoved;

    /// <summary>Raised when there is no room for another piece.</summary>
    public event Action? Filled;

    public IReadOnlyList<SlotCase<DragableObject>> Pieces => model.Tiles;
    public bool IsFilled => model.IsFilled;
    public int SlotCount => slots.Count;
    public bool HasExtraSlot => SlotCount == DockSize.Max;

    /// <summary>Whether the rightmost piece without a match has reached its slot, so that it can be returned to the table.</summary>
    public bool CanReturn => FindUnmatched() is [.., var last] && model.Tiles.Single(docked => docked.Tile == last).State == DockedState.Resting;

    public Vector3 LastSlotPosition => slots.GetPosition(slots.Count - 1);

    /// <summary>Returns the pieces that are not part of a complete triple.</summary>
    public List<DragableObject> FindUnmatched() => model.FindUnmatched();

    /// <summary>Assigns slots to pieces and moves them there.</summary>
    /// <param name="isHint">Whether a booster takes the pieces, not the player.</param>
    public void Submit(IReadOnlyList<DragableObject> pieces, bool isHint = false)
    {
        List<SlotCase<DragableObject>> added = [.. pieces.Select(model.Add)];
        UpdateSlots();
        Run(MoveToHolder(added, isHint));
        if (IsFilled) Filled?.Invoke();
    }

    /// <summary>Removes up to this many pieces, beginning at the right. Complete triples stay.</summary>
    public List<DragableObject> RemoveObjects(int count)
    {
        var taken = model.TakeBack(count);
        UpdateSlots();
        return taken;
    }

    public void AddExtraSlot()
    {
        model.MaxSlot = slots.Count = DockSize.Max;
        foreach (var docked in model.Tiles) MoveToSlot(docked, docked.Slot);
    }

    IEnumerator<Wait> MoveToHolder(List<SlotCase<DragableObject>> added, bool isHint)
    {
        foreach (var docked in added) yield return Wait.For(docked.Tile.ActionBeforeDropToHolder(isHint));
        for (var i = 0; i < model.Tiles.Count; i++)
            if (added.Contains(model.Tiles[i])) MoveToSlot(model.Tiles[i], i);
    }

    /// <summary>Moves the pieces whose slot has changed, except for those that are still on the table.</summary>
    void UpdateSlots()
    {
        for (var i = 0; i < model.Tiles.Count; i++)
            if (model.Tiles[i].Slot is >= 0 and var slot && slot != i) MoveToSlot(model.Tiles[i], i);
    }

    void MoveToSlot(SlotCase<DragableObject> docked, int slot)
    {
        if (slot < 0) return;
        docked.Slot = slot;
        if (docked.State == DockedState.Leaving) return;
        var piece = docked.Tile;
        if (docked.State == DockedState.Flying)
        {
            piece.OnDropToTarget(slots.GetPosition(slot), slots.OriginScale, FlightSeconds)?.Then(() => Run(Land(docked)));
            return;
        }
        docked.State = DockedState.Sliding;
        piece.KillTweens();
        piece.ScaleTo(slots.OriginScale / piece.TempRatio, SlideSeconds);
        piece.MoveTo(slots.GetPosition(slot), SlideSeconds).Then(() => Settle(docked));
    }

    IEnumerator<Wait> Land(SlotCase<DragableObject> docked)
    {
        Sounds.I.Play("tileLand");
        yield return Wait.For(docked.Tile.ActionAfterDropToHolder());
        Settle(docked);
    }

    void Settle(SlotCase<DragableObject> docked)
    {
        docked.State = DockedState.Resting;
        if (model.MarkMatch() is { } match) RemoveMatch(match);
    }

    /// <summary>Moves matching pieces up and together, then removes them.</summary>
    void RemoveMatch(SlotCase<DragableObject>[] match)
    {
        var meetingPoint = match[1].Tile.Position + new Vector3(0, 1.2f, 1);
        foreach (var docked in match)
        {
            docked.Tile.KillTweens();
            docked.Tile.MoveTo(meetingPoint, MatchSeconds).With(Ease.InSine);
            docked.Tile.ScaleTo(0.2f, MatchSeconds).With(Ease.InQuart);
        }
        MatchCombined?.Invoke(table.Camera.ToCanvas(meetingPoint), MatchSeconds);
        Scope.After(MatchSeconds, () =>
        {
            model.Remove(match);
            foreach (var docked in match) docked.Tile.Despawn();
            UpdateSlots();
            MatchRemoved?.Invoke();
        });
    }
}
