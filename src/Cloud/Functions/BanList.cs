namespace Trillium.Cloud;

/// <summary>Players, and for the leaderboards also teams, that an administrator has excluded from something.</summary>
public sealed class BanList
{
    const int MaxSuggestionsPerBoard = 10, MaxSuggestedWriters = 30;

    /// <summary>Maximum number of messages whose writers are suggested. Most may be from neighbours, the simulated players.</summary>
    const int MaxSearchedMessages = 1000;

    /// <summary>Players and teams that are in no leaderboard.</summary>
    public static readonly BanList Leaderboards = new(Collections.LeaderboardBan, "removed from the rankings", [Collections.User, Collections.Guild],
        "this month's stars and places in past months", Ranks.DeleteAll);

    /// <summary>Players who cannot write anything that others read: chat messages, mails, new names, and texts about their team.</summary>
    public static readonly BanList Messages = new(Collections.MessageBan, "muted", [Collections.User], "deleted messages",
        (store, playerId) =>
        {
            MessageCleanup.Start(store, Collections.Chat, "sender", playerId);
            MessageCleanup.Start(store, Collections.Mail, "sender", playerId);
        });

    readonly string collection, description, lostData;
    readonly string[] ownerCollections;
    readonly Action<Store, string> deleteData;

    /// <param name="ownerCollections">The collections of players and, if they can be banned, of teams.</param>
    /// <param name="description">Completes the sentence "Nobody is …".</param>
    /// <param name="lostData">What stays deleted when the ban is lifted. Begins the sentence "… do not come back".</param>
    /// <param name="deleteData">Called with the id of a player or team that is added.</param>
    BanList(string collection, string description, string[] ownerCollections, string lostData, Action<Store, string> deleteData) =>
        (this.collection, this.description, this.ownerCollections, this.lostData, this.deleteData) =
            (collection, description, ownerCollections, lostData, deleteData);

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

    /// <summary>Throws if the caller is muted.</summary>
    internal static void RejectMuted(Caller caller)
    {
        if (Messages.Contains(caller.Store, caller.Id)) throw new RequestRejectedException(CloudClient.Muted);
    }

    /// <summary>Moves a ban to the account with which the player continues.</summary>
    internal void Move(Store store, string fromId, string toId)
    {
        var ban = store.Read(GetPath(fromId));
        if (!ban.Exists) return;
        store.Write(GetPath(toId), ban.Fields);
        store.Delete(ban.Path);
    }

    internal bool Contains(Store store, string id) => store.Read(GetPath(id)).Exists;

    /// <summary>Returns the players and teams that are banned, each with the name at that time.</summary>
    internal List<(string Id, string Name)> FindBanned(Store store) => store.Find(new(collection))
        .ConvertAll(ban => (ban.Id, ban.Fields.GetValueOrDefault("name") as string ?? FindById(store, ban.Id).Select(GetName).FirstOrDefault("")));

    bool TryToggle(Store store, string nameOrId, List<string> answer)
    {
        var banned = FindBanned(store);
        // Search by id first: somebody may use another player's id as a name.
        var (matches, foundBans) = (FindById(store, nameOrId), banned.FindAll(ban => ban.Id == nameOrId));
        if (matches.Count + foundBans.Count == 0) (matches, foundBans) = (FindByName(store, nameOrId), banned.FindAll(ban => ban.Name == nameOrId));
        matches.RemoveAll(match => Contains(store, match.Id));
        switch (matches, foundBans)
        {
            case ([var match], []):
                store.Begin();
                deleteData(store, match.Id);
                store.Write(GetPath(match.Id), new() { ["at"] = Marker.Now, ["name"] = GetName(match) });
                store.Commit();
                answer.Add($"{GetName(match)} is {description} now. Repeat this to undo it; {lostData} do not come back");
                return true;
            case ([], [var ban]):
                store.Begin();
                store.Delete(GetPath(ban.Id));
                store.Commit();
                answer.Add($"{nameOrId} is no longer {description}");
                return true;
            case ([], []):
                (var title, matches) = this == Messages ? ("Players who wrote last", FindLastWriters(store))
                    : ("Best players and teams", FindBest(store));
                answer.Add($"Nobody is called \"{nameOrId}\"{(matches.Count > 0 ? $". {title}:" : "")}");
                break;
            default:
                answer.Add($"Several are called \"{nameOrId}\". Use an ID instead:");
                break;
        }
        answer.AddRange(matches.Select(match => $"{match.Id}  {GetName(match)}{DescribeResults(store, match.Id)}"));
        return false;
    }

    /// <summary>Returns the profile of a player or the document of a team. Empty if there is none.</summary>
    List<Document> FindById(Store store, string id) => !Ids.IsValid(id) ? []
        : [.. ownerCollections.Select(collection => store.Read(new(collection, id))).Where(match => match.Exists)];

    List<Document> FindByName(Store store, string name) =>
        [.. ownerCollections.SelectMany(collection => store.Find(new Query(collection).Where(GetNameField(collection), name)))];

    List<Document> FindBest(Store store) => [.. store.Find(new(Collections.Leaderboard))
        .SelectMany(board => store.Find(Ranks.Sort(Ranks.QueryEntries(store, board), board) with { Limit = MaxSuggestionsPerBoard }))
        .Select(entry => entry.Fields.GetString("uid")).Distinct().SelectMany(id => FindById(store, id))];

    List<Document> FindLastWriters(Store store) =>
        [.. store.Find(new Query(Collections.Chat).OrderBy("createdAt", isDescending: true) with { Limit = MaxSearchedMessages })
            .Select(message => message.Fields.GetString("sender")).Where(id => !Ids.IsNeighbour(id)).Distinct().Take(MaxSuggestedWriters)
            .SelectMany(id => FindById(store, id)).Where(profile => !Contains(store, profile.Id))];

    static string GetNameField(string collection) => collection == Collections.Guild ? "name" : "displayName";

    static string GetName(Document match) => match.Fields.GetString(GetNameField(match.Path.Collection));

    static string DescribeResults(Store store, string id)
    {
        (string Id, string Unit)[] boards =
            [(Cloud.Leaderboards.Players, "level"), (Cloud.Leaderboards.Teams, "score"), (Cloud.Leaderboards.Stars, "stars")];
        return string.Concat(boards.Select(board => (Entry: store.Read(Cloud.Leaderboards.GetPath(board.Id, id)), board.Unit))
            .Where(result => result.Entry.Exists).Select(result => $", {result.Unit} {result.Entry.Fields.GetLong("value")}"));
    }

    DocumentPath GetPath(string id) => new(collection, id);
}
