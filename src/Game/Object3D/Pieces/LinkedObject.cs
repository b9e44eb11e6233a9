using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Ties two pieces side by side: it carries both, so that they fall, turn and are taken as one.</summary>
public sealed class LinkedObject(DragableObject dependent) : BaseExtraObject
{
    const float Distance = 1.05f;
    static readonly Vector3 buckle = new(0.7f, 0.12f, 0.5f);

    static readonly Template<Particles> glints = new("Unlinked", static () => new Particles(
        new Emitter("effects/glint") { Burst = 1, Life = 0.3f, Size = 220, GrowFrom = 0.3f, Rotation = 0, Spin = 90, Tints = ["#FFF6C8"] },
        new Emitter("effects/sparkle")
        {
            Burst = 12, Life = (0.3f, 0.6f), Speed = (140, 460), Drag = 3, Size = (20, 46), GrowTo = 0, Tints = ["#FFE08A", "#FFFFFF"],
        }));

    readonly Solid main = new("buckle") { Colors = new("#FFE08A", "#F2B441", "#C97F22"), Size = buckle };
    bool wasUnlocked;

    public override DragableObject DependentObject => dependent;
    public override int DropToHolder_PriorityLevel => 2;

    public DragableObject Other(DragableObject piece) => piece == Owner ? dependent : Owner;

    public override void InitWithOwner(DragableObject owner)
    {
        base.InitWithOwner(owner);
        Active = false;
        owner.Parent!.Add(this);
        foreach (var piece in new[] { owner, dependent })
        {
            Add(piece).Active = true;
            piece.FixedThisPositionOnInitStep2();
        }
        Add(main);
    }

    /// <summary>Each piece is put into play by itself; the pair comes with the first, and lies between both.</summary>
    public override void InitStep2(Vector3 position, Quaternion turn, Vector3? pileHead, bool isProactive)
    {
        if (!isProactive)
        {
            if (pileHead is null) Place = (Place + position) / 2;
            return;
        }
        var ratio = Owner.TempRatio;
        (Place, Turn, Size) = (position, Turns.ToPlayer,
            new Vector3(Distance + DragableObject.FullSize.X, DragableObject.FullSize.Y, DragableObject.FullSize.Z) * ratio);
        Active = true;
        (main.Size, main.Place, main.Face) = (buckle * ratio, new(0, Size.Y / 2, 0), Table.Buckle);
        SyncPositionAndRotation();
        if (pileHead is { } up) DragableObject.Throw(this, up);
        else HasWeight = true;
    }

    public override void OnSelected(bool callFromOwner, bool isProactive)
    {
        SyncPositionAndRotation();
        if (!isProactive) return;
        (callFromOwner ? dependent : Owner).OnSelected(isProactive: false);
        this.TurnTo(Turns.ToPlayer, 0.5f);
    }

    public override void OnDeselected(bool callFromOwner, bool isProactive)
    {
        SyncPositionAndRotation();
        if (isProactive) (callFromOwner ? dependent : Owner).OnDeselected(isProactive: false);
    }

    /// <summary>On the way to the holder the pair parts. Where a booster fetches only one, the other falls back onto the heap.</summary>
    public override IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint)
    {
        if (wasUnlocked) yield break;
        var other = callFromOwner ? dependent : Owner;
        yield return Wait.For(UnlockLinkedObject());
        if (isHint) other.OnContinueTrigger();
    }

    /// <summary>Lets go of both pieces, wherever it is.</summary>
    public void Release()
    {
        wasUnlocked = true;
        foreach (var piece in new[] { Owner, dependent })
        {
            piece.Forget(this);
            if (piece.Parent == this) Space!.Take(piece);
        }
    }

    /// <summary>A pair never goes together with its link.</summary>
    public override void Despawn()
    {
        if (!wasUnlocked) Release();
        base.Despawn();
    }

    /// <summary>Puts both pieces at their places beside each other.</summary>
    void SyncPositionAndRotation()
    {
        foreach (var (piece, side) in new[] { (Owner, 1), (dependent, -1) })
            (piece.Place, piece.Turn) = (new(side * Distance / 2 * Owner.TempRatio, 0, 0), Quaternion.Identity);
    }

    IEnumerator<Wait> UnlockLinkedObject()
    {
        const float rise = 0.2f, part = 0.3f, end = 0.1f;
        wasUnlocked = true;
        HasWeight = false;
        foreach (var solid in new Solid[] { this, Owner, dependent }) solid.KillTweens();
        SyncPositionAndRotation();
        this.TurnTo(Turns.ToPlayer, rise);
        if (Place.Y < 1.9f) this.MoveTo(Place + new Vector3(0, 2, 0), rise);
        Sounds.I.Play("Link_Gameplay");
        yield return Wait.Seconds(rise);

        Scope.Change(1, 2, part, stretch => main.Size = buckle * Owner.TempRatio * new Vector3(stretch, 1, 1)).With(Ease.InQuad);
        foreach (var (piece, side) in new[] { (Owner, 1), (dependent, -1) })
        {
            piece.TurnTo(Turns.By(0, -15 * side, 0), part).With(Ease.InQuad);
            piece.MoveTo(new(0.8f * side, 0, 0.1f), part).With(Ease.InQuad);
        }
        yield return Wait.Seconds(part);

        Table.Throw(glints, Place);
        Release();
        main.Active = false;
        yield return Wait.Seconds(end);
    }
}
