using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Teams that talk and help each other: their tab, the mail in which gifts come, and an invitation for who has no team yet.</summary>
public sealed class TeamFeature : Feature
{
    static readonly Stored<bool> wasAnnounced = new("NotiGuild", false, Fate.Device);

    public TeamFeature()
    {
        StateManager.I.AddPopUp(StateGuildAutoShow.Id, () => new StateGuildAutoShow());
        Game.Current.Register<ITeamCard>(SocialGuildManager.I);
        TeamChat.I.Changed += () =>
        {
            if (StateManager.I.CurrentStateName == "Home") StateHome.I.Pages.RefreshNews();
        };
        SocialListener.I.OnLoggedIn += success =>
        {
            // Another account may be in another team, or in none.
            if (success) SocialGuildManager.I.LoadGuildInfo();
        };
    }

    public override HomeTab Tab =>
        new(TabType.Guild, () => new SocialPage(new TeamLayer(), TeamRules.LevelToShowGuild) { News = () => TeamChat.I.Unseen });

    public override HomeDoor Door => new(() => new Icon("kit/mail"), "Mail", () => StateManager.I.Open(new StateMailBox()))
    {
        IsRight = true, IsShown = () => SocialMailManager.I.Gifts.Count > 0, News = () => SocialMailManager.I.Gifts.Count,
    };

    public override News News => new(wasAnnounced, StateGuildAutoShow.NeedToAutoShow);

    public override IEnumerable<HomeStep> Steps =>
        [HomeStep.Of(HomeMoment.GuildInvitation, StateGuildAutoShow.NeedToAutoShow, StateGuildAutoShow.Id)];

    public override void OnHome(int visit) => Look();

    static void Look()
    {
        if (SocialAccountData.SituationFrom(TeamRules.LevelToShowGuild) is null) SocialGuildManager.I.LoadGuildInfo();
    }
}
