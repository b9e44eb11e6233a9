namespace Trillium.Cloud;

/// <summary>Players and teams that an administrator has excluded from all leaderboards.</summary>
public static class LeaderboardBans
{
    const int MaxSuggestions = 10;

    /// <summary>Bans a player or team by name or id, or lifts the ban, also while a server is running. Returns what was done or, if the name is not
    /// unique, the ids to choose from.</summary>
    public static string Toggle(Database database, string nameOrId)
    {
        using var store = new Store(database, TimeProvider.System);
        store.Begin();
        var answer = Toggle(store, nameOrId);
        store.Commit();
        return answer;
    }

    internal static bool Contains(Store store, string id) => store.Read(GetPath(id)).Exists;

    static string Toggle(Store store, string nameOrId)
    {
        if (Ids.IsValid(nameOrId) && Contains(store, nameOrId))
        {
            store.Delete(GetPath(nameOrId));
            return $"{nameOrId} can appear in the rankings again";
        }
        List<Document> Find(string field) => store.Find(new Query(Collections.Rank).Where(field, nameOrId));
        // Search by id first: somebody may use another player's id as a name.
        var matches = (Find("uid") is { Count: > 0 } byId ? byId : Find("displayName")).GroupBy(GetId).ToList();
        if (matches is [var match])
        {
            Ranks.DeleteAll(store, match.Key);
            store.Write(GetPath(match.Key), new() { ["at"] = Marker.Now });
            return $"Removed {match.First().Fields.GetString("displayName")} from all rankings. Repeat this with {match.Key} to undo it";
        }
        var topEntries = store.Find(new(Collections.Leaderboard))
            .SelectMany(board => store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSuggestions }));
        return string.Join('\n', (matches.Count > 0 ? matches : topEntries.GroupBy(GetId)).Select(Describe)
            .Prepend("This name is unknown or not unique. Use one of these ids:"));
    }

    static string GetId(Document entry) => entry.Fields.GetString("uid");

    static string Describe(IGrouping<string, Document> entries) =>
        $"{entries.Key}  {entries.First().Fields.GetString("displayName")}, "
        + string.Join(" and ", entries.Select(entry => entry.Fields.GetLong("value")));

    static DocumentPath GetPath(string id) => new(Collections.LeaderboardBan, id);
}
