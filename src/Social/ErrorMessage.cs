namespace Trillium.Social;

/// <summary>Errors that the game itself reports for failed requests.</summary>
public static class ErrorMessage
{
    public const string CloudUnreachable = "Firebase error.";
    public const string InvalidRequest = "Function error.";
    public const string UserNotFound = "User not found.";
    public const string UserNoGuild = "User has no guild.";
    public const string SearchGuildFailed = "Search guild failed.";
    public const string LoadGuildFailed = "Load guild failed.";
    public const string LoadGuildMembersFailed = "Load guild members failed.";
    public const string LoadGuildListFailed = "Load guild list failed.";
    public const string LoadGuildApplicationFailed = "Load guild application failed.";
    public const string LoadGuildInvitationFailed = "Load guild invitation failed.";
    public const string LeaderboardLoadFailed = "Leaderboard load failed.";
    public const string LeaderboardLoadHistoryFailed = "Leaderboard load history failed.";
    public const string LeaderboardLoadHistoryRanksFailed = "Leaderboard load history ranks failed.";
}
