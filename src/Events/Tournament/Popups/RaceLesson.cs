using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Explains the race when the player sees the standings for the first time. A tap shows all steps at once.</summary>
sealed class RaceLesson : PopUp
{
    const float StepInterval = 0.6f;

    readonly Box[] steps;
    readonly PushButton button;

    public RaceLesson(TournamentGameEvent race)
    {
        var winStreak = race.Config!.WinStreak;
        Name = "StarRaceLesson";
        Children =
        [
            new Control("show all") { Anchor = Anchor.Fill, OnClick = ShowAll },
            Panel = new Panel($"How to {(race.HuntItem is null ? "Race" : "Hunt")}", Look.Berry)
            {
                Y = 950, Size = new(920, 1440),
                Children =
                [
                    .. steps =
                    [
                        CreateStep(360, race.HuntItem is { Name: var item } ? $"Each {item} you find counts if you win the level online"
                            : "Levels won online bring medals", new Image(race.PointsPicture) { Size = new(170, 170) }),
                        CreateStep(690, "Wins in a row bring more and more!", new Box
                        {
                            Size = new(700, 200),
                            Children = [new StreakPlants(winStreak, winStreak.Length - 1) { Anchor = Anchor.Center }],
                        }),
                        CreateStep(1010, "The top places win rewards", new Row
                        {
                            Gap = 30,
                            Children = [.. Enumerable.Range(1, 3).Select(place => new Image(Presents.GetPicture(place)) { Size = new(150, 150) })],
                        }),
                    ],
                    button = new("LET'S GO", Look.Honey) { Y = 1262, Size = new(500, 176), OnClick = Close },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("Game Bonus_2_Points");
        var delay = 0.3f;
        foreach (var step in steps.Append(button))
        {
            step.Appear(delay).OnBegin(() => Sounds.I.Play("Sparkle Pop"));
            delay += StepInterval;
        }
    }

    public override void OnKeyBack()
    {
        if (button.Zoom == 1) Close();
        else ShowAll();
    }

    void ShowAll()
    {
        foreach (var step in steps.Append(button)) step.CompleteTweens();
    }

    static Box CreateStep(float y, string text, Box picture) => new Row
    {
        Y = y, IsVertical = true, Gap = 14,
        Children = [picture, new Label(text, Look.Text with { Size = 40 }) { Width = 760, Wraps = true, AutoSize = true }],
    };
}
