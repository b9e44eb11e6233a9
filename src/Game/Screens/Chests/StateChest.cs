using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows how to fill a chest that is not full yet.</summary>
public sealed class StateChest : PopUp
{
    public StateChest(HomeChest chest)
    {
        Name = $"State{chest.Key}";
        Children =
        [
            Panel = new Panel(chest.Name)
            {
                Y = 1030, Size = new(900, 800), OnClose = Close, Hero = new Chest(chest.ChestKind) { Zoom = 1.15f },
                Children =
                [
                    new Label(chest.HowToFill, Look.Text with { Size = 46 }) { Y = 300 },
                    new ProgressBar
                    {
                        X = 20, Y = 430, Size = new(580, 78), Progress = chest.Progress / (float)chest.Target,
                        Text = $"{chest.Progress}/{NumberLabel.GroupThousands(chest.Target)}",
                    },
                    new Image(chest.Gain.Picture) { X = -270, Y = 428, Size = new(120, 120) },
                    new PushButton("PLAY", Look.Honey) { Y = 620, Size = new(530, 194), OnClick = Play },
                ],
            },
        ];
    }

    void Play()
    {
        Close();
        StateHome.I.PressPlay();
    }
}
