using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A piece on the 3D table, which disappears in the holder with two others of its kind.</summary>
public sealed partial class DragableObject : Solid, IMatchable
{
    /// <summary>Size in a heap. Layouts can scale pieces down or up.</summary>
    public static readonly Vector3 FullSize = new(1.05f, 0.34f, 1.25f);
    static readonly SolidColors bodyColors = new("#FFFEF5", "#F2E0B5", "#82B891");

    /// <summary>Strength of the torque that turns pictures up while pieces fall, and its duration in seconds.</summary>
    const float RightingStrength = 5, RightingSeconds = 4;

    readonly List<BaseExtraObject> extraObjects = [], dependentExtraObjects = [];
    bool isPlacedByObstacle;

    public DragableObject(Picture picture) : base(picture.Name) => (Picture, Colors, Size, Active) = (picture, bodyColors, FullSize, false);

    public Picture Picture { get; }

    /// <summary>Pieces with the same picture match.</summary>
    int IMatchable.Kind => FaceIndex;

    /// <summary>Scale of the pieces in this layout; 1 in a heap.</summary>
    public float TempRatio { get; private set; } = 1;

    /// <summary>Whether the piece is being removed.</summary>
    public bool IsPrepareToDespawn { get; private set; }

    /// <summary>Obstacles that belong to this piece. A link belongs to one of its two pieces.</summary>
    public IReadOnlyList<BaseExtraObject> ExtraObjects => extraObjects;

    /// <summary>The link that moves this piece together with another one; null for none.</summary>
    public LinkedObject? Link => Parent as LinkedObject;

    /// <summary>The solid to move or scale: the link, which contains both pieces, else the piece itself.</summary>
    public Solid MovableSolid => Link ?? (Solid)this;

    /// <summary>Whether a tap plays the usual sound. It does not if a paper cover hides the piece.</summary>
    public bool EnableTapSound => extraObjects.Concat(dependentExtraObjects).All(extra => extra.IsEnableTapSound);

    /// <summary>Lets the link place this piece during the next <see cref="InitStep2"/>.</summary>
    public void FixedThisPositionOnInitStep2() => isPlacedByObstacle = true;

    /// <summary>Places the piece on the table.</summary>
    /// <param name="heapUpDirection">Up direction for a piece that falls into a heap; null for a piece in a layout.</param>
    public void InitStep2(Vector3 position, Quaternion rotation, Vector3? heapUpDirection, float scale)
    {
        TempRatio = scale;
        Size = FullSize * scale;
        Active = true;
        foreach (var extra in extraObjects.ToArray()) extra.InitStep2(position, rotation, heapUpDirection, callFromOwner: true);
        foreach (var extra in dependentExtraObjects.ToArray()) extra.InitStep2(position, rotation, heapUpDirection, callFromOwner: false);
        if (isPlacedByObstacle)
        {
            isPlacedByObstacle = false;
            return;
        }
        (Position, Rotation) = (position, rotation);
        if (heapUpDirection is { } up) Drop(this, up);
        else HasPhysics = true;
    }

    /// <summary>Drops a piece or a pair into the heap.</summary>
    public static void Drop(Solid solid, Vector3 up)
    {
        solid.HasPhysics = true;
        // At a higher speed, the physics simulation would push the piece into the table.
        solid.Velocity = -6 * up + new Vector3(0, 0, -3.5f);
        solid.Scale = 0.3f;
        solid.ScaleTo(1, 0.3f);
        TurnPictureUp(solid);
    }

    /// <summary>Applies a torque that turns the picture of a piece or pair up. The torque ends after some seconds, so that the solid can come to
    /// rest.</summary>
    static void TurnPictureUp(Solid solid)
    {
        solid.UprightTorque = RightingStrength;
        solid.Scope.After(RightingSeconds, () => solid.UprightTorque = 0);
    }

    /// <summary>Called when the player lifts the piece or the one linked to it.</summary>
    /// <param name="isTouched">True for the touched piece, false for the one linked to it.</param>
    public void OnSelected(bool isTouched)
    {
        foreach (var extra in extraObjects) extra.OnSelected(true, isTouched);
        foreach (var extra in dependentExtraObjects) extra.OnSelected(false, isTouched);
        // If the piece is linked, the link turns both pieces together.
        if (Link is null) this.TurnTo(Rotations.ToHorizontal(Rotation), 0.2f);
    }

    /// <summary>Called when the player releases the piece or the one linked to it.</summary>
    public void OnDeselected(bool isTouched)
    {
        foreach (var extra in extraObjects) extra.OnDeselected(true, isTouched);
        foreach (var extra in dependentExtraObjects) extra.OnDeselected(false, isTouched);
    }

    /// <summary>Removes the piece with its obstacles.</summary>
    public void Despawn(float delay = 0)
    {
        IsPrepareToDespawn = true;
        HasPhysics = false;
        OnUseForThunder();
        foreach (var extra in extraObjects.ToArray()) extra.Despawn();
        extraObjects.Clear();
        Destroy(delay);
    }

    /// <summary>Adds an obstacle to the piece.</summary>
    public void InitStepExtraObject(BaseExtraObject extra)
    {
        extra.InitWithOwner(this);
        extraObjects.Add(extra);
        extra.DependentObject?.dependentExtraObjects.Add(extra);
    }

    internal void Detach(BaseExtraObject extra)
    {
        extraObjects.Remove(extra);
        dependentExtraObjects.Remove(extra);
    }
}
