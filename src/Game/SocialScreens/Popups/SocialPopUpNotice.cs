using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a message with an OK button.</summary>
public sealed class SocialPopUpNotice : SocialPopUp
{
    public const string ErrorText = "Error!Please Try Again!", OfflineText = "The server cannot be reached. Please try again later.";

    /// <param name="picture">Picture above the text; null for none. <see cref="ErrorText"/> has its own picture.</param>
    public SocialPopUpNotice(string text = ErrorText, Box? picture = null)
    {
        Name = "Notice";
        var isErrorText = text == ErrorText;
        var pictureHeight = picture is null ? 0 : 320;
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(800, 640 + pictureHeight),
                Children =
                [
                    new Image("account/flower-wilted") { Anchor = Anchor.Top, Y = 70, Size = new(250, 250), Active = isErrorText },
                    new Box { Y = 240, Size = new(700, 400), Children = picture is null ? [] : [picture] },
                    new Label(text, Look.Text with { Size = 48 })
                    {
                        Y = (isErrorText ? 290 : 240) + pictureHeight, Size = new(640, isErrorText ? 120 : 300), Wraps = true, IsPlainText = true,
                    },
                    new PushButton("OK", Look.Honey) { Y = 480 + pictureHeight, Size = new(380, 139), OnClick = OnClickClose },
                ],
            },
        ];
    }
}
