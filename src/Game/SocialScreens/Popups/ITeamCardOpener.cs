namespace Trillium.SocialScreens;

/// <summary>Opens the popup that shows a team and its members, from any screen.</summary>
public interface ITeamCard
{
    void Open(string guildId);
}
