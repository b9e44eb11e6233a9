using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The player has no heart left for another game: they grow again, the next one before the player's eyes, or for a video.</summary>
public sealed class StateNoHearts : PopUp
{
    const float BlossomHeight = 153;

    readonly Box growing;
    readonly Label time;

    public StateNoHearts()
    {
        Children =
        [
            Panel = new Panel("No Hearts Left")
            {
                Y = 950, Size = new(996, 1300), OnClose = Close,
                Header = new Image("hearts/scene")
                {
                    Y = 440,
                    Children =
                    [
                        growing = new("growing")
                        {
                            Anchor = Anchor.TopLeft, Pivot = new(0.5f, 1), Position = new(282, 292), Clips = true,
                            Children = [new Image("hearts/blossom") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Size = new(138, BlossomHeight) }],
                        },
                    ],
                },
                Children =
                [
                    time = new("", Look.Text with { Size = 44 }) { Y = 800, Size = new(780, 60), Shrinks = true },
                    new VideoButton("+1") { Y = 950, OnClick = Watch },
                    new PushButton("WAIT", Look.Sky) { Y = 1130, Size = new(340, 125), OnClick = Close },
                ],
            },
        ];
        Refresh();
    }

    protected override void OnStart() => Scope.Every(1, Refresh);

    void Refresh()
    {
        var isRipe = GameData.GetHeart() > 0;
        time.Text = isRipe ? "A heart is ripe!" : $"The next heart is ripe in {GameData.TimeToNextHeart()}";
        var grown = isRipe ? 1 : (GameData.Now - GameData.LastGetHeartDate) / GameData.NextHeartTimeSpan;
        growing.Size = new(138, BlossomHeight * (float)grown);
    }

    void Watch() => RewardedVideo.Watch("heart", wasWatched =>
    {
        if (!wasWatched) return;
        GameData.IncreaseHeart(1);
        Close();
    });
}
