using Trillium.App;
using Trillium.Identity;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Switches, awards, help and the privacy policy.</summary>
public sealed class StateSetting : PopUp
{
    public StateSetting() => Children =
    [
        Panel = new Panel("Settings", Look.Sky)
        {
            Y = 900, Size = new(900, 1140), OnClose = Close,
            Children =
            [
                new SoundSwitches { Y = 370 },
                new PushButton("AWARDS", Look.Honey)
                {
                    Y = 605, Size = new(480, 160), Icon = "kit/trophy", OnClick = Features.I.Get<PlayServicesController>().OnClickShowAchievements,
                },
                new PushButton("HELP", Look.Leaf) { Y = 785, Size = new(480, 160), Icon = "icons/help", OnClick = HelpShiftManager.ShowFAQs },
                new PushButton("PRIVACY", Look.Sky) { Y = 965, Size = new(480, 160), Icon = "icons/shield", OnClick = PolicyController.ShowPolicy },
            ],
        },
    ];
}
