using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A ribbon with a title that follows its curve; petal pink unless given a colour.</summary>
public class Ribbon : Skin
{
    /// <summary>How far the band's line falls from its middle: by this times the square of the way aside.</summary>
    const float Fall = 8.4e-5f;

    readonly Label title;

    public Ribbon(string title, Family? family = null) : base(family is null || family == Look.Petal ? "kit/ribbon" : $"kit/ribbon-{family.Name}")
    {
        Anchor = Anchor.Top;
        Size = Picture.Size;
        Children =
        [
            new PicturePart(100, 56, 700, 116)
            {
                Children = [this.title = new(title, Look.Title(family ?? Look.Petal)) { Anchor = Anchor.Fill, Shrinks = true }],
            },
        ];
        this.title.Curve = along =>
        {
            var aside = (along - 0.5f) * this.title.Layout.Size.X;
            return -Fall * aside * aside;
        };
    }

    public string Title { get => title.Text; set => title.Text = value; }
}
