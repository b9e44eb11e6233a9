namespace Trillium.Cloud;

/// <summary>Players, and for the leaderboards also teams, that an administrator has excluded from something.</summary>
public sealed class BanList
{
    const int MaxSuggestionsPerBoard = 10, MaxSuggestedWriters = 30;

    /// <summary>Maximum number of messages whose writers are suggested. Most may be from neighbours, the simulated players.</summary>
    const int MaxSearchedMessages = 1000;

    /// <summary>Players and teams that are in no leaderboard.</summary>
    public static readonly BanList Leaderboards = new(Collections.LeaderboardBan, "removed from the rankings", hasTeams: true,
        "this month's stars and places in past months", Ranks.DeleteAll);

    /// <summary>Players who cannot write chat messages and mails.</summary>
    public static readonly BanList Messages = new(Collections.MessageBan, "muted", hasTeams: false, "deleted messages",
        (store, playerId) =>
        {
            MessageCleanup.Start(store, Collections.Chat, "sender", playerId);
            MessageCleanup.Start(store, Collections.Mail, "sender", playerId);
        });

    readonly string collection, description, lostData;
    readonly bool hasTeams;
    readonly Action<Store, string> deleteData;

    /// <param name="description">Completes the sentence "Nobody is …".</param>
    /// <param name="lostData">What stays deleted when the ban is lifted. Begins the sentence "… do not come back".</param>
    /// <param name="deleteData">Called with the id of a player or team that is added.</param>
    BanList(string collection, string description, bool hasTeams, string lostData, Action<Store, string> deleteData) =>
        (this.collection, this.description, this.hasTeams, this.lostData, this.deleteData) =
            (collection, description, hasTeams, lostData, deleteData);

    /// <summary>Bans a player or team, or lifts the ban. False if the name is unknown or not unique.</summary>
    /// <param name="nameOrId">Empty to change nothing and only list who is banned.</param>
    /// <param name="answer">Text for the administrator. Ends with a list of all who are banned.</param>
    public bool TryToggle(Database database, string nameOrId, out string answer)
    {
        using var store = new Store(database, TimeProvider.System);
        var lines = new List<string>();
        var succeeded = nameOrId.Length == 0 || TryToggle(store, nameOrId, lines);
        var banned = FindBanned(store);
        lines.Add(banned.Count > 0 ? $"These are {description}:" : $"Nobody is {description}");
        lines.AddRange(banned.Select(ban => $"{ban.Id}  {ban.Name}"));
        answer = string.Join('\n', lines);
        return succeeded;
    }

    internal bool Contains(Store store, string id) => store.Read(GetPath(id)).Exists;

    bool TryToggle(Store store, string nameOrId, List<string> answer)
    {
        var banned = FindBanned(store);
        // Search by id first: somebody may use another player's id as a name.
        var (matches, foundBans) = (FindOthers(store, "uid", nameOrId), banned.FindAll(ban => ban.Id == nameOrId));
        if (matches.Count + foundBans.Count == 0)
            (matches, foundBans) = (FindOthers(store, "displayName", nameOrId), banned.FindAll(ban => ban.Name == nameOrId));
        switch (matches.GroupBy(GetOwnerId).ToList(), foundBans)
        {
            case ([var match], []):
                var name = match.First().Fields.GetString("displayName");
                store.Begin();
                deleteData(store, match.Key);
                store.Write(GetPath(match.Key), new() { ["at"] = Marker.Now, ["name"] = name });
                store.Commit();
                answer.Add($"{name} is {description} now. Repeat this to undo it; {lostData} do not come back");
                return true;
            case ([], [var ban]):
                store.Begin();
                store.Delete(GetPath(ban.Id));
                store.Commit();
                answer.Add($"{nameOrId} is no longer {description}");
                return true;
            case ([], []):
                (var title, matches) = this == Messages ? ("These wrote last", FindLastWriters(store)) : ("The best are", FindBest(store));
                answer.Add($"Nobody is called \"{nameOrId}\". {title}:");
                break;
            default:
                answer.Add($"Several are called \"{nameOrId}\". Use an id instead:");
                break;
        }
        answer.AddRange(matches.GroupBy(GetOwnerId).Select(Describe));
        return false;
    }

    /// <summary>Returns the leaderboard entries of players and teams that are not banned, and the profiles of players who have none.</summary>
    /// <param name="field">"uid" or "displayName".</param>
    List<Document> FindOthers(Store store, string field, string value)
    {
        var entries = store.Find(new Query(Collections.Rank).Where(field, value)).FindAll(CanContain);
        var profiles = field != "uid" ? store.Find(new Query(Collections.User).Where(field, value))
            : Ids.IsValid(value) ? [store.Read(new(Collections.User, value))] : [];
        return [.. entries.Concat(profiles.Where(profile => profile.Exists && !entries.Exists(entry => GetOwnerId(entry) == profile.Id)))
            .Where(match => !Contains(store, GetOwnerId(match)))];
    }

    static List<Document> FindBest(Store store) => [.. store.Find(new(Collections.Leaderboard))
        .SelectMany(board => store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSuggestionsPerBoard }))];

    List<Document> FindLastWriters(Store store) =>
        [.. store.Find(new Query(Collections.Chat).OrderBy("createdAt", isDescending: true) with { Limit = MaxSearchedMessages })
            .Select(message => message.Fields.GetString("sender")).Where(id => !Ids.IsNeighbour(id)).Distinct().Take(MaxSuggestedWriters)
            .Select(id => store.Read(new(Collections.User, id))).Where(profile => profile.Exists && !Contains(store, profile.Id))];

    bool CanContain(Document entry) => hasTeams || !entry.Fields.GetBool("isGuild");

    List<(string Id, string Name)> FindBanned(Store store) => store.Find(new(collection))
        .ConvertAll(ban => (ban.Id, ban.Fields.GetString("name", GetProfileName(store, ban.Id))));

    /// <summary>For bans of earlier versions, which did not store the name.</summary>
    static string GetProfileName(Store store, string id) => store.Read(new(Collections.User, id)).Fields.GetString("displayName",
        store.Read(new(Collections.Guild, id)).Fields.GetString("name"));

    static string GetOwnerId(Document entryOrProfile) =>
        entryOrProfile.Path.Collection == Collections.User ? entryOrProfile.Id : entryOrProfile.Fields.GetString("uid");

    static string Describe(IGrouping<string, Document> matches) =>
        $"{matches.Key}  {matches.First().Fields.GetString("displayName")}"
        + string.Concat(matches.Where(match => match.Path.Collection == Collections.Rank).Select(DescribeResult));

    static string DescribeResult(Document entry) =>
        $", {(entry.Id.StartsWith(Cloud.Leaderboards.Stars, StringComparison.Ordinal) ? "stars" : "level")} {entry.Fields.GetLong("value")}";

    DocumentPath GetPath(string id) => new(collection, id);
}
