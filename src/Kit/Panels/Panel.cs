using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A paper panel with a title ribbon. Leave 230 units free above its content, and 80 units at each side.</summary>
public class Panel : Box
{
    readonly Skin paper;

    public Panel(string title, ColorFamily? family = null) : base(title)
    {
        Size = new(900, 1040);
        Ribbon = new(title, family) { Anchor = Anchor.Fill, Size = default };
        Children =
        [
            new Box { Anchor = Anchor.Fill, Size = new(-80, -110), Y = 55, Children = [new SoftShadow()] },
            paper = new("kit/panel#panel") { Children = [new Skin("kit/panel#shade"), new PicturePart(0, 0, 900, 232) { Children = [Ribbon] }] },
        ];
    }

    public Ribbon Ribbon { get; }

    /// <summary>A large picture above the ribbon. The ribbon covers the lower edge of the picture.</summary>
    public Box Hero
    {
        init
        {
            (value.Anchor, value.Pivot, value.Y) = (Anchor.Top, new(0.5f, 1), 76);
            Insert(1, value);
        }
    }

    /// <summary>A picture at the top of the paper, behind the ribbon.</summary>
    public Box Header { init => paper.Insert(0, value); }

    /// <summary>Adds a close button in the upper right corner, which calls this.</summary>
    public Action OnClose
    {
        init
        {
            Ribbon.ReserveRightEnd();
            paper.Add(new PicturePart(780, 10, 112, 122) { Children = [new CloseButton { Anchor = Anchor.Fill, Size = default, OnClick = value }] });
        }
    }
}
