using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The porcelain of a tile, which its tint colours, and the picture on it. Obstacles lie on it, and what shakes it leaves the tile
/// in its place.</summary>
public sealed class TileFace : Box
{
    static readonly Vector2 iconCorner = new(-80, -89), cornerAboveGuest = new(-64, -103);
    const float IconWidth = 160, WidthAboveGuest = 128;

    readonly Picture porcelain = Picture.Find("level/tile");

    public TileFace() : base("Face")
    {
        Size = TileBehavior.FullSize;
        Anchor = Anchor.Center;
    }

    public Picture? Icon { get; set; }

    public bool ShowsIcon { get; set; } = true;

    /// <summary>How far the picture makes room for a guest below it, from 0 to 1.</summary>
    public float GuestRoom { get; set; }

    /// <summary>Ends whatever moves or dims it, for it is taken now.</summary>
    public void Rest()
    {
        this.KillTweens();
        Position = default;
        Rotation = 0;
        Scale = Vector2.One;
        Tint = Light = Color.White;
    }

    protected override void Draw(Painter painter)
    {
        painter.Picture(porcelain, Area, Tint);
        if (!ShowsIcon || Icon is null) return;
        var width = float.Lerp(IconWidth, WidthAboveGuest, GuestRoom);
        painter.Picture(Icon, new(Vector2.Lerp(iconCorner, cornerAboveGuest, GuestRoom), new(width)), Color.White);
    }
}
