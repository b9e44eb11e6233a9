using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The porcelain of a tile, which its tint colours, and the picture on it. Obstacles lie on it, and what shakes it leaves the tile
/// in its place.</summary>
public sealed class TileFace : Box
{
    static readonly Rect iconArea = new(-80, -89, 160, 160);

    readonly Picture porcelain = Picture.Find("level/tile");

    public TileFace() : base("Face")
    {
        Size = TileBehavior.FullSize;
        Anchor = Anchor.Center;
    }

    public Picture? Icon { get; set; }

    public bool ShowsIcon { get; set; } = true;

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
        if (ShowsIcon && Icon is not null) painter.Picture(Icon, iconArea, Color.White);
    }
}
