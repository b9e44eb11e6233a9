using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows the scroll position of its parent <see cref="ScrollView"/>, at the right edge of the view. Hidden while all content is
/// visible.</summary>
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
        var scrollView = FindParent<ScrollView>()!;
        var visibleFraction = scrollView.VisibleFraction;
        Alpha = visibleFraction < 1 ? 1 : 0;
        var top = (1 - Math.Clamp(scrollView.ScrollPosition, 0, 1)) * (1 - visibleFraction);
        thumb.Anchor = new(new(0, top), new(1, top + visibleFraction));
    }
}
