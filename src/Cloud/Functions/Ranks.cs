namespace Trillium.Cloud;

/// <summary>Entries in leaderboards. The better value comes first; of equal values, the earlier one.</summary>
static class Ranks
{
    /// <summary>Maximum number of entries that <see cref="GetEntriesAround"/> returns, including the one in the middle.</summary>
    const int MaxRequestedEntries = 100;

    static readonly TimeSpan defaultLifetime = TimeSpan.FromDays(30), minLifetime = TimeSpan.FromDays(1), maxLifetime = TimeSpan.FromDays(366);

    /// <summary>Updates a player's entry with the value that the client has sent, or a team's with its total level. Returns the new value.</summary>
    public static Fields Push(Caller caller, Fields arguments)
    {
        var board = GetLeaderboard(caller, arguments);
        var sentValue = arguments.GetLong("value", -1);
        if (sentValue is < 0 or > int.MaxValue) throw new RequestRejectedException("Nobody can have reached this");
        var isSeasonal = board.Fields.GetFields("seasonal") is not null;
        if (isSeasonal) Seasons.EnsureCurrent(caller.Store, board, caller.Settings);
        var isGuildBoard = board.Fields.GetBool("isGuild");
        var user = caller.User;
        var ownerId = isGuildBoard ? user.GetString("guild") : caller.Id;
        if (ownerId.Length == 0) throw new RequestRejectedException("Only members count for a team");
        var isPlayerLevel = board.Id == Leaderboards.Players;
        var isBanned = BanList.Leaderboards.Contains(caller.Store, ownerId);
        // The level is also shown in the player's team.
        if (isBanned && !isPlayerLevel) throw new RequestRejectedException("This ranking goes on without you");
        var entryGroupId = Seasons.GetEntryGroupId(caller.Store, board);
        var previous = caller.Store.Read(Leaderboards.GetPath(board.Id, ownerId));
        // Ignore an entry of an earlier season.
        if (previous.Fields.GetString("leaderboardId") != entryGroupId) previous = new(previous.Path, null);
        if (RecordAndCheckRepeated(caller, board, arguments.GetString("reportId"))) return new() { ["value"] = previous.Fields.GetLong("value") };
        var guild = caller.GuildId.Length > 0 ? Guilds.GetOwn(caller).Fields : [];
        // Players may lower their own level by continuing with a less advanced garden.
        var isReplaced = !previous.Exists || (!isSeasonal && arguments.GetBool("replaces"));
        var value = isReplaced ? sentValue : Aggregate(board.Fields.GetString("aggregation"), previous.Fields.GetLong("value"), sentValue);
        // Reject too many stars instead of reducing them: the client then keeps them and sends them again later.
        if (isSeasonal && value > ProgressLimit.GetMaxStars(caller, board)) throw new RequestRejectedException("Nobody can have reached this");
        // The members' levels determine a team's value, not what one of them sends.
        if (!isSeasonal) value = isGuildBoard ? Guilds.GetTotalLevel(guild) : Math.Min(value, ProgressLimit.GetMaxLevel(caller));
        var requestedLifetime = arguments.GetDouble("expireTime", defaultLifetime.TotalSeconds);
        // Entries of a season are deleted after it has closed, and must not expire before.
        var lifetime = isSeasonal ? maxLifetime
            : TimeSpan.FromSeconds(Math.Clamp(requestedLifetime, minLifetime.TotalSeconds, maxLifetime.TotalSeconds));
        var entry = new Fields
        {
            ["leaderboardId"] = entryGroupId,
            ["uid"] = ownerId,
            ["value"] = value,
            ["pushedAt"] = previous.Exists && previous.Fields.GetLong("value") == value ? previous.Fields["pushedAt"] : Marker.Now,
            ["ttl"] = caller.Store.GetExpiry(lifetime),
            ["filterValue"] = GetCountry(arguments, isGuildBoard && guild.GetString("country").Length > 0 ? guild : user),
        };
        if (isGuildBoard) entry["isGuild"] = true;
        if (!isBanned) caller.Store.Write(previous.Path, entry);
        if (isPlayerLevel) Guilds.UpdateMember(caller, value);
        return new() { ["value"] = value };
    }

    /// <summary>Returns whether the device has already sent this report, and otherwise records its id. One id per device and leaderboard is enough:
    /// devices repeat a report until they have the answer.</summary>
    /// <param name="reportId">Empty if repeating the value does no harm, and from older versions of the game.</param>
    static bool RecordAndCheckRepeated(Caller caller, Document board, string reportId)
    {
        if (reportId.Length == 0) return false;
        var prefix = DeviceKey.Hash(board.Id + caller.DeviceKey);
        var reportKey = prefix + DeviceKey.Hash(reportId);
        var reports = caller.Store.Read(caller.RecentActionsPath).Fields.GetList("reports");
        if (reports.Contains(reportKey)) return true;
        var otherReports = reports.Where(other => other is string text && !text.StartsWith(prefix, StringComparison.Ordinal));
        caller.Store.Merge(caller.RecentActionsPath, new()
        {
            ["reports"] = new List<object?>([.. otherReports.TakeLast(Accounts.MaxDevices - 1), reportKey]),
        });
        return false;
    }

    /// <summary>Call this when the device enters another account. It repeats its last report there if the answer was lost.</summary>
    public static void CopyReportIds(Caller caller, string newId)
    {
        var newPath = new Caller(caller.Store, caller.Settings, newId).RecentActionsPath;
        var reports = new[] { caller.RecentActionsPath, newPath }.SelectMany(path => caller.Store.Read(path).Fields.GetList("reports")).ToList();
        if (reports.Count > 0) caller.Store.Merge(newPath, new() { ["reports"] = reports.TakeLast(Accounts.MaxDevices).ToList() });
    }

    /// <summary>Moves a player's results to another account: those of closed seasons, unless it has its own, and the sum in the current ones.</summary>
    public static void MoveSeasonEntries(Caller caller, string newId)
    {
        var (store, newOwner) = (caller.Store, new Caller(caller.Store, caller.Settings, newId));
        if (BanList.Leaderboards.Contains(store, newId)) return;
        foreach (var board in store.Find(new(Collections.Leaderboard)).Where(board => board.Fields.GetFields("seasonal") is not null))
        {
            var entryGroupId = Seasons.GetEntryGroupId(store, board);
            var (entry, newEntry) = (store.Read(Leaderboards.GetPath(board.Id, caller.Id)).Fields, store.Read(Leaderboards.GetPath(board.Id, newId)));
            if (entry.GetString("leaderboardId") != entryGroupId) continue;
            var value = entry.GetLong("value");
            if (newEntry.Fields.GetString("leaderboardId") == entryGroupId)
                value = Aggregate(board.Fields.GetString("aggregation"), newEntry.Fields.GetLong("value"), value);
            // Many accounts together must not bring more than one player can win.
            value = Math.Min(value, ProgressLimit.GetMaxStars(newOwner, board));
            store.Write(newEntry.Path, entry.Merge(new() { ["uid"] = newId, ["value"] = value }));
        }
        UserRule.UpdateCountryInRankings(newOwner, newOwner.User.GetString("country"));
        foreach (var season in store.Find(new(Collections.LeaderboardHistory)))
        {
            var results = Collections.GetTopItems(season.Id);
            var (result, newResult) = (store.Read(new(results, caller.Id)), store.Read(new(results, newId)));
            if (result.Exists && !newResult.Exists) store.Write(newResult.Path, result.Fields.Merge(new() { ["uid"] = newId }));
        }
    }

    /// <summary>Removes a player or team from all leaderboards, including those of closed seasons.</summary>
    public static void DeleteAll(Store store, string ownerId)
    {
        foreach (var board in store.Find(new(Collections.Leaderboard))) store.Delete(Leaderboards.GetPath(board.Id, ownerId));
        foreach (var season in store.Find(new(Collections.LeaderboardHistory))) store.Delete(new(Collections.GetTopItems(season.Id), ownerId));
    }

    /// <summary>Updates a team's leaderboard entry, if there is one, after a change of the team. Pass null if the team was deleted.</summary>
    public static void UpdateTeamEntry(Store store, string guildId, Fields? guild)
    {
        var entry = store.Read(Leaderboards.GetPath(Leaderboards.Teams, guildId));
        if (!entry.Exists) return;
        if (guild is null)
        {
            store.Delete(entry.Path);
            return;
        }
        var totalLevel = Guilds.GetTotalLevel(guild);
        if (totalLevel != entry.Fields.GetLong("value")) store.Merge(entry.Path, new() { ["value"] = totalLevel, ["pushedAt"] = Marker.Now });
    }

    /// <summary>The rank in the answer is 0 for the best entry, and -1 if there is no entry.</summary>
    public static Fields GetRank(Caller caller, Fields arguments)
    {
        var board = GetLeaderboard(caller, arguments);
        var rank = FindEntry(caller, board, arguments) is { } entry
            ? ComputeRank(caller.Store, GetScope(caller, board, arguments, entry), board, entry) : -1;
        return new() { ["currentRank"] = rank };
    }

    public static Fields GetEntriesAround(Caller caller, Fields arguments)
    {
        var board = GetLeaderboard(caller, arguments);
        if (FindEntry(caller, board, arguments) is not { } entry) return new() { ["aroundPlayers"] = new List<object?>() };
        var count = (int)Math.Clamp(arguments.GetLong("count", 1), 1, MaxRequestedEntries);
        var scope = GetScope(caller, board, arguments, entry);
        List<Document> FindNext(bool isBetter) => caller.Store.Find(Sort(scope, board, isBetter) with { After = entry, Limit = count - 1 });
        var betterEntries = FindNext(isBetter: true);
        List<Document> nearbyEntries = [.. Enumerable.Reverse(betterEntries), entry, .. FindNext(isBetter: false)];
        var firstIndex = Math.Clamp(betterEntries.Count - (count - 1) / 2, 0, Math.Max(0, nearbyEntries.Count - count));
        var firstRank = ComputeRank(caller.Store, scope, board, entry) - betterEntries.Count + firstIndex;
        return new() { ["aroundPlayers"] = CreateRankedEntries(caller.Store, board, [.. nearbyEntries.Skip(firstIndex).Take(count)], firstRank) };
    }

    public static Fields GetTop(Caller caller, Fields arguments)
    {
        var board = GetLeaderboard(caller, arguments);
        var scope = QueryEntries(caller.Store, board);
        if (arguments.GetString("filterValue", "all") is var countryOrAll && countryOrAll != "all") scope = scope.Where("filterValue", countryOrAll);
        return new()
        {
            ["topRanks"] = CreateRankedEntries(
                caller.Store, board, caller.Store.Find(Sort(scope, board) with { Limit = (int)board.Fields.GetLong("topItemsLimit") }), 0),
        };
    }

    /// <summary>Returns a query for the current entries of a leaderboard.</summary>
    public static Query QueryEntries(Store store, Document board) =>
        new Query(Collections.Rank).Where("leaderboardId", Seasons.GetEntryGroupId(store, board));

    public static Query Sort(Query scope, Document board, bool isReversed = false)
    {
        var isHighFirst = board.Fields.GetString("sorting") != "asc";
        return scope.OrderBy("value", isHighFirst != isReversed).OrderBy("pushedAt", isReversed);
    }

    static Document GetLeaderboard(Caller caller, Fields arguments)
    {
        var board = caller.Store.Read(new(Collections.Leaderboard, arguments.GetString("leaderboardId")));
        return board.Exists ? board : throw new RequestRejectedException("There is no such ranking");
    }

    static long Aggregate(string aggregation, long previousValue, long sentValue) => aggregation switch
    {
        "minimum" => Math.Min(previousValue, sentValue),
        "maximum" => Math.Max(previousValue, sentValue),
        "sum" => Math.Min(previousValue + sentValue, int.MaxValue),
        _ => sentValue,
    };

    static string GetCountry(Fields arguments, Fields userOrGuild) => TextSanitizer.CleanCountry(
        arguments.GetString("filterValue") is { Length: > 0 } sentCountry ? sentCountry : userOrGuild.GetString("country"));

    /// <summary>Returns the entry of the player or team in "uid", by default that of the caller or their team. Null if there is none.</summary>
    static Document? FindEntry(Caller caller, Document board, Fields arguments)
    {
        var ownerId = arguments.GetString("uid") is { Length: > 0 } uid ? uid : board.Fields.GetBool("isGuild") ? caller.GuildId : caller.Id;
        return Ids.IsValid(ownerId) && caller.Store.Read(Leaderboards.GetPath(board.Id, ownerId)) is { Exists: true } entry
            && entry.Fields.GetString("leaderboardId") == Seasons.GetEntryGroupId(caller.Store, board) ? entry : null;
    }

    /// <summary>Returns a query for the entries to compare with the given one: all, or only those from the same country.</summary>
    static Query GetScope(Caller caller, Document board, Fields arguments, Document entry)
    {
        var scope = QueryEntries(caller.Store, board);
        return arguments.GetBool("filtered") ? scope.Where("filterValue", entry.Fields.GetString("filterValue")) : scope;
    }

    /// <summary>Returns 0 for the best entry.</summary>
    static long ComputeRank(Store store, Query scope, Document board, Document entry)
    {
        var value = entry.Fields.GetLong("value");
        var betterQuery = scope.Where("value", board.Fields.GetString("sorting") == "asc" ? Comparison.Less : Comparison.Greater, value);
        var earlierQuery = scope.Where("value", value).Where("pushedAt", Comparison.Less, entry.Fields["pushedAt"]);
        return store.Count(betterQuery) + store.Count(earlierQuery);
    }

    /// <summary>Converts entries to the fields that clients receive. The first entry gets the given rank.</summary>
    static List<object?> CreateRankedEntries(Store store, Document board, IReadOnlyList<Document> entries, long nextRank) =>
        RankNames.AddTo(store, entries).Select(entry => (object?)entry.Merge(new()
        {
            ["leaderboardId"] = board.Id,
            ["currentRank"] = nextRank++,
            ["pushedAt"] = Marker.Delete,
            ["ttl"] = Marker.Delete,
        })).ToList();
}
