using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The picture of the table. Feasts such as Halloween have their own.</summary>
public sealed class PlaneManager : Image
{
    TableTheme theme = TableTheme.Everyday;

    public PlaneManager() : base(TableTheme.Everyday.PictureName)
    {
        (Anchor, Pivot) = (Anchor.Top, new(0.5f, 0));
        ExceedsCanvas = ContinuesAtSides = ContinuesBelow = true;
    }

    /// <summary>Shows the picture of a theme, without an extra slot.</summary>
    public void SetMaterial(TableTheme newTheme)
    {
        theme = newTheme;
        Picture = Picture.Find(theme.PictureName);
        DestroyChildren();
    }

    /// <summary>Draws a holder with an extra slot over the holder in the picture.</summary>
    public void ShowExtraSlot()
    {
        var floor = Add(new Image($"{theme.PictureName}#holder-floor") { Anchor = Anchor.Center, Alpha = 0 });
        floor.FadeTo(1, 0.2f);
        for (var i = 0; i < DockSize.Max; i++)
        {
            var slot = Add(new Image("table/place")
            {
                Anchor = Anchor.TopLeft, Position = BoxManager.GetPicturePosition(i, DockSize.Max),
                Size = new(BoxManager.GetPictureWidth(DockSize.Max) - 4, 157),
            });
            slot.Appear(0.04f * i);
        }
        Add(new Image($"{theme.PictureName}#holder-trim") { Anchor = Anchor.Center });
    }

    /// <summary>In a wide window, continues the table on both sides of the canvas.</summary>
    protected override void Draw(Painter painter)
    {
        const float farEdgeY = 210, shadeLength = 3000;
        base.Draw(painter);
        if (!painter.IsWide) return;
        var transform = painter.Transform;
        Picture planks = FindPart("table"), objects = FindPart("on-table");
        // They are missing while the window grows. The shade then hides the mirrored picture beside the canvas.
        var isReady = painter.TryLoadTexture(planks, Area) & painter.TryLoadTexture(objects, Area);
        // The canvas cuts off the lower corners of the outer planks, so that the copies have to overlap.
        if (isReady) Repeat(planks, plankCount: 4);
        for (var side = -1; side <= 1; side += 2)
        {
            // Turn the gradient, which is vertical.
            painter.Transform = new Matrix3x2(0, 1, side, 0, side * Size.X / 2, farEdgeY) * transform;
            painter.Fill(new(0, 0, Size.Y, shadeLength), isReady ? "#8A4F2A00" : "#E0AE78", "#8A4F2AD8");
        }
        painter.Transform = transform;
        Repeat(FindPart("edge"), plankCount: 6);
        painter.DrawPicture(objects, Area, Tint);

        Picture FindPart(string id) => Picture.Find($"{theme.PictureName}#{id}");

        // Draws copies of a part at intervals of this many planks, in the perspective of the picture.
        void Repeat(Picture part, int plankCount)
        {
            const int copiesPerSide = 5;
            const float plankWidth = 170, vanishingPointY = -5676;
            painter.IsTransient = true;
            for (var i = -copiesPerSide; i <= copiesPerSide; i++)
            {
                var angle = MathF.Atan(i * plankCount * plankWidth / (farEdgeY - vanishingPointY));
                painter.Transform = Matrix3x2.CreateSkew(angle, 0, new(0, vanishingPointY)) * transform;
                painter.DrawPicture(part, Area, Tint);
            }
            (painter.Transform, painter.IsTransient) = (transform, false);
        }
    }
}
