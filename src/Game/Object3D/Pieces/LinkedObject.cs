using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A link between two pieces. Both are its children, so that they fall and turn together.</summary>
public sealed class LinkedObject(DragableObject dependent) : BaseExtraObject
{
    const float PieceDistance = 1.05f;
    static readonly Vector3 buckleSize = new(0.7f, 0.12f, 0.5f);

    static readonly Template<Particles> glints = new("Unlinked", static () => new Particles(
        new Emitter("effects/glint") { Burst = 1, Lifetime = 0.3f, Size = 220, StartScale = 0.3f, Rotation = 0, Spin = 90, Tints = ["#FFF6C8"] },
        new Emitter("effects/sparkle")
        {
            Burst = 12, Lifetime = (0.3f, 0.6f), Speed = (140, 460), Drag = 3, Size = (20, 46), EndScale = 0, Tints = ["#FFE08A", "#FFFFFF"],
        }));

    readonly Solid buckle = new("buckle") { Colors = new("#FFE08A", "#F2B441", "#C97F22"), Size = buckleSize };
    /// <summary>True as soon as the pieces begin to separate.</summary>
    bool wasUnlocked;

    public override DragableObject DependentObject => dependent;
    public override int DropToHolder_PriorityLevel => 2;

    /// <summary>Whether its two pieces glow.</summary>
    public override bool HasGlow { get => Owner.HasGlow; set => Owner.HasGlow = dependent.HasGlow = value; }

    public DragableObject GetOther(DragableObject piece) => piece == Owner ? dependent : Owner;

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
        Add(buckle);
    }

    /// <summary>Called for each of the two pieces. The call for the owner places the pair. In a layout, the other call centres the pair between both
    /// places.</summary>
    public override void InitStep2(Vector3 position, Quaternion rotation, Vector3? heapUpDirection, bool callFromOwner)
    {
        if (!callFromOwner)
        {
            if (heapUpDirection is null) Position = (Position + position) / 2;
            return;
        }
        var ratio = Owner.TempRatio;
        (Position, Rotation, Size) = (position, Rotations.PictureUpright,
            new Vector3(PieceDistance + DragableObject.FullSize.X, DragableObject.FullSize.Y, DragableObject.FullSize.Z) * ratio);
        Active = true;
        (buckle.Size, buckle.Position, buckle.FaceIndex) = (buckleSize * ratio, new(0, Size.Y / 2, 0), Table.BuckleFaceIndex);
        SyncPositionAndRotation();
        if (heapUpDirection is { } up) DragableObject.Drop(this, up);
        else HasPhysics = true;
    }

    public override void OnSelected(bool callFromOwner, bool isCallerTouched)
    {
        SyncPositionAndRotation();
        if (!isCallerTouched) return;
        (callFromOwner ? dependent : Owner).OnSelected(isTouched: false);
        this.TurnTo(Rotations.PictureUpright, 0.5f);
    }

    public override void OnDeselected(bool callFromOwner, bool isCallerTouched)
    {
        SyncPositionAndRotation();
        if (isCallerTouched) (callFromOwner ? dependent : Owner).OnDeselected(isTouched: false);
    }

    /// <summary>Separates the pair. If a booster takes one of the pieces, the other falls back onto the table.</summary>
    public override IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint)
    {
        if (wasUnlocked) yield break;
        var other = callFromOwner ? dependent : Owner;
        yield return Wait.For(UnlockLinkedObject());
        if (isHint) other.OnContinueTrigger();
    }

    /// <summary>Separates both pieces from the link, so that they can move independently.</summary>
    public void Release()
    {
        wasUnlocked = true;
        HasGlow = false;
        foreach (var piece in new[] { Owner, dependent })
        {
            piece.Detach(this);
            if (piece.Parent == this) Space!.Detach(piece);
        }
    }

    /// <summary>Removes the link. Releases its pieces first, so that they are not removed as well.</summary>
    public override void Despawn()
    {
        if (!wasUnlocked) Release();
        base.Despawn();
    }

    /// <summary>Places both pieces side by side.</summary>
    void SyncPositionAndRotation()
    {
        foreach (var (piece, side) in new[] { (Owner, 1), (dependent, -1) })
            (piece.Position, piece.Rotation) = (new(side * PieceDistance / 2 * Owner.TempRatio, 0, 0), Quaternion.Identity);
    }

    IEnumerator<Wait> UnlockLinkedObject()
    {
        const float riseTime = 0.2f, separationTime = 0.3f, endDelay = 0.1f;
        wasUnlocked = true;
        HasPhysics = false;
        foreach (var solid in new Solid[] { this, Owner, dependent }) solid.KillTweens();
        SyncPositionAndRotation();
        this.TurnTo(Rotations.PictureUpright, riseTime);
        if (Position.Y < 1.9f) this.MoveTo(Position + new Vector3(0, 2, 0), riseTime);
        Sounds.I.Play("Link_Gameplay");
        yield return Wait.Seconds(riseTime);

        Scope.Change(1, 2, separationTime, stretch => buckle.Size = buckleSize * Owner.TempRatio * new Vector3(stretch, 1, 1)).With(Ease.InQuad);
        foreach (var (piece, side) in new[] { (Owner, 1), (dependent, -1) })
        {
            piece.TurnTo(Rotations.FromDegrees(0, -15 * side, 0), separationTime).With(Ease.InQuad);
            piece.MoveTo(new(0.8f * side, 0, 0.1f), separationTime).With(Ease.InQuad);
        }
        yield return Wait.Seconds(separationTime);

        Table.ShowEffect(glints, Position);
        Release();
        buckle.Active = false;
        yield return Wait.Seconds(endDelay);
    }
}
