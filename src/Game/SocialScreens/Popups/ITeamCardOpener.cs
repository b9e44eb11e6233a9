namespace Trillium.SocialScreens;

/// <summary>Opens the popup that shows a team and its members, from any screen.</summary>
public interface ITeamCardOpener
{
    void Open(string guildId);
}
