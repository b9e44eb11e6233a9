using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Tells the player that animals, such as ladybirds, hide in the tiles.</summary>
public sealed class NotificationPopup : PopUp
{
    readonly WeeklyChallengeGameEvent week;

    public NotificationPopup(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Name = "WeeklyChallengeNotification";
        Children =
        [
            new Rays { Y = 700 },
            Panel = new Panel(week.Title)
            {
                Y = 940, Size = new(900, 1180), OnClose = Close,
                Children =
                [
                    new Box
                    {
                        Y = 500, Size = new(400, 432), Rotation = -4,
                        Children =
                        [
                            new SoftShadow(),
                            CreatePart("level/tile"),
                            new Image("tiles/00-garden/bluebell") { Anchor = Anchor.Center, Y = -78, Size = new(256, 256) },
                            week.Animal.Guest.TilePictures is { } pictures
                                ? CreatePart(pictures.Awake)
                                : new Image(week.Animal.Guest.Picture) { Anchor = Anchor.Center, Y = 96, Size = new(184, 184) },
                            .. new[] { "leaf-4", "leaf-3", "leaf-2", "leaf-1" }.Select(part => CreatePart($"weekly/{part}")),
                        ],
                    },
                    new Image(week.Animal.Guest.Picture)
                    {
                        Position = new(262, 336), Size = new(204, 170), Rotation = 14, Children = [new Wobble { Strength = 0.4f }],
                    },
                    new Label($"{week.Animal.Plural} hide in the tiles!\nFind them before they fly away!", Look.Text)
                    {
                        Y = 815, Size = new(720, 120), Wraps = true,
                    },
                    new PushButton("PLAY", Look.Honey) { Y = 1000, OnClick = Play },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("StartNotificationPopup");
        week.CloseWithSeason(this);
    }

    static Image CreatePart(string picture) => new(picture) { Anchor = Anchor.Fill, Size = default };

    void Play()
    {
        Close();
        IGameEventManager.I.Play();
    }
}
