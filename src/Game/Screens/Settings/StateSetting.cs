using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Switches, help and the privacy policy.</summary>
public sealed class StateSetting : PopUp
{
    public StateSetting() => Children =
    [
        Panel = new Panel("Settings", Look.Sky)
        {
            Y = 900, Size = new(900, 960), OnClose = Close,
            Children =
            [
                new SoundSwitches { Y = 370 },
                new PushButton("HELP", Look.Leaf) { Y = 605, Size = new(480, 160), Icon = "icons/help", OnClick = HelpShiftManager.ShowFAQs },
                new PushButton("PRIVACY", Look.Sky) { Y = 785, Size = new(480, 160), Icon = "icons/shield", OnClick = PolicyController.ShowPolicy },
            ],
        },
    ];
}
