using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Tells how a chest is filled, while it is not full.</summary>
public sealed class StateChest : GameState
{
    readonly HomeChest chest;
    readonly ProgressBar bar;

    public StateChest(HomeChest chest)
    {
        this.chest = chest;
        Children =
        [
            Panel = new Panel(chest.Name)
            {
                Y = 900, Size = new(900, 1000), OnClose = StateManager.I.ExitPopUp,
                Children =
                [
                    new Box { Y = 390, Size = new(300, 300), Children = [new Chest(chest.Kind)] },
                    new Label(chest.HowToFill, Look.Text) { Y = 580 },
                    bar = new() { X = 20, Y = 690, Size = new(580, 78) },
                    new Image(chest.Filling) { X = -270, Y = 688, Size = new(120, 120) },
                    new PushButton("PLAY", Look.Honey) { Y = 850, Size = new(480, 176), OnClick = Play },
                ],
            },
        ];
    }

    public static void Open(HomeChest chest) => StateManager.I.LoadPopup(NameOf(chest));

    public static string NameOf(HomeChest chest) => $"State{chest.Key}";

    public override void OnEnter(bool isAnimated)
    {
        bar.Share = chest.Progress / (float)chest.Target;
        bar.Text = $"{chest.Progress}/{chest.Target}";
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => StateManager.I.ExitPopUp();

    static void Play() => StateHome.I.Play();
}
