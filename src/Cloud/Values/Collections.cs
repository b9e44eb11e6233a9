namespace Trillium.Cloud;

/// <summary>Where documents lie. What begins with "Own" is the cloud's alone: no client sees it.</summary>
static class Collections
{
    public const string User = "User";
    public const string Journey = "UserJourneys";
    public const string Board = "Leaderboard";
    public const string Rank = "UserLeaderboard";
    public const string History = "LeaderboardHistory";
    public const string Guild = "UserGuild";
    public const string Application = "GuildApplication";
    public const string Invitation = "GuildInvitation";
    public const string Mail = "UserMail";
    public const string Chat = "UserChat";

    const string TopItems = "TopItems";

    public const string Own = "Own";
    public const string Account = "OwnAccount";
    public const string Garden = "OwnGarden";
    public const string Provider = "OwnProvider";
    public const string Token = "OwnToken";
    public const string Memory = "OwnMemory";
    public const string Neighbour = "OwnNeighbour";
    public const string Plan = "OwnPlan";
    public const string TeamLife = "OwnTeamLife";
    public const string Barred = "OwnBarred";
    public const string Unranked = "OwnUnranked";
    public const string Season = "OwnSeason";
    public const string Farewell = "OwnFarewell";
    public const string State = "OwnState";
    public const string Answer = "OwnAnswer";

    static readonly HashSet<string> known =
    [
        User, Journey, Board, Rank, History, Guild, Application, Invitation, Mail, Chat,
        Account, Garden, Provider, Token, Memory, Neighbour, Plan, TeamLife, Barred, Unranked, Season, Farewell, State, Answer,
    ];

    public static bool IsKnown(string collection) => known.Contains(collection) || IsTopItems(collection);

    /// <summary>The best of a season lie below it; nothing else lies so deep.</summary>
    public static string TopItemsOf(string season) => $"{History}/{season}/{TopItems}";

    public static bool IsTopItems(string collection) => collection.Split('/') is [History, var season, TopItems] && Ids.IsId(season);
}
