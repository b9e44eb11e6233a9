namespace Trillium.Cloud;

/// <summary>Names of the collections. Those that begin with "Own" are internal: clients have no direct access.</summary>
static class Collections
{
    public const string User = "User";
    /// <summary>Number of won levels of each player who allows analytics.</summary>
    public const string Journey = "UserJourneys";
    public const string Leaderboard = "Leaderboard";
    /// <summary>Values of players and teams in leaderboards, not their ranks. Clients have no direct access.</summary>
    public const string Rank = "UserLeaderboard";
    public const string LeaderboardHistory = "LeaderboardHistory";
    public const string Guild = "UserGuild";
    public const string Application = "GuildApplication";
    public const string Invitation = "GuildInvitation";
    public const string Mail = "UserMail";
    public const string Chat = "UserChat";

    const string TopItems = "TopItems";

    public const string InternalPrefix = "Own";
    public const string Account = "OwnAccount";
    public const string DeletedAccount = "OwnDeletion";
    public const string Garden = "OwnGarden";
    public const string ProviderUser = "OwnProvider";
    public const string Token = "OwnToken";
    public const string RecentActions = "OwnMemory";
    public const string Neighbour = "OwnNeighbour";
    public const string ScheduledAction = "OwnPlan";
    public const string TeamChatState = "OwnTeamLife";
    public const string GuildBan = "OwnBarred";
    public const string LeaderboardBan = "OwnUnranked";
    public const string MessageBan = "OwnMuted";
    public const string CurrentSeason = "OwnSeason";
    public const string MessageCleanup = "OwnFarewell";
    public const string HostState = "OwnState";
    public const string SavedAnswer = "OwnAnswer";

    static readonly HashSet<string> known =
    [
        User, Journey, Leaderboard, Rank, LeaderboardHistory, Guild, Application, Invitation, Mail, Chat,
        Account, DeletedAccount, Garden, ProviderUser, Token, RecentActions, Neighbour, ScheduledAction, TeamChatState, GuildBan, LeaderboardBan,
        MessageBan, CurrentSeason, MessageCleanup, HostState, SavedAnswer,
    ];

    public static bool IsKnown(string collection) => known.Contains(collection) || IsTopItems(collection);

    /// <summary>Returns the name of the collection with the results of a closed season.</summary>
    public static string GetTopItems(string seasonId) => $"{LeaderboardHistory}/{seasonId}/{TopItems}";

    public static bool IsTopItems(string collection) => collection.Split('/') is [LeaderboardHistory, var season, TopItems] && Ids.IsValid(season);
}
