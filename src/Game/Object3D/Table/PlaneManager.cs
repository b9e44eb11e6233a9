using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The picture of the table. Feasts such as Halloween have their own.</summary>
public sealed class PlaneManager : Image
{
    TableTheme theme = TableTheme.Everyday;

    public PlaneManager() : base(TableTheme.Everyday.PictureName) => (Anchor, Pivot) = (Anchor.Top, new(0.5f, 0));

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
        const float left = 49, right = 1029, y = 1508;
        const float slotWidth = (right - left) / DockSize.Max;
        var floor = Add(new Image($"{theme.PictureName}#holder-floor") { Anchor = Anchor.Center, Alpha = 0 });
        floor.FadeTo(1, 0.2f);
        for (var i = 0; i < DockSize.Max; i++)
        {
            var slot = Add(new Image("table/place")
            {
                Anchor = Anchor.TopLeft, Position = new(left + (i + 0.5f) * slotWidth, y), Size = new(slotWidth - 4, 157),
            });
            slot.Appear(0.04f * i);
        }
        Add(new Image($"{theme.PictureName}#holder-trim") { Anchor = Anchor.Center });
    }
}
