namespace Trillium.Social;

/// <summary>Names of the cloud's functions.</summary>
public static class CloudFunction
{
    public const string GenerateAccessToken = "generateAccessToken";
    public const string CreateDeviceCode = "createDeviceCode";
    /// <summary>Returns the id of the account that created a code, and lets the player read its saved progress for some minutes.</summary>
    public const string FindDeviceCode = "findDeviceCode";
    public const string DeleteAccount = "deleteAccount";
    public const string CheckUserProvider = "checkUserProvider";
    public const string PushLeaderboard = "pushLeaderboardData";
    public const string GetRank = "getRank";
    /// <summary>Returns the entry of a player or team in a leaderboard, and those around it.</summary>
    public const string GetAroundPlayers = "getAroundPlayers";
    public const string GetTopRanks = "getTopRanks";
    public const string CreateGuild = "createGuild";
    public const string SendGuildApplication = "sendGuildApplication";
    public const string ReplyGuildApplication = "replyGuildApplication";
    public const string SendGuildInvitation = "sendGuildInvitation";
    public const string ReplyGuildInvitation = "replyGuildInvitation";
    public const string UpdateGuildMemberRole = "updateGuildMemberRole";
    public const string UpdateGuildMemberInfo = "updateGuildMemberInfo";
    public const string UpdateGuildInfo = "updateGuildInfo";
    public const string UpdateGuildSharedData = "updateGuildSharedData";
    public const string KickGuildMember = "kickGuildMember";
    public const string LeaveGuild = "leaveGuild";
}
