namespace Trillium.Cloud;

/// <summary>Names, portraits and teams in leaderboards. Entries contain only ids, so that no new name, team or ban has to be copied to them.</summary>
static class RankNames
{
    /// <summary>Field with the id of the player's team at the end of a season. In a current entry, the team is that of the player's profile.</summary>
    const string GuildIdField = "guildId";

    /// <summary>Adds to the results of a closed season in which team each player was.</summary>
    public static IEnumerable<Fields> AddGuildIds(Store store, IReadOnlyList<Document> entries)
    {
        var users = ReadOwners(store, entries);
        return entries.Select(entry => entry.Fields.Merge(new() { [GuildIdField] = GetGuildId(entry, users) }));
    }

    /// <summary>Returns the fields of entries with what clients show of their players and teams. Leaves out the names of teams that no longer exist or
    /// that an administrator has removed from the leaderboards.</summary>
    public static IEnumerable<Fields> AddTo(Store store, IReadOnlyList<Document> entries)
    {
        var users = ReadOwners(store, entries);
        var guilds = store.ReadAll(Collections.Guild, entries.Select(entry => GetGuildId(entry, users)), omittedField: "members");
        var banned = BanList.Leaderboards.FindBanned(store);
        return entries.Select(entry =>
        {
            var guild = guilds.GetValueOrDefault(GetGuildId(entry, users), []);
            var guildName = banned.Exists(ban => ban.Id == guild.GetString("id")) ? "" : guild.GetString("name");
            if (entry.Fields.GetBool("isGuild"))
                return entry.Fields.Merge(new()
                {
                    ["displayName"] = guildName,
                    ["guildName"] = guildName,
                    ["countMember"] = guild.Find("sharedData.memberCount"),
                    ["badgeId"] = guild.GetString("badgeId"),
                });
            // Results that an earlier version has saved contain the team's name instead of its id.
            if (IsResult(entry) && !entry.Fields.ContainsKey(GuildIdField))
                guildName = entry.Fields.GetString("guildName") is var savedName && banned.Exists(ban => ban.Name == savedName) ? "" : savedName;
            var user = users.GetValueOrDefault(entry.Fields.GetString("uid"), []);
            return entry.Fields.Merge(new()
            {
                ["displayName"] = user.GetString("displayName"),
                ["guildName"] = guildName,
                ["portrait"] = user.GetString("portrait"),
                ["filterValue"] = user.GetString("country", entry.Fields.GetString("filterValue")),
            });
        });
    }

    static Dictionary<string, Fields> ReadOwners(Store store, IReadOnlyList<Document> entries) =>
        store.ReadAll(Collections.User, entries.Select(entry => entry.Fields.GetString("uid")), omittedField: Gardens.FieldName);

    static string GetGuildId(Document entry, Dictionary<string, Fields> users) => entry.Fields.GetBool("isGuild") ? entry.Fields.GetString("uid")
        : IsResult(entry) ? entry.Fields.GetString(GuildIdField)
        : users.GetValueOrDefault(entry.Fields.GetString("uid"), []).GetString("guild");

    /// <summary>Whether the entry belongs to a closed season.</summary>
    static bool IsResult(Document entry) => Collections.IsTopItems(entry.Path.Collection);
}
