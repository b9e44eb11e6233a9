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
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(800, 640),
                Children =
                [
                    new Label(text, Look.Text with { Size = 48 }) { Y = 240, Size = new(640, 300), Wraps = true, IsPlain = true },
                    new PushButton("OK", Look.Honey) { Y = 480, Size = new(380, 139), OnClick = OnClickClose },
                ],
            },
        ];
    }
}
