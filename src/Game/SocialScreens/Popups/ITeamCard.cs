namespace Trillium.SocialScreens;

/// <summary>Shows a team's card from any screen.</summary>
public interface ITeamCard
{
    void Open(string guildId);
}
