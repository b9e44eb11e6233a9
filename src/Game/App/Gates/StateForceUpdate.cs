using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Popup that offers a newer version of the game.</summary>
public sealed class StateForceUpdate : PopUp
{
    /// <param name="isRequired">Whether the player must update. Otherwise there is a second button to decline.</param>
    public StateForceUpdate(bool isRequired)
    {
        var buttons = new Row
        {
            Y = 460, Pivot = new(0.5f, 0), Gap = 20, IsVertical = true,
            Children = [new PushButton("UPDATE", Look.Honey) { Size = new(530, 194), OnClick = OpenStorePage }],
        };
        if (!isRequired) buttons.Add(new PushButton("LATER", Look.Sky) { Size = new(340, 125), OnClick = Close });
        Children =
        [
            Panel = new Panel("New Version", Look.Leaf)
            {
                Y = 1060, Size = new(900, isRequired ? 760 : 905), Hero = new PanelAnimal(Scenery.Find("glade")),
                Children = [new Label("The garden has grown!\nGet the newest version.", Look.Text with { Size = 46 }) { Y = 360 }, buttons],
            },
        ];
    }

    /// <summary>Ignores the back key: the player has to choose a button.</summary>
    public override void OnKeyBack() { }

    void OpenStorePage()
    {
        if (Game.Find<IStorePage>()?.OpenPage() != true) NoBrowserNotice.Show(FirebaseRemoteConfigMgr.StorePageUrl);
    }
}
