using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows how far its parent list is scrolled, at the list's right edge. Hidden while all items fit into the list.</summary>
public sealed class ScrollBar : Skin
{
    const float Thickness = 20, OffsetX = 18;

    readonly Skin thumb;

    public ScrollBar() : base("kit/scroll-track")
    {
        (Anchor, X, Width) = (new(new(1, 0), Vector2.One), OffsetX, Thickness);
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
