using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>An obstacle on a piece of the 3D table: a cover that hides it, or a link to another piece.</summary>
public abstract class BaseExtraObject : Solid
{
    static readonly IEnumerable<Wait> noSteps = [];

    /// <summary>The piece that has the obstacle. Of two linked pieces, the first one.</summary>
    public DragableObject Owner { get; private set; } = null!;

    protected TableView Table => (TableView)Space!;

    /// <summary>The second piece of a link; null for other obstacles.</summary>
    public virtual DragableObject? DependentObject => null;

    /// <summary>Order of several obstacles on one piece: the one with the highest value acts first.</summary>
    public virtual int DropToHolder_PriorityLevel => 0;

    /// <summary>Whether the obstacle is removed before its piece flies to the holder.</summary>
    public virtual bool IsDespawnOnTouch => true;

    /// <summary>Whether a tap on a piece with this obstacle plays the usual sound.</summary>
    public virtual bool IsEnableTapSound => true;

    /// <summary>Attaches the obstacle to a piece.</summary>
    public virtual void InitWithOwner(DragableObject owner) => Owner = owner;

    /// <summary>Called when a piece with this obstacle is placed on the table.</summary>
    public virtual void InitStep2(Vector3 position, Quaternion rotation, Vector3? heapUpDirection, bool callFromOwner) { }

    /// <param name="callFromOwner">True if the obstacle's own piece calls, false if the piece linked to it does.</param>
    /// <param name="isCallerTouched">Whether the player touches the calling piece itself.</param>
    public virtual void OnSelected(bool callFromOwner, bool isCallerTouched) { }

    public virtual void OnDeselected(bool callFromOwner, bool isCallerTouched) { }

    /// <summary>Runs before the piece flies to the holder. <paramref name="isHint"/> is true if a booster takes the piece, not the player.</summary>
    public virtual IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint) => noSteps.GetEnumerator();

    /// <summary>Runs when the piece has reached the holder.</summary>
    public virtual IEnumerator<Wait> ActionAfterDropToHolder() => noSteps.GetEnumerator();

    public virtual void Despawn() => Destroy();
}
