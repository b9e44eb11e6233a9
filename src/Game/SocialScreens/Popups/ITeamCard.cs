namespace Trillium.SocialScreens;

/// <summary>Shows a team to whoever has met it on another page.</summary>
public interface ITeamCard
{
    void Open(string guildId);
}
