using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Popup that explains how to collect pictures.</summary>
public sealed class StateCollectionInfo : PopUp
{
    public const string Id = "CollectionInfo";

    const float FirstLineDelay = 0.35f, LineInterval = 0.125f;

    readonly Row lines;

    public StateCollectionInfo() => Children =
    [
        Panel = new Panel("Collection", Look.Berry)
        {
            Y = 900, Size = new(940, 1240), OnClose = Close,
            Children =
            [
                lines = new()
                {
                    Y = 620, IsVertical = true, Gap = 44,
                    Children =
                    [
                        CreateLine(new Icon("kit/chest-open"), "Now and then a chest\nholds a piece of a picture"),
                        CreateLine(new PictureFrame(new(ThemeManager.I.Items[1])) { Anchor = Anchor.Center, Zoom = 0.23f },
                            "Nine pieces complete it\nand bring a reward"),
                        CreateLine(new Icon("kit/home"), "Choose it\nand play there"),
                    ],
                },
                new PushButton("GOT IT", Look.Honey) { Y = 1080, Size = new(400, 147), OnClick = Close },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
        var delay = FirstLineDelay;
        foreach (var line in lines.Children.OfType<Row>())
        {
            line.Appear(delay);
            delay += LineInterval;
        }
    }

    static Row CreateLine(Box picture, string text) => new()
    {
        Gap = 24,
        Children =
        [
            new Box { Size = new(200, 190), Children = [picture] },
            new Label(text, Look.Text with { LineHeight = 1.3f }) { Size = new(490, 120) },
        ],
    };
}
