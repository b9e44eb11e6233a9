using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Asks for the code shown on another device.</summary>
public sealed class SocialPopUpTypeCode : SocialPopUp
{
    readonly InputField codeField = new("Code") { Y = 480, Size = new(600, 116), MaxLength = 12 };
    /// <summary>Answers to the codes that were typed last, because the player may press the button again at once.</summary>
    readonly CachingManager answers = new();

    public SocialPopUpTypeCode()
    {
        (Name, InitialFocus) = ("TypeCode", codeField);
        Children =
        [
            Panel = new Panel("Type a Code", Look.Sky)
            {
                Y = 800, Size = new(940, 880), OnClose = OnClickClose,
                Children =
                [
                    new Label("Type the code that your other device shows:", Look.Text with { Size = 40 })
                    {
                        Y = 326, Size = new(720, 120), Wraps = true,
                    },
                    codeField,
                    new PushButton("CONTINUE", Look.Honey) { Y = 680, Size = new(440, 152), OnClick = CheckCode },
                ],
            },
        ];
        codeField.Confirmed += CheckCode;
    }

    /// <summary>The account that the code opens; null until a valid code has been typed.</summary>
    public ProvenIdentity? Identity { get; private set; }

    void CheckCode()
    {
        var code = string.Concat(codeField.Text.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        CloudFunctionManager.I.Call(CloudFunction.FindDeviceCode, new() { ["code"] = code }, answer =>
        {
            if (!IsAlive || IsClosing) return;
            if (answer.Value?.GetString("uid") is { Length: > 0 } accountId)
            {
                Identity = new(accountId, "", code);
                OnClickYes();
                return;
            }
            Sounds.I.Play("ui_decline");
            Toast.Show(answer.Succeeded ? "This code is wrong or has expired" : "The server did not answer", 620);
            codeField.BeginEdit();
        }, answers);
    }
}
