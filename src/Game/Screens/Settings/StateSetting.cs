using Trillium.App;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;

namespace Trillium.Screens;

/// <summary>The settings popup: sound switches, links to other screens, and the player's id.</summary>
public sealed class StateSetting : PopUp
{
    public const string Id = "Setting";

    const float ContentWidth = 720, Gap = 20, LinkHeight = 220;

    public StateSetting()
    {
        var playServices = Features.I.Get<PlayServicesController>();
        List<(string Name, string Picture, Action Open)> links =
        [
            .. FirebaseRemoteConfigMgr.SocialServices
                ? new (string, string, Action)[] { ("Profile", "icons/person", () => StateManager.I.LoadPopup(StateProfile.Id)) } : [],
            ("Ranking", "kit/trophy", playServices.OnClickShowLeaderboard),
            ("Awards", "icons/medal-gold", playServices.OnClickShowAchievements),
            ("Help", "icons/help", HelpShiftManager.ShowFAQs),
            ("Privacy", "icons/shield", PolicyController.ShowPolicy),
        ];
        if (RatingController.CanRate) links.Add(("Rate", "kit/star", RatingController.Rate));
        if (FirebaseRemoteConfigMgr.CommunityUrl is { Length: > 0 } url) links.Add(("Community", "kit/people", () => OpenWebPage(url)));
        var columns = (links.Count + 1) / 2;
        Children =
        [
            Panel = new Panel("Settings", Look.Sky)
            {
                Y = 1030, Size = new(900, 1280), OnClose = Close, Hero = new PanelAnimal(Places.I.Home),
                Children =
                [
                    new SoundSwitches { Y = 370 },
                    new Grid
                    {
                        Y = 740, Gap = new(Gap, Gap), Columns = columns, CellSize = new((ContentWidth + Gap) / columns - Gap, LinkHeight),
                        Children = [.. links.Select(link => new Cell
                        {
                            Size = new((ContentWidth + Gap) / columns - Gap, LinkHeight), OnClick = link.Open,
                            Children =
                            [
                                new Image(link.Picture) { Y = 84, Size = new(120, 120) },
                                new Label(link.Name, Look.Text with { Size = 32 }) { Y = 170 },
                                new Dot { Position = new(50, 40), Active = link.Name == "Profile" && SocialAccountData.NeedToSetProfile },
                            ],
                        })],
                    },
                    new PlayerIdStrip { Y = 1070, Size = new(ContentWidth, 124) },
                ],
            },
        ];
    }

    static void OpenWebPage(string url)
    {
        GameEventLog.MayShowAdOnReturn = false;
        if (Game.Current.Find<IBrowser>()?.Open(url) != true) NoBrowserNotice.Show(url);
    }
}
