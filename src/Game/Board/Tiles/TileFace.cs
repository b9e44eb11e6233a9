using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The body of a tile and its picture. Animations shake the face without moving the tile.</summary>
public sealed class TileFace : Box
{
    static readonly Vector2 iconCorner = new(-80, -89), iconCornerAboveGuest = new(-64, -103);
    const float IconWidth = 160, IconWidthAboveGuest = 128;

    readonly Picture body = Picture.Find("level/tile");

    public TileFace() : base("Face")
    {
        Size = TileBehavior.FullSize;
        Anchor = Anchor.Center;
    }

    public Picture? Icon { get; set; }

    public bool ShowsIcon { get; set; } = true;

    /// <summary>From 0 for the picture's full size to 1 for the size that leaves space for a guest below it.</summary>
    public float GuestSpace { get; set; }

    /// <summary>Cancels all animations and tints.</summary>
    public void Reset()
    {
        this.KillTweens();
        Position = default;
        Rotation = 0;
        Scale = Vector2.One;
        Tint = Light = Color.White;
    }

    protected override void Draw(Painter painter)
    {
        painter.DrawPicture(body, Area, Tint);
        if (!ShowsIcon || Icon is null) return;
        var width = float.Lerp(IconWidth, IconWidthAboveGuest, GuestSpace);
        painter.DrawPicture(Icon, new(Vector2.Lerp(iconCorner, iconCornerAboveGuest, GuestSpace), new(width)), Color.White);
    }
}
