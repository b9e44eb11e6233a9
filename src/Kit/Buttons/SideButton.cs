using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A feature at the side of the home screen: its picture on a round key, its name or the time left below, news on a petal.</summary>
public class SideButton : Control
{
    const float Depth = 8;
    readonly Label label;
    readonly Badge badge;

    public SideButton(string icon, string text) : this(new Icon(icon), text) { }

    /// <summary>With a picture that fits itself into its place, such as one of the <see cref="HomeIcons"/>.</summary>
    public SideButton(Box picture, string text) : base(text)
    {
        Size = new(160, 174);
        var face = new Image("kit/button-round#face")
        {
            Y = 83, Size = new(152, 166),
            Children = [new PicturePart(13, 7, 102, 102) { Children = [Picture = picture] }],
        };
        Children =
        [
            new Box { Y = 83, Size = face.Size, Children = [new SoftShadow()] },
            new Image("kit/button-round#depth") { Y = 83, Size = face.Size },
            face,
            new Image("kit/label")
            {
                Y = 151, Size = new(160, 46),
                Children = [label = new(text, Look.Tag) { Anchor = Anchor.Fill, Size = new(-20, 0), Shrinks = true }],
            },
            badge = new() { Position = new(63, 17) },
            Feel = new PressFeel(face, Depth),
        ];
    }

    public PressFeel Feel { get; }

    public Box Picture { get; }

    public string Text { get => label.Text; set => label.Text = value; }

    /// <summary>How many things wait behind it; 0 for none.</summary>
    public int News { get => badge.Count; set => badge.Count = value; }
}
