using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shown instead of the podium after a race in which the player has no points and no reward.</summary>
public sealed class RaceMissedPopup : TallPopup
{
    readonly TournamentGameEvent race;
    readonly Runner player;

    public RaceMissedPopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRaceMissed";
        Children =
        [
            new Skin(SeasonArt.FindPicture("race/meadow")) { CatchesPointer = true },
            new Ribbon(race.HuntItem is null ? "The Race Is Over" : "The Hunt Is Over", Look.Sky) { Y = 208 },
            new Box { Position = new(-250, 900), Size = new(86, 86), Children = [new Butterfly()] },
            player = new("race/runner") { Y = 1330, Zoom = 1.5f },
            new Box
            {
                Y = 1500, Size = new(860, 170),
                Children =
                [
                    new SoftShadow(), new Skin("kit/bubble"),
                    new Label(race.HuntItem is { Name: var item } ? $"No {item} made it home this time.\nWin a level online to join the next hunt!"
                        : "This one went by without you.\nWin a level online to join the next one!", Look.Text with { Size = 38 })
                    {
                        Anchor = Anchor.Center, Y = -6,
                    },
                ],
            },
            new PushButton("CONTINUE", Look.Honey) { Y = 1756, Size = new(580, 206), OnClick = Continue },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        player.Play("wait", loops: true);
    }

    public override void OnKeyBack() => Continue();

    void Continue()
    {
        if (IsClosing) return;
        Close();
        race.OnResultSeen();
    }
}
