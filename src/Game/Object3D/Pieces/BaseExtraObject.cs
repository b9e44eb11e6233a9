using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Something that hangs on a piece and makes it harder to take.</summary>
public abstract class BaseExtraObject : Solid
{
    static readonly IEnumerable<Wait> nothing = [];

    public DragableObject Owner { get; private set; } = null!;

    /// <summary>The table over which it is seen.</summary>
    protected TableView Table => (TableView)Space!;

    /// <summary>The second piece of a link.</summary>
    public virtual DragableObject? DependentObject => null;

    /// <summary>Of several on one piece, the highest is served first on the way to the holder.</summary>
    public virtual int DropToHolder_PriorityLevel => 0;

    /// <summary>Whether it has gone by the time its piece flies to the holder.</summary>
    public virtual bool IsDespawnOnTouch => true;

    /// <summary>Whether a tap on its piece clicks.</summary>
    public virtual bool IsEnableTapSound => true;

    /// <summary>It comes to hang on a piece.</summary>
    public virtual void InitWithOwner(DragableObject owner) => Owner = owner;

    /// <summary>Its piece is put into play.</summary>
    public virtual void InitStep2(Vector3 position, Quaternion turn, Vector3? pileHead, bool isProactive) { }

    /// <param name="callFromOwner">Whether its own piece asks, and not the one that it links to that.</param>
    public virtual void OnSelected(bool callFromOwner, bool isProactive) { }

    public virtual void OnDeselected(bool callFromOwner, bool isProactive) { }

    public virtual IEnumerator<Wait> ActionBeforeDropToHolder(bool callFromOwner, bool isHint) => nothing.GetEnumerator();

    public virtual IEnumerator<Wait> ActionAfterDropToHolder() => nothing.GetEnumerator();

    public virtual void Despawn() => Destroy();
}
