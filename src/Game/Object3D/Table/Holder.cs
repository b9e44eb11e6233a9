using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The holder before the tray. Pieces have their places there at once; here they are sent after them.</summary>
public sealed class Holder(TableView table) : Node
{
    const float FlightSeconds = 0.45f, SlideSeconds = 0.2f, MatchSeconds = 0.3f;

    readonly DockModel<DragableObject> model = new();
    readonly BoxManager boxes = new(table.Camera);

    /// <summary>Three pieces begin to leave; they meet at this point of the canvas, after this many seconds.</summary>
    public event Action<Vector2, float>? MatchCombined;

    /// <summary>Three pieces have left.</summary>
    public event Action? MatchRemoved;

    /// <summary>A piece has come to lie in its place.</summary>
    public event Action? Rested;

    /// <summary>Pieces have come that leave no room for another.</summary>
    public event Action? Filled;

    public IReadOnlyList<SlotCase<DragableObject>> Pieces => model.Tiles;
    public bool IsFilled => model.IsFilled;
    public bool HasExtraPlace => boxes.Count == DockSize.Most;

    /// <summary>Whether the last piece that belongs to no triple has come, and so could leave again.</summary>
    public bool CanReturn => Loose() is [.., var last] && model.Tiles.Single(docked => docked.Tile == last).State == DockedState.Resting;

    /// <summary>The last of its places.</summary>
    public Vector3 End => boxes.GetPosition(boxes.Count - 1);

    /// <summary>The pieces that belong to no triple.</summary>
    public List<DragableObject> Loose() => model.Loose();

    /// <summary>Gives pieces their places and brings them there.</summary>
    /// <param name="isHint">Whether a booster fetches them, and not the player.</param>
    public void Submit(IReadOnlyList<DragableObject> pieces, bool isHint = false)
    {
        List<SlotCase<DragableObject>> added = [.. pieces.Select(model.Add)];
        Arrange();
        Run(Bring(added, isHint));
        if (IsFilled) Filled?.Invoke();
    }

    /// <summary>Takes up to this many pieces out again, the rightmost first; those of a complete triple stay.</summary>
    public List<DragableObject> RemoveObjects(int count)
    {
        var taken = model.TakeBack(count);
        Arrange();
        return taken;
    }

    public void AddExtraPlace()
    {
        model.MaxSlot = boxes.Count = DockSize.Most;
        foreach (var docked in model.Tiles) Send(docked, docked.Slot);
    }

    IEnumerator<Wait> Bring(List<SlotCase<DragableObject>> added, bool isHint)
    {
        foreach (var docked in added) yield return Wait.For(docked.Tile.ActionBeforeDropToHolder(isHint));
        for (var i = 0; i < model.Tiles.Count; i++)
            if (added.Contains(model.Tiles[i])) Send(model.Tiles[i], i);
    }

    /// <summary>Sends every piece on whose place has changed. Those that have not set out yet are told when they do.</summary>
    void Arrange()
    {
        for (var i = 0; i < model.Tiles.Count; i++)
            if (model.Tiles[i].Slot is >= 0 and var slot && slot != i) Send(model.Tiles[i], i);
    }

    void Send(SlotCase<DragableObject> docked, int slot)
    {
        if (slot < 0) return;
        docked.Slot = slot;
        if (docked.State == DockedState.Leaving) return;
        var piece = docked.Tile;
        if (docked.State == DockedState.Flying)
        {
            piece.OnDropToTarget(boxes.GetPosition(slot), boxes.OriginScale, FlightSeconds)?.Then(() => Run(Land(docked)));
            return;
        }
        docked.State = DockedState.Sliding;
        piece.KillTweens();
        piece.ScaleTo(boxes.OriginScale / piece.TempRatio, SlideSeconds);
        piece.MoveTo(boxes.GetPosition(slot), SlideSeconds).Then(() => Rest(docked));
    }

    IEnumerator<Wait> Land(SlotCase<DragableObject> docked)
    {
        Sounds.I.Play("tileLand");
        yield return Wait.For(docked.Tile.ActionAfterDropToHolder());
        Rest(docked);
    }

    void Rest(SlotCase<DragableObject> docked)
    {
        docked.State = DockedState.Resting;
        Rested?.Invoke();
        if (model.TakeMatch() is { } match) RemoveMatch(match);
    }

    /// <summary>They rise from the holder, close up and vanish into each other.</summary>
    void RemoveMatch(SlotCase<DragableObject>[] match)
    {
        var meeting = match[1].Tile.Place + new Vector3(0, 1.2f, 1);
        foreach (var docked in match)
        {
            docked.Tile.KillTweens();
            docked.Tile.MoveTo(meeting, MatchSeconds).With(Ease.InSine);
            docked.Tile.ScaleTo(0.2f, MatchSeconds).With(Ease.InQuart);
        }
        MatchCombined?.Invoke(table.Camera.ToCanvas(meeting), MatchSeconds);
        Scope.After(MatchSeconds, () =>
        {
            model.Remove(match);
            foreach (var docked in match) docked.Tile.Despawn();
            Arrange();
            MatchRemoved?.Invoke();
        });
    }
}
