using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The team that this device leaves when the player enters another account.</summary>
/// <param name="IsDeleted">Whether the team will be deleted with its chat, because it has no other member.</param>
public sealed record LostTeam(GuildInfo Team, bool IsDeleted)
{
    public string Text => $"This device leaves {ProfanityFilter.ReplaceAll(Team.Name)}";

    /// <summary>Null if there is no team, or if the other account is in the same one.</summary>
    /// <param name="nextUser">The document of the account to enter; null if it has none.</param>
    public static LostTeam? Find(Document? nextUser)
    {
        if (OwnTeam.I.Info is not { } team || team.Id == nextUser?.Fields.GetString("guild")) return null;
        // An account that can be opened elsewhere stays in the team.
        var isOnlyHere = !UserManager.I.HaveAnyProviders && !(SocialAccountData.DeviceCount > 1);
        return new(team, IsDeleted: isOnlyHere && team.Members.Count == 1);
    }
}
