using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>What one can ask the team for. It grows out of its key, and a press beside it shuts it.</summary>
sealed class AskSheet : SocialPopUp
{
    readonly PushButton ask;

    public AskSheet()
    {
        Name = "Ask";
        Children =
        [
            new Veil { OnClick = OnClickClose },
            Panel = new Box
            {
                Position = new(-436, 1572), Pivot = new(80 / 700f, 1), Size = new(700, 640),
                Children =
                [
                    new Skin("kit/bubble"),
                    new Image("kit/bubble-tail") { Anchor = Anchor.BottomLeft, Position = new(80, 6) },
                    new Label("Ask the team for coins", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold }) { Y = 70 },
                    new Image("chat/ring") { Y = 232, Size = new(230, 230), Children = [new Image("chat/coins") { Anchor = Anchor.Center, Size = new(184, 184) }] },
                    new Label($"every {TeamRules.HoursBetweenAsks} hours", Look.Text with { Size = 34, Top = "#4F7A62" }) { Y = 386 },
                    ask = new("", Look.Honey) { Y = 510, Size = new(400, 146), OnClick = Ask },
                ],
            },
        ];
        Refresh();
    }

    /// <summary>One still sees who is being asked.</summary>
    public override void OnEnter(bool isAnimated)
    {
        IsSeenThrough = true;
        base.OnEnter(isAnimated);
    }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var left = TeamChat.I.UntilNextAsk;
        var isReady = left <= TimeSpan.Zero;
        (ask.Text, ask.Icon, ask.Interactable) = (isReady ? "ASK" : $"{(int)left.TotalHours:00}:{left:mm\\:ss}", isReady ? "" : "icons/clock", isReady);
    }

    void Ask()
    {
        TeamChat.I.Ask();
        OnClickClose();
    }
}
