namespace Trillium.Social;

/// <summary>Names of the cloud's collections.</summary>
public static class Collection
{
    public const string User = "User";
    public const string UserJourneys = "UserJourneys";
    public const string Leaderboard = "Leaderboard";
    public const string LeaderboardHistory = "LeaderboardHistory";
    public const string UserGuild = "UserGuild";
    public const string GuildApplication = "GuildApplication";
    public const string GuildInvitation = "GuildInvitation";
    public const string UserChat = "UserChat";
    public const string UserMail = "UserMail";
}
