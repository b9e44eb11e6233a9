using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Stands at the right side of a list and shows how much of it is seen, and where. It hides while all fits.</summary>
public sealed class ScrollBar : Skin
{
    const float Thickness = 20, Aside = 18;

    readonly ScrollView list;
    readonly Skin thumb;

    public ScrollBar(ScrollView list) : base("kit/scroll-track")
    {
        this.list = list;
        Children = [thumb = new("kit/scroll-thumb")];
    }

    protected override void OnFrame()
    {
        (Anchor, Position, Size) = (list.Anchor, list.Position + new Vector2(list.Width / 2 + Aside, 0), new(Thickness, list.Height));
        var seen = list.SeenShare;
        Alpha = seen < 1 ? 1 : 0;
        var top = (1 - Math.Clamp(list.ScrollPosition, 0, 1)) * (1 - seen);
        thumb.Anchor = new(new(0, top), new(1, top + seen));
    }
}
