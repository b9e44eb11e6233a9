using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The player's team, before they leave it.</summary>
/// <param name="Warning">What this means for the team; empty for nothing.</param>
public sealed record LostTeam(GuildInfo Team, string Warning)
{
    public const string DeletionWarning = "Your team and its chat will be gone", LeadWarning = "Somebody else will lead your team";

    /// <summary>The team that the player would leave now; null for none.</summary>
    public static LostTeam? Current => OwnTeam.I.Info is not { } team ? null
        : new(team, team.IsDeletedWithout(SocialAccountData.UserID) ? DeletionWarning : OwnTeam.I.IsHead ? LeadWarning : "");
}
