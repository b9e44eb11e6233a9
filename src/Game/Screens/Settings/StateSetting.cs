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

    public StateSetting()
    {
        var service = Features.I.Get<PlayServicesController>();
        List<(string Name, string Picture, Action Open)> ways =
        [
            ("Profile", "icons/person", () => StateManager.I.LoadPopup(StateProfile.Id)),
            ("Ranking", "kit/trophy", service.OnClickShowLeaderboard),
            ("Awards", "icons/medal-gold", service.OnClickShowAchievements),
            ("Help", "icons/help", HelpShiftManager.ShowFAQs),
            ("Privacy", "icons/shield", PolicyController.ShowPolicy),
        ];
        if (RatingController.CanRate) ways.Add(("Rate", "kit/star", RatingController.Rate));
        if (FirebaseRemoteConfigMgr.CommunityPage is { Length: > 0 } page) ways.Add(("Players", "kit/people", () => Visit(page)));
        var columns = (ways.Count + 1) / 2;
        Children =
        [
            Panel = new Panel("Settings", Look.Sky)
            {
                Y = 1030, Size = new(900, 1280), OnClose = Close, Hero = new CardAnimal(Places.I.Home),
                Children =
                [
                    new SoundSwitches { Y = 370 },
                    new Grid
                    {
                        Y = 740, Gap = new(Gap, Gap), Columns = columns, Cell = new((Room + Gap) / columns - Gap, Way),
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
                    new PlayerIdStrip { Y = 1070, Size = new(Room, 124) },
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
