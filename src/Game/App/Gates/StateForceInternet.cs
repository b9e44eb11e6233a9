using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Popup that blocks the game. The player can close it once there is a network.</summary>
public sealed class StateForceInternet : PopUp
{
    readonly PanelAnimal animal;

    public StateForceInternet() => Children =
    [
        Panel = new Panel("No Connection", Look.Sky)
        {
            Y = 1060, Size = new(900, 760), Hero = animal = new(Scenery.Garden),
            Children =
            [
                new Label("Please check\nyour internet connection", Look.Text with { Size = 46 }) { Y = 360 },
                new PushButton("RECONNECT", Look.Honey) { Y = 555, Size = new(530, 194), OnClick = CloseIfOnline },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        animal.React(AnimalMood.Lost);
    }

    /// <summary>Ignores the back key, because the game needs a network.</summary>
    public override void OnKeyBack() { }

    void CloseIfOnline()
    {
        if (TimeServerManager.CheckInternetConnection())
        {
            Close();
            return;
        }
        Sounds.I.Play("ui_decline");
        Toast.Show("There is still no connection");
    }
}
