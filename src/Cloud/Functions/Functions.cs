namespace Trillium.Cloud;

/// <summary>The functions that clients can call, by name.</summary>
static class Functions
{
    public static readonly Dictionary<string, Operation> All = new()
    {
        ["generateAccessToken"] = new(Accounts.GenerateAccessToken, Writes: true, AllowsSignedOut: true, CreatesToken: true),
        ["createDeviceCode"] = new(DeviceCodes.Create, Writes: true, CreatesToken: true),
        ["findDeviceCode"] = new(DeviceCodes.GrantGardenAccess, Writes: true),
        ["checkUserProvider"] = new(Accounts.CheckProviderUser, Writes: true),
        ["deleteAccount"] = new(Accounts.Delete, Writes: true),
        ["pushLeaderboardData"] = new(Ranks.Push, Writes: true),
        ["getRank"] = new(Ranks.GetRank),
        ["getAroundPlayers"] = new(Ranks.GetEntriesAround),
        ["getTopRanks"] = new(Ranks.GetTop),
        ["createGuild"] = new(Guilds.Create, Writes: true),
        ["updateGuildInfo"] = new(Guilds.UpdateInfo, Writes: true),
        ["updateGuildSharedData"] = new(Guilds.UpdateSharedData, Writes: true),
        ["updateGuildMemberInfo"] = new(Guilds.UpdateMemberInfo, Writes: true),
        ["updateGuildMemberRole"] = new(Guilds.UpdateMemberRole, Writes: true),
        ["kickGuildMember"] = new(Guilds.Kick, Writes: true),
        ["leaveGuild"] = new(Guilds.Leave, Writes: true),
        ["sendGuildApplication"] = new(JoinRequests.Apply, Writes: true),
        ["replyGuildApplication"] = new(JoinRequests.ReplyToApplication, Writes: true),
        ["sendGuildInvitation"] = new(JoinRequests.Invite, Writes: true),
        ["replyGuildInvitation"] = new(JoinRequests.ReplyToInvitation, Writes: true),
    };
}
