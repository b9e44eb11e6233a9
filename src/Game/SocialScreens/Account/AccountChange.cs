using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What changes for the player when this device enters another account.</summary>
/// <param name="Name">The player's name in that account; empty for none.</param>
/// <param name="LostTeam">The team that this device leaves; null for none.</param>
public sealed record AccountChange(string Name, LostTeam? LostTeam)
{
    /// <summary>The consequences, one on each line; empty for none.</summary>
    public string Warning
    {
        get
        {
            var isRenamed = SocialAccountData.UserName.Length > 0 && Name.Length > 0 && Name != SocialAccountData.UserName;
            string[] lines =
            [
                isRenamed ? $"Your name will be {ProfanityFilter.ReplaceAll(Name)}" : "",
                LostTeam is null ? "" : $"This device will leave {ProfanityFilter.ReplaceAll(LostTeam.Team.Name)}",
                LostTeam?.Warning ?? "",
            ];
            return string.Join('\n', lines.Where(line => line.Length > 0));
        }
    }

    /// <summary>The same for a device that is being linked, and how it can stay in its team: the code works in either direction.</summary>
    public string LinkWarning => LostTeam is null ? Warning : $"{Warning}\nTo stay, show a code here instead";

    /// <param name="nextUser">The document of the account to enter; null if it has none.</param>
    public static AccountChange Find(Document? nextUser)
    {
        var lost = LostTeam.Current;
        if (lost?.Team.Id == nextUser?.Fields.GetString("guild")) lost = null;
        // An account that can be opened elsewhere stays in the team.
        if (lost is not null && (UserManager.I.HaveAnyProviders || SocialAccountData.DeviceCount > 1)) lost = lost with { Warning = "" };
        return new(nextUser?.Fields.GetString("displayName") ?? "", lost);
    }
}
