using System.Numerics;

namespace Trillium.Engine;

/// <summary>A visual with a size, positioned relative to its parent box.</summary>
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
            InvalidateTransform();
        }
    } = Anchor.Top;

    /// <summary>The point of the box that lies at its position, as a fraction of its size. Rotation and scale are relative to it.</summary>
    public Vector2 Pivot
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateTransform();
        }
    } = new(0.5f, 0.5f);

    /// <summary>Its size. If the anchor is an area, this is added to the area's size.</summary>
    public Vector2 Size
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateTransform();
        }
    }

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>Whether its children are clipped to its area.</summary>
    public bool ClipsChildren { get; set; }

    public override Rect Area
    {
        get
        {
            UpdateLayout();
            return area;
        }
    }

    protected override Vector2 Origin
    {
        get
        {
            UpdateLayout();
            return origin;
        }
    }

    /// <summary>Its size without the part that the anchor adds.</summary>
    protected virtual Vector2 UnstretchedSize => Size;

    /// <summary>The area to which the anchor refers, in the parent's coordinates: by default the parent's area.</summary>
    protected virtual Rect ParentArea => (FindParent<Visual>() as Box)?.Area ?? default;

    internal override bool ClearCache()
    {
        var wasCached = base.ClearCache() || isLaidOut;
        isLaidOut = false;
        return wasCached;
    }

    void UpdateLayout()
    {
        if (isLaidOut) return;
        isLaidOut = true;
        var parentArea = ParentArea;
        var anchorSize = (Anchor.Max - Anchor.Min) * parentArea.Size;
        var size = (UnstretchedSize + anchorSize) / UnitSize;
        area = new(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        origin = parentArea.Position + Anchor.Min * parentArea.Size + anchorSize * Pivot;
    }
}
