using Trillium.App;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.Screens;

/// <summary>Switches, the ways to awards and help, and who the player is. What would lead nowhere on this device is left out.</summary>
public sealed class StateSetting : PopUp
{
    public const string Id = "Setting";

    const float Room = 720, Gap = 20, Way = 220;
    const int InALine = 5;

    public StateSetting()
    {
        List<(string Name, string Picture, Action Open)> ways =
        [
            ("Profile", "icons/person", () => StateManager.I.LoadPopup(StateProfile.Id)),
            ("Awards", "kit/trophy", Features.I.Get<PlayServicesController>().OnClickShowAchievements),
            ("Help", "icons/help", HelpShiftManager.ShowFAQs),
            ("Privacy", "icons/shield", PolicyController.ShowPolicy),
        ];
        if (RatingController.CanRate) ways.Add(("Rate", "kit/star", RatingController.Rate));
        if (FirebaseRemoteConfigMgr.CommunityPage is { Length: > 0 } page) ways.Add(("Players", "kit/people", () => Visit(page)));
        var columns = ways.Count <= InALine ? ways.Count : (ways.Count + 1) / 2;
        var secondLine = ways.Count <= InALine ? 0 : Way + Gap;
        Children =
        [
            Panel = new Panel("Settings", Look.Sky)
            {
                Y = 1030, Size = new(900, 1040 + secondLine), OnClose = Close, Hero = new CardAnimal(Places.I.Home),
                Children =
                [
                    new SoundSwitches { Y = 370 },
                    new Grid
                    {
                        Y = 620 + secondLine / 2, Gap = new(Gap, Gap), Columns = columns, Cell = new((Room + Gap) / columns - Gap, Way),
                        Children = [.. ways.Select(way => new Cell
                        {
                            Size = new((Room + Gap) / columns - Gap, Way), OnClick = way.Open,
                            Children =
                            [
                                new Image(way.Picture) { Y = 84, Size = new(120, 120) },
                                new Label(way.Name, Look.Text with { Size = 32 }) { Y = 170 },
                                new Dot { Position = new(50, 40), Active = way.Name == "Profile" && SocialAccountData.NeedToSetProfile },
                            ],
                        })],
                    },
                    new PlayerIdStrip { Y = 830 + secondLine, Size = new(Room, 124) },
                ],
            },
        ];
    }

    static void Visit(string page)
    {
        GameEventLog.SessionFlag = false;
        Game.Current.Find<IBrowser>()?.Open(page);
    }
}
