using System.Numerics;

namespace Trillium.Engine;

/// <summary>A visual with a size. It hangs on its parent box: on the middle of the upper edge unless told otherwise,
/// so that X counts from the middle line and Y from the top.</summary>
public class Box(string name = "") : Visual(name)
{
    Rect area;
    Vector2 origin;
    bool isLaidOut;

    public Anchor Anchor
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    } = Anchor.Top;

    /// <summary>The point of its own, in shares of its size, that stands at its position and about which it turns and scales.</summary>
    public Vector2 Pivot
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    } = new(0.5f, 0.5f);

    /// <summary>Its size; where the anchor spans, what it is larger by than that span.</summary>
    public Vector2 Size
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    }

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>Hides what its children show outside of it.</summary>
    public bool Clips { get; set; }

    public override Rect Area
    {
        get
        {
            LayOut();
            return area;
        }
    }

    protected override Vector2 Origin
    {
        get
        {
            LayOut();
            return origin;
        }
    }

    /// <summary>Its own size, before it stretches with its parent.</summary>
    protected virtual Vector2 Extent => Size;

    /// <summary>What it hangs on: its parent's area, in the parent's space.</summary>
    protected virtual Rect Ground => (Above<Visual>() as Box)?.Area ?? default;

    internal override bool Forget()
    {
        var knew = base.Forget() || isLaidOut;
        isLaidOut = false;
        return knew;
    }

    void LayOut()
    {
        if (isLaidOut) return;
        isLaidOut = true;
        var outer = Ground;
        var span = (Anchor.Max - Anchor.Min) * outer.Size;
        var size = (Extent + span) / Unit;
        area = new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        origin = outer.Position + Anchor.Min * outer.Size + span * Pivot;
    }
}
