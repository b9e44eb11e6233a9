using System.Numerics;

namespace Trillium.Engine;

/// <summary>A node with a place on the canvas. y grows downward, angles turn clockwise, in degrees.</summary>
public class Visual(string name = "") : Node(name)
{
    Matrix3x2 place;
    bool isPlaceKnown;
    bool isUndrawable;

    /// <summary>Where it stands in its parent.</summary>
    public Vector2 Position
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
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
            PlaceChanged();
        }
    } = Vector2.One;

    /// <summary>Both scales at once.</summary>
    public float Zoom { get => Scale.X; set => Scale = new(value); }

    public float Rotation
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            PlaceChanged();
        }
    }

    /// <summary>How much of it and of all below it shows.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Multiplied with its own colours, not with those of its children.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>The light that falls on it and on all below it: what is pressed or out of reach lies in the shade.</summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>Its height in a canvas that sorts its pictures. Unset, it is drawn with what it belongs to.</summary>
    public int? Order { get; set; }

    /// <summary>Whether pointers stop here instead of reaching what lies below.</summary>
    public bool CatchesPointer { get; set; }

    /// <summary>From its own space to the canvas. Setting it keeps whatever stands above and changes place, turn and size to fit;
    /// below something squeezed to nothing it changes nothing.</summary>
    public Matrix3x2 Place
    {
        get
        {
            if (isPlaceKnown) return place;
            place = Local() * (Above<Visual>()?.Place ?? Matrix3x2.Identity);
            isPlaceKnown = true;
            return place;
        }
        set
        {
            if (!Matrix3x2.Invert(Above<Visual>()?.Place ?? Matrix3x2.Identity, out var back)) return;
            var local = value * back;
            Scale = new Vector2(new Vector2(local.M11, local.M12).Length(),
                new Vector2(local.M21, local.M22).Length() * (local.GetDeterminant() < 0 ? -1 : 1)) / Unit;
            Rotation = MathF.Atan2(local.M12, local.M11) * 180 / MathF.PI;
            Position = local.Translation - Origin;
        }
    }

    /// <summary>Its point on the canvas.</summary>
    public Vector2 CanvasPosition
    {
        get => Place.Translation;
        set
        {
            if (Matrix3x2.Invert(Above<Visual>()?.Place ?? Matrix3x2.Identity, out var back))
                Position = Vector2.Transform(value, back) - Origin;
        }
    }

    /// <summary>The rectangle it fills in its own space; pointers hit it there.</summary>
    public virtual Rect Area => default;

    /// <summary>Its rectangle on the canvas, upright even when it is turned.</summary>
    public Rect CanvasArea => Area.Around(Place);

    public Vector2 ToLocal(Vector2 canvasPoint)
    {
        // A picture squeezed to nothing has no inside.
        return Matrix3x2.Invert(Place, out var back) ? Vector2.Transform(canvasPoint, back) : new(float.NaN);
    }

    /// <summary>Where its position is counted from, in its parent.</summary>
    protected virtual Vector2 Origin => default;

    /// <summary>How large one of its own units is in its parent, before its scale.</summary>
    protected virtual float Unit => 1;

    /// <summary>Draws itself, not its children; the painter stands at its place already.</summary>
    protected internal virtual void Draw(Painter painter) { }

    /// <summary>Draws itself at its place. What throws there is not drawn again.</summary>
    internal void Paint(Painter painter)
    {
        if (isUndrawable) return;
        try
        {
            painter.Place = Place;
            Draw(painter);
        }
        catch (Exception error)
        {
            isUndrawable = true;
            Break(error);
        }
    }

    internal sealed override void PlaceChanged()
    {
        // All that lies below a place that is out of date is out of date, too, so the way down may end here.
        if (Forget()) base.PlaceChanged();
    }

    /// <summary>Drops what it worked out about its place; tells whether there was anything.</summary>
    internal virtual bool Forget()
    {
        var knew = isPlaceKnown;
        isPlaceKnown = false;
        return knew;
    }

    Matrix3x2 Local()
    {
        var (at, scale) = (Origin + Position, Scale * Unit);
        if (Rotation == 0) return new(scale.X, 0, 0, scale.Y, at.X, at.Y);
        var (sin, cos) = MathF.SinCos(Rotation * MathF.PI / 180);
        return new(cos * scale.X, sin * scale.X, -sin * scale.Y, cos * scale.Y, at.X, at.Y);
    }
}
