namespace Trillium.Cloud;

/// <summary>Where documents lie. What begins with "Own" is the cloud's alone: no client sees it.</summary>
static class Collections
{
    public const string User = "User";
    public const string Journey = "UserJourneys";
    public const string Board = "Leaderboard";
    public const string Rank = "UserLeaderboard";
    public const string History = "LeaderboardHistory";
    public const string TopItems = "TopItems";
    public const string Guild = "UserGuild";
    public const string Application = "GuildApplication";
    public const string Invitation = "GuildInvitation";
    public const string Mail = "UserMail";
    public const string Chat = "UserChat";

    public const string Own = "Own";
    public const string Account = "OwnAccount";
    public const string Provider = "OwnProvider";
    public const string Token = "OwnToken";
    /// <summary>What a player did lately, as far as limits ask for it.</summary>
    public const string Memory = "OwnMemory";
    public const string Neighbour = "OwnNeighbour";
    public const string Plan = "OwnPlan";
    public const string TeamLife = "OwnTeamLife";
    public const string Barred = "OwnBarred";
    public const string Season = "OwnSeason";
    public const string State = "OwnState";
    public const string Answer = "OwnAnswer";
}
