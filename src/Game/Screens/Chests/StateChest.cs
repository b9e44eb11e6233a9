using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Tells how a chest is filled, while it is not full.</summary>
public sealed class StateChest : PopUp
{
    public StateChest(HomeChest chest)
    {
        Name = $"State{chest.Key}";
        Children =
        [
            Panel = new Panel(chest.Name)
            {
                Y = 900, Size = new(900, 1000), OnClose = Close,
                Children =
                [
                    new Box { Y = 390, Size = new(300, 300), Children = [new Chest(chest.Kind)] },
                    new Label(chest.HowToFill, Look.Text) { Y = 580 },
                    new ProgressBar
                    {
                        X = 20, Y = 690, Size = new(580, 78), Share = chest.Progress / (float)chest.Target, Text = $"{chest.Progress}/{chest.Target}",
                    },
                    new Image(chest.Gain.Picture) { X = -270, Y = 688, Size = new(120, 120) },
                    new PushButton("PLAY", Look.Honey) { Y = 850, Size = new(480, 176), OnClick = () => StateHome.I.Play() },
                ],
            },
        ];
    }
}
