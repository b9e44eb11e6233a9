using System.Numerics;

namespace Trillium.Engine;

/// <summary>A node with a position on the canvas. Y points down. Angles are in degrees, clockwise.</summary>
public class Visual(string name = "") : Node(name)
{
    Matrix3x2 canvasTransform;
    bool isTransformCached;
    bool hasDrawFailed;

    /// <summary>The position in its parent, relative to <see cref="Origin"/>.</summary>
    public Vector2 Position
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateTransform();
        }
    }

    public float X { get => Position.X; set => Position = new(value, Position.Y); }
    public float Y { get => Position.Y; set => Position = new(Position.X, value); }

    public Vector2 Scale
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateTransform();
        }
    } = Vector2.One;

    /// <summary>Sets the horizontal and the vertical scale to the same value. Returns the horizontal one.</summary>
    public float Zoom { get => Scale.X; set => Scale = new(value); }

    /// <summary>In degrees, clockwise.</summary>
    public float Rotation
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateTransform();
        }
    }

    /// <summary>Opacity of this visual and its children.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Multiplied with its own colours, but not with those of its children.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Multiplied with its colours and those of its children.</summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>The drawing order in a sorted canvas. If null, it is drawn with its parent.</summary>
    public int? Order { get; set; }

    /// <summary>Whether it and its children are also visible beside the canvas, if the window has another shape.</summary>
    public bool ExceedsCanvas { get; init; }

    /// <summary>Whether it keeps fingers and the mouse from what lies below it. If it is not a control, its nearest parent control receives
    /// them.</summary>
    public bool CatchesPointer { get; set; }

    /// <summary>The transformation from its own coordinates to those of the whole canvas (<see cref="Canvas.DesignSize"/>). Setting it changes
    /// position, rotation and scale.</summary>
    public Matrix3x2 CanvasTransform
    {
        get
        {
            if (isTransformCached) return canvasTransform;
            canvasTransform = GetLocalTransform() * (FindParent<Visual>()?.CanvasTransform ?? Matrix3x2.Identity);
            isTransformCached = true;
            return canvasTransform;
        }
        set
        {
            if (!Matrix3x2.Invert(FindParent<Visual>()?.CanvasTransform ?? Matrix3x2.Identity, out var inverse)) return;
            var local = value * inverse;
            Scale = new Vector2(new Vector2(local.M11, local.M12).Length(),
                new Vector2(local.M21, local.M22).Length() * (local.GetDeterminant() < 0 ? -1 : 1)) / UnitSize;
            Rotation = MathF.Atan2(local.M12, local.M11) * 180 / MathF.PI;
            Position = local.Translation - Origin;
        }
    }

    public Vector2 CanvasPosition
    {
        get => CanvasTransform.Translation;
        set
        {
            if (Matrix3x2.Invert(FindParent<Visual>()?.CanvasTransform ?? Matrix3x2.Identity, out var inverse))
                Position = Vector2.Transform(value, inverse) - Origin;
        }
    }

    /// <summary>The rectangle it covers, in its own coordinates. Only there can it catch pointers.</summary>
    public virtual Rect Area => default;

    /// <summary>Its axis-aligned bounding box on the canvas.</summary>
    public Rect CanvasArea => Area.TransformBounds(CanvasTransform);

    public Vector2 ToLocal(Vector2 canvasPoint)
    {
        // With a scale of 0, it contains no points: return one that is in no area.
        return Matrix3x2.Invert(CanvasTransform, out var inverse) ? Vector2.Transform(canvasPoint, inverse) : new(float.NaN);
    }

    /// <summary>The point of the parent from which the position is measured.</summary>
    protected virtual Vector2 Origin => default;

    /// <summary>The length of one of its own units, in units of its parent, before <see cref="Scale"/> is applied.</summary>
    protected virtual float UnitSize => 1;

    /// <summary>Draws itself without its children. The painter's transformation is already set.</summary>
    protected internal virtual void Draw(Painter painter) { }

    /// <summary>Draws itself, unless drawing it has thrown an exception before.</summary>
    internal void DrawSafely(Painter painter)
    {
        if (hasDrawFailed) return;
        try
        {
            painter.Transform = CanvasTransform;
            Draw(painter);
        }
        catch (Exception error)
        {
            hasDrawFailed = true;
            Fail(error);
        }
    }

    internal sealed override void InvalidateTransform()
    {
        // If this visual has cached nothing, its children have cached nothing that depends on it.
        if (ClearCache()) base.InvalidateTransform();
    }

    /// <summary>Discards cached positions. Returns whether there were any.</summary>
    internal virtual bool ClearCache()
    {
        var wasCached = isTransformCached;
        isTransformCached = false;
        return wasCached;
    }

    Matrix3x2 GetLocalTransform()
    {
        var (translation, scale) = (Origin + Position, Scale * UnitSize);
        if (Rotation == 0) return new(scale.X, 0, 0, scale.Y, translation.X, translation.Y);
        var (sin, cos) = MathF.SinCos(Rotation * MathF.PI / 180);
        return new(cos * scale.X, sin * scale.X, -sin * scale.Y, cos * scale.Y, translation.X, translation.Y);
    }
}
