using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>One sentence that has to be read.</summary>
public sealed class SocialPopUpNotice : SocialPopUp
{
    public const string Failed = "Error!Please Try Again!";

    public SocialPopUpNotice(string text = Failed)
    {
        Name = "Notice";
        var hasFailed = text == Failed;
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(800, 640),
                Children =
                [
                    new Image("account/flower-wilted") { Anchor = Anchor.Top, Y = 70, Size = new(250, 250), Active = hasFailed },
                    new Label(text, Look.Text with { Size = 48 })
                    {
                        Y = hasFailed ? 290 : 240, Size = new(640, hasFailed ? 120 : 300), Wraps = true, IsPlain = true,
                    },
                    new PushButton("OK", Look.Honey) { Y = 480, Size = new(380, 139), OnClick = OnClickClose },
                ],
            },
        ];
    }
}
