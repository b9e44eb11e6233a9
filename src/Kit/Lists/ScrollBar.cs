using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows the position in its parent list, at the right edge. Hidden while everything fits.</summary>
public sealed class ScrollBar : Skin
{
    const float Thickness = 20, Offset = 18;

    readonly Skin thumb;

    public ScrollBar() : base("kit/scroll-track")
    {
        (Anchor, X, Width) = (new(new(1, 0), Vector2.One), Offset, Thickness);
        Children = [thumb = new("kit/scroll-thumb")];
    }

    protected override void OnFrame()
    {
        var list = FindParent<ScrollView>()!;
        var visibleFraction = list.VisibleFraction;
        Alpha = visibleFraction < 1 ? 1 : 0;
        var top = (1 - Math.Clamp(list.ScrollPosition, 0, 1)) * (1 - visibleFraction);
        thumb.Anchor = new(new(0, top), new(1, top + visibleFraction));
    }
}
