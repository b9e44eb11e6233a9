using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Asks for the code shown on another device.</summary>
public sealed class SocialPopUpTypeCode : SocialPopUp
{
    readonly InputField field = new("Code") { Y = 480, Size = new(600, 116), MaxLength = 12 };

    public SocialPopUpTypeCode()
    {
        (Name, FirstField) = ("TypeCode", field);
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
                    field,
                    new PushButton("CONTINUE", Look.Honey) { Y = 680, Size = new(440, 152), OnClick = Check },
                ],
            },
        ];
        field.Confirmed += Check;
    }

    /// <summary>The account that the code opens; null until a valid code has been typed.</summary>
    public ProvenIdentity? Identity { get; private set; }

    void Check()
    {
        var code = string.Concat(field.Text.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        CloudFunctionManager.I.Call(CloudFunction.FindDeviceCode, new() { ["code"] = code }, answer =>
        {
            if (!IsAlive || IsClosing) return;
            if (answer.Value?.GetString("uid") is { Length: > 0 } account)
            {
                Identity = new(account, "", code);
                OnClickYes();
                return;
            }
            Sounds.I.Play("ui_decline");
            Toast.Show(answer.Succeeded ? "This code is wrong or has expired" : "The cloud did not answer", 620);
            field.BeginEdit();
        });
    }
}
