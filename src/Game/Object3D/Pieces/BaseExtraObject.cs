using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Something that hangs on a piece and makes it harder to take.</summary>
public abstract class BaseExtraObject : Solid
{
    static readonly IEnumerable<Wait> nothing = [];

    public abstract ExtraObjectType Kind { get; }

    public DragableObject Owner { get; private set; } = null!;

    /// <summary>The table over which it is seen.</summary>
    protected TableView Table => (TableView)Space!;

    /// <summary>The second piece of a link.</summary>
    public DragableObject? DependentObject { get; protected set; }

    /// <summary>Of several on one piece, the highest is served first on the way to the holder.</summary>
    public virtual int DropToHolder_PriorityLevel => 0;

    /// <summary>Whether it has gone by the time its piece flies to the holder.</summary>
    public virtual bool IsDespawnOnTouch => true;

    /// <param name="callFromOwner">Whether its own piece asks, and not the one that it links to that.</param>
    public virtual bool IsEnableTapSound(bool callFromOwner) => true;

    /// <summary>Hangs it on a piece; false where that cannot be.</summary>
    public virtual bool InitWithOwner(DragableObject owner, DragableObject? dependentObject)
    {
        Owner = owner;
        return true;
    }

    /// <summary>Its piece is put into play.</summary>
    public virtual void InitStep2(Vector3 position, Quaternion turn, Vector3? pileHead, bool isProactive) { }

    public virtual void OnSelected(bool callFromOwner, bool isInstant, bool isProactive) { }

    public virtual void OnDeselected(bool callFromOwner, bool isProactive) { }

    public virtual IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint) => nothing.GetEnumerator();

    public virtual IEnumerator<Wait> ActionAfterDropToHolder(bool callFromOwner) => nothing.GetEnumerator();

    public virtual void Despawn() => Destroy();
}
