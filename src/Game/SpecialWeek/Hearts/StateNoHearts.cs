using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.SocialScreens;

namespace Trillium.SpecialWeek;

/// <summary>Popup with the player's hearts, which are needed to play the games of a feast.</summary>
public sealed class StateNoHearts : PopUp
{
    /// <summary>Areas of the five hearts, which are drawn as blossoms on a twig.</summary>
    static readonly Rect[] areas = [new(213, 139, 138, 153), new(350, 109, 132, 147), new(484, 105, 132, 147), new(618, 130, 132, 147),
        new(752, 200, 116, 129)];

    readonly Panel panel;
    readonly Box[] blossoms;
    readonly Label timeLabel;

    public StateNoHearts()
    {
        Children =
        [
            Panel = panel = new("")
            {
                Y = 950, Size = new(996, 1300), OnClose = Close,
                Header = new Image(SeasonArt.FindPicture("hearts/scene"))
                {
                    Y = 440,
                    Children = blossoms = [.. areas.Select(area => new Box("blossom")
                    {
                        Anchor = Anchor.TopLeft, Pivot = new(0.5f, 1), Position = new(area.Center.X, area.Bottom), ClipsChildren = true,
                        Children = [new Image("hearts/blossom") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Size = area.Size }],
                    })],
                },
                Children =
                [
                    timeLabel = new("", Look.Text with { Size = 44 }) { Y = 800, Size = new(780, 60), ShrinksToFit = true },
                    new VideoButton("+1") { Y = 950, OnClick = Watch },
                    .. SocialAccountData.HasGuild
                        ? new PushButton[]
                        {
                            new GiftRequestButton("ASK THE TEAM", Look.Leaf, TeamGift.Hearts) { Position = new(-150, 1130), Size = new(470, 125) },
                            new("WAIT", Look.Sky) { Position = new(250, 1130), Size = new(270, 125), OnClick = Close },
                        }
                        : [new("WAIT", Look.Sky) { Y = 1130, Size = new(340, 125), OnClick = Close }],
                ],
            },
        ];
        Refresh();
    }

    protected override void OnStart() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var hearts = SpecialWeekGameModeController.SpareHeartCount;
        panel.Ribbon.Title = hearts > 0 ? "Your Hearts" : "No Hearts Left";
        var isFull = GameData.GetHeart() >= GameData.MaximumHeart;
        timeLabel.Text = isFull ? "All hearts are ripe!" : $"The next heart ripens in {GameData.TimeToNextHeart()}";
        var grownHearts = isFull ? hearts : hearts + (float)((GameData.UtcNow - GameData.LastGetHeartDate) / GameData.NextHeartTimeSpan);
        for (var i = 0; i < areas.Length; i++) blossoms[i].Size = areas[i].Size with { Y = areas[i].Height * Math.Clamp(grownHearts - i, 0, 1) };
    }

    void Watch() => RewardedVideo.Watch("heart", wasWatched =>
    {
        if (!wasWatched) return;
        GameData.IncreaseHeart(1);
        Close();
    });
}
