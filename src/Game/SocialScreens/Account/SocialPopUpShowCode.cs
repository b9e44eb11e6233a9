using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a code that opens this account on another device. It can be used once, until the displayed time has elapsed.</summary>
public sealed class SocialPopUpShowCode : SocialPopUp
{
    /// <summary>Seconds between two checks whether the code was used.</summary>
    const float CheckInterval = 3;

    /// <summary>With less time left, a code unknown to the cloud may also have expired there.</summary>
    static readonly TimeSpan minTimeLeft = TimeSpan.FromSeconds(10);

    readonly Label instruction, code, time;
    readonly Image check;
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
                    instruction = new("Open Profile on your other device, then LINK, then “Type a code”:", Look.Text with { Size = 40 })
                    {
                        Y = 326, Size = new(720, 120), Wraps = true,
                    },
                    spinner,
                    code = new("", Look.Text with { Size = 92, Weight = FontWeight.ExtraBold })
                    {
                        Y = 500, Size = new(760, 120), ShrinksToFit = true,
                    },
                    time = new("", Look.SecondaryText with { Size = 36 }) { Y = 610 },
                    check = new("kit/portrait-honey")
                    {
                        Y = 510, Size = new(190, 190), Active = false,
                        Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(130, 130) }],
                    },
                    new PushButton("DONE", Look.Honey) { Y = 760, Size = new(440, 152), OnClick = OnClickClose },
                ],
            },
        ];
    }

    protected override void OnCreate() => Run(Fetch());

    /// <summary>Remaining time of the code; null if there is none or it was used. It also expires while the window is minimized.</summary>
    TimeSpan? TimeLeft => createdAt is { } start ? CloudSettings.Default.DeviceCodeLifetime - Game.Time.GetElapsedTime(start) : null;

    protected override void OnFrame()
    {
        if (TimeLeft is { } left) time.Text = left > TimeSpan.Zero ? $@"Works once, for {left:m\:ss}" : "This code has expired";
    }

    /// <summary>Replaces the code, which has been used.</summary>
    internal void ShowLinked()
    {
        createdAt = null;
        (instruction.Text, code.Text, time.Text) = ("Your other device is linked.", "", "");
        check.Active = true;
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
        yield return Wait.For(WaitUntilUsed(text));
    }

    /// <summary>The cloud forgets a code as soon as another device has signed in with it.</summary>
    IEnumerator<Wait> WaitUntilUsed(string text)
    {
        while (TimeLeft > minTimeLeft)
        {
            yield return Wait.Seconds(CheckInterval);
            var found = new Reply<Fields>(answer => CloudFunctionManager.I.Call(CloudFunction.FindDeviceCode, new() { ["code"] = text }, answer));
            yield return found;
            if (found.Succeeded && found.Value!.GetString("uid").Length == 0 && TimeLeft > minTimeLeft) ShowLinked();
        }
    }
}
