using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a code that opens this account on another device. It is good once, and while it is shown with its time.</summary>
public sealed class SocialPopUpShowCode : SocialPopUp
{
    readonly Label code, time;
    readonly Spinner spinner = new() { Y = 500, Size = new(120, 120) };
    long? begin;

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
                    code = new("", Look.Text with { Size = 92, Weight = FontWeight.ExtraBold }) { Y = 500, Size = new(760, 120), Shrinks = true },
                    time = new("", Look.QuietText with { Size = 36 }) { Y = 610 },
                    new PushButton("DONE", Look.Honey) { Y = 760, Size = new(440, 152), OnClick = OnClickClose },
                ],
            },
        ];
    }

    protected override void OnCreate() => Run(Fetch());

    protected override void OnFrame()
    {
        if (begin is not { } start) return;
        // The time runs on while the window is minimised, too.
        var left = CloudSettings.Default.DeviceCodeLifetime - Game.Time.GetElapsedTime(start);
        time.Text = left > TimeSpan.Zero ? $@"Good once, for {left:m\:ss}" : "This code has had its time";
    }

    /// <summary>The garden is saved first, for the other device will look for it.</summary>
    IEnumerator<Wait> Fetch()
    {
        var isSaved = false;
        yield return Wait.For(CloudSave.I.Share(success => isSaved = success));
        var made = isSaved ? new Reply<Fields>(answer => CloudFunctionManager.I.Call(CloudFunction.CreateDeviceCode, [], answer)) : null;
        if (made is not null) yield return made;
        spinner.Active = false;
        if (made?.Value?.GetString("code") is not { Length: > 0 } text)
        {
            time.Text = "That did not work. Please try again later.";
            yield break;
        }
        code.Text = $"{text[..(text.Length / 2)]} {text[(text.Length / 2)..]}";
        begin = Game.Time.GetTimestamp();
    }
}
