namespace Trillium.Cloud;

/// <summary>Players and teams that an administrator has excluded from all leaderboards. These players cannot be in a team that a neighbour, a
/// simulated player, leads: nobody there could remove somebody who floods the chat.</summary>
public static class LeaderboardBans
{
    const int MaxSuggestionsPerBoard = 10;

    /// <summary>Bans a player or team, or lifts the ban. False if the name is unknown or not unique.</summary>
    /// <param name="nameOrId">Empty to change nothing and only list who is banned.</param>
    /// <param name="answer">Text for the administrator. Ends with a list of all who are banned.</param>
    public static bool TryToggle(Database database, string nameOrId, out string answer)
    {
        using var store = new Store(database, TimeProvider.System);
        store.Begin();
        var lines = new List<string>();
        var succeeded = nameOrId.Length == 0 || TryToggle(store, nameOrId, lines);
        var banned = FindBanned(store);
        store.Commit();
        lines.Add(banned.Count > 0 ? "Removed from the rankings:" : "Nobody is removed from the rankings");
        lines.AddRange(banned.Select(ban => $"{ban.Id}  {ban.Name}"));
        answer = string.Join('\n', lines);
        return succeeded;
    }

    internal static bool Contains(Store store, string id) => store.Read(GetPath(id)).Exists;

    static bool TryToggle(Store store, string nameOrId, List<string> answer)
    {
        List<Document> FindEntries(string field)
        {
            var entries = store.Find(new Query(Collections.Rank).Where(field, nameOrId));
            // Players who are in no ranking may be in a team.
            var profiles = field != "uid" ? store.Find(new Query(Collections.User).Where(field, nameOrId))
                : Ids.IsValid(nameOrId) ? [store.Read(new(Collections.User, nameOrId))] : [];
            return [.. entries, .. profiles.Where(profile =>
                profile.Exists && !Contains(store, profile.Id) && !entries.Exists(entry => GetOwnerId(entry) == profile.Id))];
        }
        var banned = FindBanned(store);
        // Search by id first: somebody may use another player's id as a name.
        var (entries, foundBans) = (FindEntries("uid"), banned.FindAll(ban => ban.Id == nameOrId));
        if (entries.Count + foundBans.Count == 0) (entries, foundBans) = (FindEntries("displayName"), banned.FindAll(ban => ban.Name == nameOrId));
        switch (entries.GroupBy(GetOwnerId).ToList(), foundBans)
        {
            case ([var match], []):
                var name = match.First().Fields.GetString("displayName");
                Ranks.DeleteAll(store, match.Key);
                store.Write(GetPath(match.Key), new() { ["at"] = Marker.Now, ["name"] = name });
                answer.Add($"Removed {name} from all rankings. Repeat this to undo it");
                if (RemoveFromNeighbours(store, match.Key)) answer.Add("Also removed this player and all their messages from a team");
                return true;
            case ([], [var ban]):
                store.Delete(GetPath(ban.Id));
                answer.Add($"{nameOrId} can appear in the rankings again");
                return true;
            case ([], []):
                answer.Add($"Nobody in the rankings is called \"{nameOrId}\". The best are:");
                entries = [.. store.Find(new(Collections.Leaderboard))
                    .SelectMany(board => store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSuggestionsPerBoard }))];
                break;
            default:
                answer.Add($"Several are called \"{nameOrId}\". Use an id instead:");
                break;
        }
        answer.AddRange(entries.GroupBy(GetOwnerId).Select(Describe));
        return false;
    }

    /// <summary>Removes a player from a team that a neighbour leads, and deletes the player's messages. False if the player is in none.</summary>
    static bool RemoveFromNeighbours(Store store, string playerId)
    {
        var player = new Caller(store, CloudSettings.Default, playerId);
        var adminId = player.GuildId.Length > 0 ? Members.GetAdminId(Guilds.GetOwn(player).Fields) : "";
        if (!Ids.IsNeighbour(adminId) || Ids.IsNeighbour(playerId)) return false;
        Guilds.Kick(new(store, CloudSettings.Default, adminId), new() { ["memberId"] = playerId });
        MessageCleanup.Start(store, Collections.Chat, "sender", playerId);
        return true;
    }

    static List<(string Id, string Name)> FindBanned(Store store) => store.Find(new(Collections.LeaderboardBan))
        .ConvertAll(ban => (ban.Id, ban.Fields.GetString("name", GetProfileName(store, ban.Id))));

    /// <summary>For bans of earlier versions, which did not store the name.</summary>
    static string GetProfileName(Store store, string id) => store.Read(new(Collections.User, id)).Fields.GetString("displayName",
        store.Read(new(Collections.Guild, id)).Fields.GetString("name"));

    static string GetOwnerId(Document entryOrProfile) =>
        entryOrProfile.Path.Collection == Collections.User ? entryOrProfile.Id : entryOrProfile.Fields.GetString("uid");

    static string Describe(IGrouping<string, Document> entries) =>
        $"{entries.Key}  {entries.First().Fields.GetString("displayName")}, "
        + string.Join(" and ", entries.Select(entry => entry.Fields.GetLong("value")));

    static DocumentPath GetPath(string id) => new(Collections.LeaderboardBan, id);
}
