using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Adds the team's tab, the mail with its gifts, and the invitation to join a team.</summary>
public sealed class TeamFeature : Feature
{
    static readonly Stored<bool> wasAnnounced = new("NotiGuild", false, StorageScope.Device);

    public TeamFeature()
    {
        StateManager.I.AddPopUp(StateGuildAutoShow.Id, () => new StateGuildAutoShow());
        Game.Current.Register<ITeamCardOpener>(SocialGuildManager.I);
        TeamChat.I.Changed += () =>
        {
            // The home screen may be about to open.
            if (Game.Current.Find<StateHome>() is { Visible: true } home) home.Pages.UpdateBadges();
        };
        UserManager.I.TeamChanged += () => OwnTeam.I.Reload();
        SocialListener.I.OnLoggedIn += success =>
        {
            // Another account may be in another team, or in none.
            if (success) OwnTeam.I.Reload();
        };
    }

    public override HomeTab Tab =>
        new(TabType.Guild, () => new SocialPage(new TeamLayer(), TeamRules.LevelToShowGuild) { GetBadgeCount = () => TeamChat.I.UnseenCount });

    public override HomeButton Button => new(() => new Icon("kit/mail"), "Mail", () => StateManager.I.Open(new StateMailBox()))
    {
        IsOnRightSide = true, IsShown = () => SocialMailManager.I.Gifts.Count > 0, BadgeCount = () => SocialMailManager.I.Gifts.Count,
    };

    public override Announcement Announcement => new(wasAnnounced, StateGuildAutoShow.NeedToAutoShow);

    public override IEnumerable<HomeStep> HomeSteps =>
        [HomeStep.ForPopUp(HomeStepKind.GuildInvitation, StateGuildAutoShow.NeedToAutoShow, StateGuildAutoShow.Id)];

    public override void OnHomeOpened(int visit) => LoadTeam();

    static void LoadTeam()
    {
        if (TeamRules.FindObstacle() is null) OwnTeam.I.Reload();
    }
}
