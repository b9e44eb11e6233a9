using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows the scroll position of its parent <see cref="ScrollView"/>, at the right edge of the view. Its thumb can be dragged. Hidden while
/// all content is visible.</summary>
public sealed class ScrollBar : Control
{
    const float Thickness = 20, OffsetX = 18;

    readonly Skin thumb;

    public ScrollBar()
    {
        (Anchor, X, Width, KeepsTouch) = (new(new(1, 0), Vector2.One), OffsetX, Thickness, true);
        Children = [new Skin("kit/scroll-track") { Anchor = Anchor.Fill }, thumb = new("kit/scroll-thumb")];
    }

    ScrollView List => FindParent<ScrollView>()!;

    /// <summary>A press beside the thumb moves its middle there.</summary>
    protected override void OnPress(Touch touch)
    {
        if (!thumb.Area.Contains(thumb.ToLocal(touch.Position))) ScrollBy(thumb.ToLocal(touch.Position).Y - thumb.Area.Center.Y);
    }

    protected override void OnDrag(Touch touch) => ScrollBy(touch.Delta.Y);

    protected override void OnStart() => OnFrame();

    protected override void OnFrame()
    {
        var visibleFraction = List.VisibleFraction;
        CatchesPointer = visibleFraction < 1;
        Alpha = CatchesPointer ? 1 : 0;
        var top = (1 - Math.Clamp(List.ScrollPosition, 0, 1)) * (1 - visibleFraction);
        thumb.Anchor = new(new(0, top), new(1, top + visibleFraction));
    }

    /// <param name="distance">How far the thumb moves down.</param>
    void ScrollBy(float distance)
    {
        if (!List.IsLocked && List.VisibleFraction < 1)
            List.ScrollPosition = Math.Clamp(List.ScrollPosition - distance / (Area.Height * (1 - List.VisibleFraction)), 0, 1);
    }
}
