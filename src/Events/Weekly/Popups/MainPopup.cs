using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows the progress in the weekly challenge: a twig with all checkpoints, and the week's animal on it.</summary>
public sealed class MainPopup : PopUp
{
    readonly WeeklyChallengeGameEvent week;
    readonly ListView<int> list;

    public MainPopup(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Name = "WeeklyChallenge";
        var (config, position) = (week.Config!, week.Position);
        var checkPointCount = config.Checkpoints.Length;
        Children =
        [
            Panel = new Panel(week.Title)
            {
                Y = 940, Size = new(900, 1560), OnClose = Close,
                Children =
                [
                    list = new(() => new CheckPointRow(config, position, week.Animal))
                    {
                        Y = 735, Size = new(816, 890), SpaceBefore = position.IsComplete ? 310 : 150, SpaceAfter = 140,
                        Items = [.. Enumerable.Range(0, checkPointCount).Reverse()],
                    },
                    new Image("weekly/fade") { Y = 330, Size = new(764, 84) },
                    new Image("weekly/fade") { Y = 1138, Size = new(764, 90), Rotation = 180 },
                    new TimeLeftSign(() => week.Position.IsComplete ? "Completed" : week.TimeLeft is { } left ? TimeLeftText.Format(left) : "")
                    {
                        Y = 262,
                    },
                    new CheckPointOverview(position, checkPointCount) { X = -12, Y = 1222 },
                    new PushButton("PLAY", Look.Honey) { Y = 1372, OnClick = Play },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("StartMainPopup");
        // The list begins with the last checkpoint. If all are complete, show that one.
        var currentRow = list.Items.Count - 1 - week.Position.Index;
        list.Center(Math.Max(0, currentRow));
        (list.FindRow(currentRow) as CheckPointRow)?.Walk();
        week.CloseWithSeason(this);
    }

    void Play()
    {
        Close();
        IGameEventManager.I.Play();
    }
}
