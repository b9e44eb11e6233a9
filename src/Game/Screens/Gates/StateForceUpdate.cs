using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>A newer version of the game waits. Where the settings ask for it, there is no way past.</summary>
public sealed class StateForceUpdate : PopUp
{
    readonly PushButton later;

    public StateForceUpdate() => Children =
    [
        Panel = new Panel("New version", Look.Leaf)
        {
            Y = 900, Size = new(900, 1040),
            Children =
            [
                new Image("icons/offer-blue") { Y = 400, Size = new(260, 260) },
                new Label("The garden has grown!\nGet the newest version.", Look.Text) { Y = 600 },
                new PushButton("UPDATE", Look.Honey) { Y = 745, Size = new(480, 160), OnClick = Update },
                later = new("LATER", Look.Sky) { Y = 905, Size = new(340, 125), OnClick = Close },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        later.Active = !ForceUpdateChecker.IsRequired;
        base.OnEnter(isAnimated);
    }

    /// <summary>It has to be answered.</summary>
    public override void OnKeyBack() { }

    void Update() => Game.Find<IStorePage>()?.Open();
}
