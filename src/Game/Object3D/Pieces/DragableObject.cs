using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A piece of the table: it lies in the heap, is lifted, flies to the holder and vanishes with two others of its kind. Others may hang on
/// it, see <see cref="BaseExtraObject"/>. All that it has begun ends with it.</summary>
public sealed partial class DragableObject : Solid, IMatched
{
    public static readonly Vector3 FullSize = new(1.05f, 0.34f, 1.25f);
    static readonly SolidColors body = new("#FFFEF5", "#F2E0B5", "#82B891");

    /// <summary>How strongly pieces turn their pictures up while they fall into a heap, and for how long.</summary>
    const float Uprightness = 5, RightingSeconds = 4;

    readonly List<BaseExtraObject> extraObjects = [], dependentExtraObjects = [];
    bool isFixed;

    public DragableObject(Picture picture) : base(picture.Name) => (Picture, Colors, Size, Active) = (picture, body, FullSize, false);

    public Picture Picture { get; }

    /// <summary>What looks alike matches.</summary>
    int IMatched.Kind => Face;

    /// <summary>Scale of the pieces in this layout; 1 in a heap.</summary>
    public float TempRatio { get; private set; } = 1;

    /// <summary>It is leaving for good.</summary>
    public bool IsPrepareToDespawn { get; private set; }

    /// <summary>What hangs on it by itself, and not what another piece brings along.</summary>
    public IReadOnlyList<BaseExtraObject> ExtraObjects => extraObjects;

    /// <summary>The link that ties it to another piece and carries both.</summary>
    public LinkedObject? Link => Parent as LinkedObject;

    /// <summary>What moves when it is moved.</summary>
    public Solid Whole => Link ?? (Solid)this;

    /// <summary>Whether it clicks when it is tapped; some things on it have sounds of their own.</summary>
    public bool EnableTapSound => extraObjects.Concat(dependentExtraObjects).All(extra => extra.IsEnableTapSound);

    /// <summary>Something on it has placed it already: <see cref="InitStep2"/> leaves it there once.</summary>
    public void FixedThisPositionOnInitStep2() => isFixed = true;

    /// <summary>Puts it into play.</summary>
    /// <param name="pileHead">The way up of the pile that throws it out; without one it is laid down where it belongs.</param>
    public void InitStep2(Vector3 position, Quaternion turn, Vector3? pileHead, float ratio)
    {
        TempRatio = ratio;
        Size = FullSize * ratio;
        Active = true;
        foreach (var extra in extraObjects.ToArray()) extra.InitStep2(position, turn, pileHead, isProactive: true);
        foreach (var extra in dependentExtraObjects.ToArray()) extra.InitStep2(position, turn, pileHead, isProactive: false);
        if (isFixed)
        {
            isFixed = false;
            return;
        }
        (Place, Turn) = (position, turn);
        if (pileHead is { } up) Throw(this, up);
        else HasWeight = true;
    }

    /// <summary>Lets a piece or a pair come out of a pile: it grows while it falls, and turns its picture up.</summary>
    /// <param name="up">The way up of the pile.</param>
    public static void Throw(Solid thing, Vector3 up)
    {
        thing.HasWeight = true;
        // Faster ones would be driven into the table.
        thing.Velocity = -6 * up + new Vector3(0, 0, -3.5f);
        thing.Scale = 0.3f;
        thing.ScaleTo(1, 0.3f);
        Right(thing);
    }

    /// <summary>Has it turn its picture up for a while. It must not do so for good, for what is turned never rests.</summary>
    static void Right(Solid thing)
    {
        thing.Righting = Uprightness;
        thing.Scope.After(RightingSeconds, () => thing.Righting = 0);
    }

    /// <summary>The player has put a finger on it.</summary>
    /// <param name="isProactive">Whether it was meant itself, and not the piece that is linked to it.</param>
    public void OnSelected(bool isProactive)
    {
        foreach (var extra in extraObjects) extra.OnSelected(true, isProactive);
        foreach (var extra in dependentExtraObjects) extra.OnSelected(false, isProactive);
        // A pair is turned by its link.
        if (Link is null) this.TurnTo(Turns.Level(Turn), 0.2f);
    }

    public void OnDeselected(bool isProactive)
    {
        foreach (var extra in extraObjects) extra.OnDeselected(true, isProactive);
        foreach (var extra in dependentExtraObjects) extra.OnDeselected(false, isProactive);
    }

    /// <summary>Goes for good, with all that hangs on it. What it was linked to is in play again.</summary>
    public void Despawn(float afterDuration = 0)
    {
        IsPrepareToDespawn = true;
        HasWeight = false;
        OnUseForThunder();
        foreach (var extra in extraObjects.ToArray()) extra.Despawn();
        extraObjects.Clear();
        Destroy(afterDuration);
    }

    /// <summary>Hangs something on it.</summary>
    public void InitStepExtraObject(BaseExtraObject extra)
    {
        extra.InitWithOwner(this);
        extraObjects.Add(extra);
        extra.DependentObject?.dependentExtraObjects.Add(extra);
    }

    /// <summary>It no longer hangs on this piece.</summary>
    internal void Forget(BaseExtraObject extra)
    {
        extraObjects.Remove(extra);
        dependentExtraObjects.Remove(extra);
    }
}
