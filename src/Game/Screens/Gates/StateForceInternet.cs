using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Stands before the game while it may not be played without a network.</summary>
public sealed class StateForceInternet : PopUp
{
    public StateForceInternet() => Children =
    [
        Panel = new Panel("No connection", Look.Sky)
        {
            Y = 900, Size = new(900, 880),
            Children =
            [
                new Image("icons/globe") { Y = 400, Size = new(240, 240) },
                new Label("Please check\nyour internet connection", Look.Text) { Y = 590 },
                new PushButton("RECONNECT", Look.Honey) { Y = 740, Size = new(480, 160), OnClick = Reconnect },
            ],
        },
    ];

    /// <summary>There is no way past.</summary>
    public override void OnKeyBack() { }

    void Reconnect()
    {
        if (TimeServerManager.CheckInternetConnection()) Close();
    }
}
