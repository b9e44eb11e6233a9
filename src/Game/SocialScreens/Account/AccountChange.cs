using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What changes for the player when this device enters another account.</summary>
/// <param name="Name">The player's name in that account; empty for none.</param>
/// <param name="LostTeam">The team that this device leaves; null for none.</param>
public sealed record AccountChange(string Name, LostTeam? LostTeam)
{
    /// <summary>The consequences, one on each line; empty for none.</summary>
    public string Warning => string.Join('\n', (string[])
    [
        .. SocialAccountData.UserName is { Length: > 0 } ownName && Name.Length > 0 && Name != ownName ? new[] { $"This makes you {ProfanityFilter.ReplaceAll(Name)}" } : [],
        .. LostTeam is null ? [] : new[] { $"This device will leave {ProfanityFilter.ReplaceAll(LostTeam.Team.Name)}", LostTeam.Warning },
    ]).TrimEnd();

    /// <param name="nextUser">The document of the account to enter; null if it has none.</param>
    public static AccountChange Find(Document? nextUser)
    {
        var lost = LostTeam.Current;
        if (lost?.Team.Id == nextUser?.Fields.GetString("guild")) lost = null;
        // An account that can be opened elsewhere stays in the team.
        if (UserManager.I.HaveAnyProviders || SocialAccountData.DeviceCount > 1) lost = lost is null ? null : lost with { Warning = "" };
        return new(nextUser?.Fields.GetString("displayName") ?? "", lost);
    }
}
