namespace Trillium.Cloud;

/// <summary>A database index on fields of one collection.</summary>
sealed record Index(string Name, string Collection, params string[] Fields)
{
    /// <summary>If you change an index, also change its name: existing databases keep the old one under the same name.</summary>
    public static readonly Index[] All =
    [
        new("members", "User", "guild"),
        new("facebook_people", "User", "facebookUserId"),
        new("apple_people", "User", "appleUserId"),
        new("gamecenter_people", "User", "gamecenterUserId"),
        new("openpass_people", "User", "openpassUserId"),
        new("mails", "UserMail", "uid"),
        new("mail_senders", "UserMail", "sender"),
        new("chat", "UserChat", "channel", "updatedAt"),
        new("senders", "UserChat", "sender"),
        new("addressees", "UserChat", "to"),
        new("team", "UserGuild", "id"),
        new("teams", "UserGuild", "sharedData.memberCount"),
        new("team_names", "UserGuild", "searchName"),
        new("applications", "GuildApplication", "uid", "guildId"),
        new("applicants", "GuildApplication", "guildId", "uid"),
        new("invitations", "GuildInvitation", "uid", "guildId"),
        new("invited", "GuildInvitation", "guildId", "uid"),
        new("barred", "OwnBarred", "guildId"),
        new("seasons", "LeaderboardHistory", "leaderboardId", "startTime"),
        new("ranks", "UserLeaderboard", "leaderboardId", "value", "pushedAt"),
        new("ranks_filtered", "UserLeaderboard", "leaderboardId", "filterValue", "value", "pushedAt"),
        new("tokens", "OwnToken", "account"),
        new("answers", "OwnAnswer", "account"),
        new("regulars", "OwnAccount", "isRegular", "seenAt"),
        new("plans", "OwnPlan", "at"),
        new("team_plans", "OwnPlan", "guild", "what"),
        new("neighbours", "OwnNeighbour", "livedAt"),
    ];

    /// <summary>Whether an index contains the result of the query as one range, sorted by the same fields.</summary>
    public static bool CanServe(Query query)
    {
        var equal = query.Conditions.Where(condition => condition.Comparison == Comparison.Equal).Select(condition => condition.Field).ToHashSet();
        var sortOrders = query.EffectiveOrders.Where(order => !equal.Contains(order.Field)).ToList();
        var isContiguous = query.Conditions.All(condition => equal.Contains(condition.Field)
            || (condition.Comparison != Comparison.NotEqual && condition.Field == sortOrders.FirstOrDefault()?.Field));
        return equal.Count + sortOrders.Count > 0 && isContiguous
            && All.Any(index => index.Collection == query.Collection && equal.SetEquals(index.Fields.Take(equal.Count))
                && index.Fields.Skip(equal.Count).Take(sortOrders.Count).SequenceEqual(sortOrders.Select(order => order.Field)));
    }
}
