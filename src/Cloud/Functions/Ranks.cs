namespace Trillium.Cloud;

/// <summary>Places in rankings: the better value first, of equal ones the one that came first.</summary>
static class Ranks
{
    const int MostAround = 100;

    static readonly TimeSpan usualLife = TimeSpan.FromDays(30), shortestLife = TimeSpan.FromDays(1), longestLife = TimeSpan.FromDays(366);

    public static Fields Push(Caller caller, Fields arguments)
    {
        var board = BoardOf(caller, arguments);
        var sent = arguments.Whole("value", -1);
        if (sent is < 0 or > int.MaxValue) throw new Refusal("Nobody can have reached this");
        var isSeasonal = board.Fields.Map("seasonal") is not null;
        if (isSeasonal) Seasons.Keep(caller.Store, board, caller.Settings.Zone);
        var isGuild = board.Fields.Flag("isGuild");
        var user = caller.User;
        var owner = isGuild ? user.Text("guild") : caller.Id;
        if (owner.Length == 0) throw new Refusal("Only members count for a team");
        if (Unranked.Holds(caller.Store, owner)) throw new Refusal("This ranking goes on without you");
        var entries = Seasons.EntriesOf(caller.Store, board);
        var before = caller.Store.Read(PathOf(board.Id, owner));
        // What is left of a former season counts for nothing.
        if (before.Fields.Text("leaderboardId") != entries) before = new(before.Path, null);
        var guild = caller.Guild.Length > 0 ? Guilds.Own(caller).Fields : [];
        var value = before.Exists ? Join(board.Fields.Text("aggregation"), before.Fields.Whole("value"), sent) : sent;
        var highest = isSeasonal ? Reach.StarsOf(caller, board) : isGuild ? Guilds.LevelsOf(caller, guild) : Reach.LevelOf(caller);
        // What a season does not take yet stays with the device, which tells it again.
        if (isSeasonal && value > highest) throw new Refusal("Nobody can have reached this");
        value = Math.Min(value, highest);
        var asked = arguments.Number("expireTime", usualLife.TotalSeconds);
        // A season sweeps up after itself, and until then nobody loses their place in it.
        var life = isSeasonal ? longestLife : TimeSpan.FromSeconds(Math.Clamp(asked, shortestLife.TotalSeconds, longestLife.TotalSeconds));
        var entry = new Fields
        {
            ["leaderboardId"] = entries,
            ["uid"] = owner,
            ["value"] = value,
            ["pushedAt"] = before.Exists && before.Fields.Whole("value") == value ? before.Fields["pushedAt"] : Marker.Now,
            ["ttl"] = Stamp.Of(caller.Store.Date + life),
            ["displayName"] = Plain.Line(user.Text("displayName"), caller.Settings.LongestName) is { Length: > 0 } known ? known
                : Plain.Name(arguments.Text("displayName"), caller.Settings.LongestName),
            ["guildName"] = guild.Text("name"),
            ["portrait"] = Plain.Line(user.Text("portrait"), 20),
            ["filterValue"] = Country(arguments, user),
        };
        caller.Store.Write(before.Path, isGuild ? entry.Merge(Describe(guild)) : entry);
        return new() { ["value"] = value };
    }

    /// <summary>Takes somebody out of all rankings, also of those of former seasons.</summary>
    public static void Forget(Store store, string owner)
    {
        foreach (var board in store.Find(new(Collections.Board))) store.Delete(PathOf(board.Id, owner));
        foreach (var season in store.Find(new(Collections.History))) store.Delete(new(Collections.TopItemsOf(season.Id), owner));
    }

    /// <summary>Keeps a team's place in step with what has become of the team; null when it is gone.</summary>
    public static void Follow(Store store, string guild, Fields? fields)
    {
        var entry = store.Read(PathOf(Boards.Teams, guild));
        if (!entry.Exists) return;
        if (fields is null)
        {
            store.Delete(entry.Path);
            return;
        }
        var change = Describe(fields);
        var levels = Guilds.Members(fields).Sum(member => member.Whole("level"));
        if (levels != entry.Fields.Whole("value")) change = change.Merge(new() { ["value"] = levels, ["pushedAt"] = Marker.Now });
        store.Merge(entry.Path, change);
    }

    public static Fields GetRank(Caller caller, Fields arguments)
    {
        var board = BoardOf(caller, arguments);
        var place = Asked(caller, board, arguments) is { } entry ? Place(caller.Store, Scope(caller, board, arguments, entry), board, entry) : -1;
        return new() { ["currentRank"] = place };
    }

    public static Fields GetAround(Caller caller, Fields arguments)
    {
        var board = BoardOf(caller, arguments);
        if (Asked(caller, board, arguments) is not { } own) return new() { ["aroundPlayers"] = new List<object?>() };
        var count = (int)Math.Clamp(arguments.Whole("count", 1), 1, MostAround);
        var scope = Scope(caller, board, arguments, own);
        List<Document> Beside(bool isBetter) => caller.Store.Find(Sort(scope, board, isBetter) with { After = own, Limit = count - 1 });
        var better = Beside(isBetter: true);
        List<Document> all = [.. Enumerable.Reverse(better), own, .. Beside(isBetter: false)];
        var first = Math.Clamp(better.Count - (count - 1) / 2, 0, Math.Max(0, all.Count - count));
        var place = Place(caller.Store, scope, board, own) - better.Count + first;
        return new() { ["aroundPlayers"] = Show(board, all.Skip(first).Take(count), place) };
    }

    public static Fields GetTop(Caller caller, Fields arguments)
    {
        var board = BoardOf(caller, arguments);
        var scope = Of(caller.Store, board);
        if (arguments.Text("filterValue", "all") is var filter && filter != "all") scope = scope.Where("filterValue", filter);
        return new()
        {
            ["topRanks"] = Show(board, caller.Store.Find(Sort(scope, board) with { Limit = (int)board.Fields.Whole("topItemsLimit") }), 0),
        };
    }

    public static DocumentPath PathOf(string board, string owner) => new(Collections.Rank, $"{board}_{owner}");

    /// <summary>All who stand in a ranking.</summary>
    public static Query Of(Store store, Document board) => new Query(Collections.Rank).Where("leaderboardId", Seasons.EntriesOf(store, board));

    public static Query Sort(Query scope, Document board, bool isReversed = false)
    {
        var isHighFirst = board.Fields.Text("sorting") != "asc";
        return scope.OrderBy("value", isHighFirst != isReversed).OrderBy("pushedAt", isReversed);
    }

    static Document BoardOf(Caller caller, Fields arguments)
    {
        var board = caller.Store.Read(new(Collections.Board, arguments.Text("leaderboardId")));
        return board.Exists ? board : throw new Refusal("There is no such ranking");
    }

    static long Join(string aggregation, long former, long sent) => aggregation switch
    {
        "minimum" => Math.Min(former, sent),
        "maximum" => Math.Max(former, sent),
        "sum" => Math.Min(former + sent, int.MaxValue),
        _ => sent,
    };

    static string Country(Fields arguments, Fields user) =>
        Plain.Line(arguments.Text("filterValue") is { Length: > 0 } sent ? sent : user.Text("country"), 20);

    static Fields Describe(Fields guild) => new()
    {
        ["displayName"] = guild.Text("name"),
        ["guildName"] = guild.Text("name"),
        ["countMember"] = (long)guild.List("members").Count,
        ["badgeId"] = guild.Text("badgeId"),
        ["isGuild"] = true,
    };

    /// <summary>Whose place is asked for: the caller's own, or their team's, unless another is named.</summary>
    static Document? Asked(Caller caller, Document board, Fields arguments)
    {
        var owner = arguments.Text("uid") is { Length: > 0 } named ? named : board.Fields.Flag("isGuild") ? caller.Guild : caller.Id;
        return Ids.IsId(owner) && caller.Store.Read(PathOf(board.Id, owner)) is { Exists: true } entry
            && entry.Fields.Text("leaderboardId") == Seasons.EntriesOf(caller.Store, board) ? entry : null;
    }

    static Query Scope(Caller caller, Document board, Fields arguments, Document entry)
    {
        var scope = Of(caller.Store, board);
        return arguments.Flag("filtered") ? scope.Where("filterValue", entry.Fields.Text("filterValue")) : scope;
    }

    static long Place(Store store, Query scope, Document board, Document entry)
    {
        var value = entry.Fields.Whole("value");
        var better = scope.Where("value", board.Fields.Text("sorting") == "asc" ? Comparison.Less : Comparison.Greater, value);
        var sooner = scope.Where("value", value).Where("pushedAt", Comparison.Less, entry.Fields["pushedAt"]);
        return store.Count(better) + store.Count(sooner);
    }

    static List<object?> Show(Document board, IEnumerable<Document> entries, long place) => entries.Select(entry => (object?)entry.Fields.Merge(new()
    {
        ["leaderboardId"] = board.Id,
        ["currentRank"] = place++,
        ["pushedAt"] = Marker.Delete,
        ["ttl"] = Marker.Delete,
    })).ToList();
}
