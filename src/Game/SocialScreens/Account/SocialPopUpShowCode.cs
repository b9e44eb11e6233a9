using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Shows a code with which another device can open this account once.</summary>
public sealed class SocialPopUpShowCode : SocialPopUp
{
    /// <summary>Seconds between two checks whether the code was used.</summary>
    const float CheckInterval = 3;

    /// <summary>When this much time is left, the popup stops checking whether the code was used: the cloud's answer is the same for used and expired
    /// codes.</summary>
    static readonly TimeSpan minTimeLeft = TimeSpan.FromSeconds(10);

    readonly Label instruction, codeLabel, timeLabel;
    readonly Image checkMark;
    readonly Spinner spinner = new() { Y = 590, Size = new(120, 120) };
    long? createdAt;

    public SocialPopUpShowCode()
    {
        Name = "ShowCode";
        Children =
        [
            Panel = new Panel("Your Code", Look.Sky)
            {
                Y = 900, Size = new(940, 1070), OnClose = OnClickClose,
                Children =
                [
                    instruction = new("Open Profile on your other device, then LINK or MORE, then \"Type a code\". "
                        + "There you choose which garden both keep.", Look.Text with { Size = 40 })
                    {
                        Y = 360, Size = new(760, 220), Wraps = true,
                    },
                    spinner,
                    codeLabel = new("", Look.Text with { Size = 92, Weight = FontWeight.ExtraBold })
                    {
                        Y = 590, Size = new(760, 120), ShrinksToFit = true,
                    },
                    timeLabel = new("", Look.SecondaryText with { Size = 36 }) { Y = 700 },
                    checkMark = new("kit/portrait-honey")
                    {
                        Y = 600, Size = new(190, 190), Active = false,
                        Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(130, 130) }],
                    },
                    new PushButton("DONE", Look.Honey) { Y = 860, Size = new(440, 152), OnClick = OnClickClose },
                ],
            },
        ];
    }

    protected override void OnCreate()
    {
        Run(ShowNewCode());
        Game.Scope.Run(SyncAfterClosing(), "Cloud save");
    }

    /// <summary>Remaining time of the code; null before the code is shown and after it was used.</summary>
    TimeSpan? TimeLeft => createdAt is { } start ? CloudSettings.Default.DeviceCodeLifetime - Game.Time.GetElapsedTime(start) : null;

    protected override void OnFrame()
    {
        if (TimeLeft is { } timeLeft)
            timeLabel.Text = timeLeft > TimeSpan.Zero ? $@"Works once. Time left: {timeLeft:m\:ss}" : "This code has expired";
    }

    /// <summary>Hides the code and shows that another device has used it.</summary>
    internal void ShowLinked()
    {
        createdAt = null;
        (instruction.Text, codeLabel.Text, timeLabel.Text) = ("Your other device is linked", "", "");
        checkMark.Active = true;
    }

    /// <summary>Requests and shows a code. First saves the player's progress to the cloud, because the other device will load it.</summary>
    IEnumerator<Wait> ShowNewCode()
    {
        var isSaved = false;
        yield return Wait.For(CloudSave.I.Share(success => isSaved = success));
        var request = isSaved ? RequestCode() : null;
        if (request is not null) yield return request;
        if (request is { Error: ErrorMessage.InvalidRequest })
        {
            // The player has closed the popup and opened it again within a second.
            yield return Wait.RealSeconds(1);
            yield return request = RequestCode();
        }
        spinner.Active = false;
        if (request?.Value?.GetString("code") is not { Length: > 0 } code)
        {
            timeLabel.Text = "That did not work. Please try again later.";
            yield break;
        }
        codeLabel.Text = $"{code[..(code.Length / 2)]} {code[(code.Length / 2)..]}";
        createdAt = Game.Time.GetTimestamp();
        yield return Wait.For(WaitUntilUsed(code));
    }

    static Request<Fields> RequestCode() => new(onAnswer => CloudFunctionManager.I.Call(CloudFunction.CreateDeviceCode, [], onAnswer));

    /// <summary>Loads the garden that the player may have chosen for this account on the other device. Playing on with the old one would undo the
    /// choice.</summary>
    IEnumerator<Wait> SyncAfterClosing()
    {
        yield return Closed;
        yield return Wait.For(CloudSave.I.Sync());
    }

    /// <summary>Checks regularly whether the code has been used. The cloud deletes used codes.</summary>
    IEnumerator<Wait> WaitUntilUsed(string code)
    {
        while (TimeLeft > minTimeLeft)
        {
            yield return Wait.Seconds(CheckInterval);
            var request = new Request<Fields>(onAnswer =>
                CloudFunctionManager.I.Call(CloudFunction.FindDeviceCode, new() { ["code"] = code }, onAnswer));
            yield return request;
            if (request.Succeeded && request.Value!.GetString("uid").Length == 0 && TimeLeft > minTimeLeft) ShowLinked();
        }
    }
}
