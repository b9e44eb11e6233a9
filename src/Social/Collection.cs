namespace Trillium.Social;

/// <summary>Names of the collections that contain the cloud's documents.</summary>
public static class Collection
{
    public const string User = "User";
    /// <summary>Contains how many levels each player has won.</summary>
    public const string UserJourneys = "UserJourneys";
    public const string Leaderboard = "Leaderboard";
    public const string LeaderboardHistory = "LeaderboardHistory";
    public const string UserGuild = "UserGuild";
    public const string GuildApplication = "GuildApplication";
    public const string GuildInvitation = "GuildInvitation";
    public const string UserChat = "UserChat";
    public const string UserMail = "UserMail";
}
