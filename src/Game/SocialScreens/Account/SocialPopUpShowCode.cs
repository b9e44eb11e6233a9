using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a code that opens this account on another device. It can be used once, until the displayed time has elapsed.</summary>
public sealed class SocialPopUpShowCode : SocialPopUp
{
    readonly Label code, time;
    readonly Spinner spinner = new() { Y = 500, Size = new(120, 120) };
    long? createdAt;

    public SocialPopUpShowCode()
    {
        Name = "ShowCode";
        Children =
        [
            Panel = new Panel("Your Code", Look.Sky)
            {
                Y = 900, Size = new(940, 960), OnClose = OnClickClose,
                Children =
                [
                    new Label("Open Profile on your other device, then LINK, then “Type a code”:", Look.Text with { Size = 40 })
                    {
                        Y = 326, Size = new(720, 120), Wraps = true,
                    },
                    spinner,
                    code = new("", Look.Text with { Size = 92, Weight = FontWeight.ExtraBold })
                    {
                        Y = 500, Size = new(760, 120), ShrinksToFit = true
                    },
                    time = new("", Look.SecondaryText with { Size = 36 }) { Y = 610 },
                    new PushButton("DONE", Look.Honey) { Y = 760, Size = new(440, 152), OnClick = OnClickClose },
                ],
            },
        ];
    }

    protected override void OnCreate() => Run(Fetch());

    protected override void OnFrame()
    {
        if (createdAt is not { } start) return;
        // The code also expires while the window is minimized.
        var left = CloudSettings.Default.DeviceCodeLifetime - Game.Time.GetElapsedTime(start);
        time.Text = left > TimeSpan.Zero ? $@"Good once, for {left:m\:ss}" : "This code has had its time";
    }

    /// <summary>Saves the garden first, because the other device will load it.</summary>
    IEnumerator<Wait> Fetch()
    {
        var isSaved = false;
        yield return Wait.For(CloudSave.I.Share(success => isSaved = success));
        var reply = isSaved ? new Reply<Fields>(answer => CloudFunctionManager.I.Call(CloudFunction.CreateDeviceCode, [], answer)) : null;
        if (reply is not null) yield return reply;
        spinner.Active = false;
        if (reply?.Value?.GetString("code") is not { Length: > 0 } text)
        {
            time.Text = "That did not work. Please try again later.";
            yield break;
        }
        code.Text = $"{text[..(text.Length / 2)]} {text[(text.Length / 2)..]}";
        createdAt = Game.Time.GetTimestamp();
    }
}
