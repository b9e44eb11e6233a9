namespace Trillium.Social;

/// <summary>Names of document collections in the cloud.</summary>
public static class Collection
{
    public const string User = "User";
    /// <summary>Each document counts the levels that a player has won.</summary>
    public const string UserJourneys = "UserJourneys";
    public const string Leaderboard = "Leaderboard";
    public const string LeaderboardHistory = "LeaderboardHistory";
    public const string UserGuild = "UserGuild";
    public const string GuildApplication = "GuildApplication";
    public const string GuildInvitation = "GuildInvitation";
    public const string UserChat = "UserChat";
    public const string UserMail = "UserMail";
}
