namespace Trillium.Cloud;

/// <summary>Makes one way of asking for a collection's documents fast, however many there are.</summary>
sealed record Index(string Name, string Collection, params string[] Fields)
{
    public static readonly Index[] All =
    [
        new("members", "User", "guild"),
        new("mails", "UserMail", "uid"),
        new("chat", "UserChat", "channel", "updatedAt"),
        new("senders", "UserChat", "sender"),
        new("teams", "UserGuild", "sharedData.memberCount"),
        new("team_names", "UserGuild", "searchName"),
        new("ranks", "UserLeaderboard", "leaderboardId", "value", "pushedAt"),
        new("ranks_filtered", "UserLeaderboard", "leaderboardId", "filterValue", "value", "pushedAt"),
        new("plans", "OwnPlan", "at"),
        new("neighbours", "OwnNeighbour", "livedAt"),
    ];
}
