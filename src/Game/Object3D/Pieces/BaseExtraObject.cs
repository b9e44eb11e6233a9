using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>An obstacle on a piece: a cover or a link.</summary>
public abstract class BaseExtraObject : Solid
{
    static readonly IEnumerable<Wait> nothing = [];

    public DragableObject Owner { get; private set; } = null!;

    protected TableView Table => (TableView)Space!;

    /// <summary>The second piece of a link; null for other obstacles.</summary>
    public virtual DragableObject? DependentObject => null;

    /// <summary>Order of several obstacles on one piece: the highest value acts first on the way to the holder.</summary>
    public virtual int DropToHolder_PriorityLevel => 0;

    /// <summary>Whether it is removed before its piece flies to the holder.</summary>
    public virtual bool IsDespawnOnTouch => true;

    /// <summary>Whether a tap on its piece plays the usual sound.</summary>
    public virtual bool IsEnableTapSound => true;

    /// <summary>Attaches it to a piece.</summary>
    public virtual void InitWithOwner(DragableObject owner) => Owner = owner;

    /// <summary>Called when its piece is placed on the table.</summary>
    public virtual void InitStep2(Vector3 position, Quaternion rotation, Vector3? pileHead, bool isProactive) { }

    /// <param name="callFromOwner">True if called by its own piece, false if called by the piece linked to it.</param>
    public virtual void OnSelected(bool callFromOwner, bool isProactive) { }

    public virtual void OnDeselected(bool callFromOwner, bool isProactive) { }

    /// <summary>Runs before the piece flies to the holder, which waits until the steps have ended.</summary>
    public virtual IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint) => nothing.GetEnumerator();

    /// <summary>Runs when the piece has reached the holder.</summary>
    public virtual IEnumerator<Wait> ActionAfterDropToHolder() => nothing.GetEnumerator();

    public virtual void Despawn() => Destroy();
}
