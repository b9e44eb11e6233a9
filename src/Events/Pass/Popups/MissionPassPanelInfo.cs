using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Explains the mission pass in four lines, which appear one after the other. A tap shows all at once.</summary>
public sealed class MissionPassPanelInfo : PopUp
{
    const float FirstDelay = 0.35f, LineInterval = 0.3f;

    readonly Box[] lines;

    public MissionPassPanelInfo(PassPlan plan)
    {
        Name = "MissionPassInfo";
        (string Picture, string Text)[] explanations =
        [
            ("pass/steps", $"Win a level to move {MissionPassGameEvent.StepsPerWin} steps along the road"),
            ("icons/gift-green", "Every checkpoint has a reward for you"),
            ("icons/mission-pass", "The {0} adds another one beside it"),
            ("icons/coins-chest", "At the end, X3 extra steps fill its {1} with X2 coins. Claim them before you go on!"),
        ];
        lines = [.. explanations.Select((explanation, i) => CreateLine(explanation.Picture, plan.Format(explanation.Text), 370 + 210 * i))];
        Children =
        [
            new Control("show all") { Anchor = Anchor.Fill, OnClick = ShowAll },
            Panel = new Panel("Along the Road", Look.Sky) { Y = 940, Size = new(920, 1250), OnClose = Close, Children = lines },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        foreach (var (i, line) in lines.Index()) line.Appear(FirstDelay + LineInterval * i);
    }

    void ShowAll()
    {
        foreach (var line in lines) line.CompleteTweens();
    }

    static Box CreateLine(string picture, string text, float y) => new()
    {
        Y = y, Size = new(740, 190),
        Children =
        [
            new Box { Anchor = Anchor.Left, X = 95, Size = new(170, 170), Children = [new Icon(picture)] },
            new Label(text, Look.Text with { Size = 40 })
            {
                Anchor = Anchor.Right, X = -265, Size = new(520, 180), Wraps = true, Align = TextAlign.Left,
            },
        ],
    };
}
