using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Invites the player to join a race. After joining, shows portraits of the opponents.</summary>
public sealed class RaceJoinPopup : PopUp
{
    const float DropTime = 0.35f, DropInterval = 0.08f, DropHeight = 420;
    const float ArrivalInterval = 0.07f, DotInterval = 0.5f;
    const int MaxShownOpponents = 30;

    readonly TournamentGameEvent race;
    readonly Image flags;
    readonly Runner[] animals;
    readonly Box footer;

    public RaceJoinPopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRaceJoin";
        var task = race.HuntItem is { Name: var item } ? $"Find every {item} in the tiles\nand beat" : "Win levels, collect medals\nand outrun";
        var opponents = race.Config!.ParticipantCount == 2 ? "another player" : $"{race.Config.ParticipantCount - 1} others";
        Children =
        [
            Panel = new Panel(race.Title, Look.Berry)
            {
                Y = 955, Size = new(964, 1540), OnClose = Close,
                Header = new Image(SeasonArt.FindPicture("race/stage"))
                {
                    Y = 602,
                    Children =
                    [
                        new Image("race/arch#frame") { Y = 400, Size = new(788, 586) },
                        flags = new("race/arch#flags") { Y = 400 - 293 + 156, Size = new(788, 586), Pivot = new(0.5f, 170 / 640f) },
                        .. animals =
                        [
                            CreateRunner(-152, 641, 0.92f, "frog"), CreateRunner(160, 641, 0.92f, "duckling"),
                            CreateRunner(-290, 771, 1.1f, "fox"), CreateRunner(296, 771, 1.1f, "hedgehog"), CreateRunner(2, 779, 1.24f, "rabbit"),
                        ],
                    ],
                },
                Children =
                [
                    new TimeLeftSign(() => race.TimeText) { Y = 1028 },
                    footer = new()
                    {
                        Y = 1270, Size = new(840, 420),
                        Children =
                        [
                            new Label($"{task} {opponents}!", Look.Text with { Size = 48 }) { Y = 104 },
                            new PushButton("JOIN", Look.Honey) { Y = 296, Size = new(540, 198), OnClick = Join },
                        ],
                    },
                ],
            },
        ];
    }

    /// <summary>Drops the animals into the picture one after the other, from left to right.</summary>
    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("TournamentOpen");
        race.CloseWithSeason(this);
        var delay = 0.2f;
        foreach (var animal in animals.OrderBy(animal => animal.X))
        {
            var finalY = animal.Y;
            (animal.Y, animal.Alpha) = (finalY - DropHeight, 0);
            animal.FadeTo(1, 0.1f).After(delay);
            animal.MoveYTo(finalY, DropTime).With(Ease.OutBack).After(delay);
            Scope.After(delay + DropTime, () => animal.Play("wait", loops: true));
            delay += DropInterval;
        }
    }

    static Runner CreateRunner(float x, float y, float zoom, string animal) => new($"race/start/{animal}") { Position = new(x, y), Zoom = zoom };

    void Join()
    {
        if (!TimeServerManager.CheckInternetConnection())
        {
            NoInternetNotice.Show();
            return;
        }
        race.Join(isManual: true);
        if (race.Status == RaceStatus.Active) Run(ShowOpponents());
        else
        {
            Close();
            Toast.Show(TournamentGameEvent.TooLateMessage);
        }
    }

    /// <summary>Shows the opponents for a moment, then closes the popup and opens the standings.</summary>
    IEnumerator<Wait> ShowOpponents()
    {
        footer.DestroyChildren();
        foreach (var animal in animals) animal.Play("set");
        flags.ScaleTo(new Vector2(1, 1.25f), 0.12f).With(Ease.InOutSine).Forever().PingPong();

        const string text = "Here come the others";
        var style = Look.Text with { Size = 46 };
        // Reserve a fixed width, so that the text does not move while dots are added.
        var label = footer.Add(new Label(text, style) { Y = 60, Size = new(new TextLayout(text, style).Size.X, 60), Align = TextAlign.Left });
        var dotCount = 0;
        Scope.Every(DotInterval, () => label.Text = text + new string('.', dotCount = dotCount % 3 + 1));

        var opponentGrid = footer.Add(new Grid
        {
            Y = 260, Columns = 10, CellSize = new(74, 74), Gap = new(6, 12), LastRowAlign = TextAlign.Left,
        });
        var delay = 0f;
        foreach (var opponent in race.Progress.Opponents.Take(MaxShownOpponents))
        {
            var avatar = opponentGrid.Add(new Avatar { Size = new(74, 74) });
            avatar.Show(Portrait.FromName(opponent.Name), opponent.Country);
            avatar.Appear(delay += ArrivalInterval, 0.2f);
        }
        yield return Wait.Seconds(delay + 0.4f);
        Sounds.I.Play("activate_bonus", 0.5f);
        foreach (var animal in animals) animal.Play("cheer", loops: true);
        yield return Wait.Seconds(0.8f);
        Close();
        race.Open();
    }
}
