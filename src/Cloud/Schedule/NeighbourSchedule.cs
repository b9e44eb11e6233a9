namespace Trillium.Cloud;

/// <summary>Scheduled actions of neighbours, the simulated players. Most of them respond to a player. They are stored, so each is executed once,
/// whichever process runs the cloud.</summary>
static class NeighbourSchedule
{
    /// <summary>Neighbours join smaller teams until they have this many members.</summary>
    public const int MinTeamSize = 6;

    const int BatchSize = 10;

    /// <summary>With fewer players the leaderboard of a country would look empty.</summary>
    public const int MinPlayersPerCountry = 15;

    /// <summary>Limit per team, so that a flood of requests does not keep neighbours from other teams.</summary>
    const int MaxPendingPerKind = 20;

    /// <summary>Minimum time between two messages, as if people were writing them.</summary>
    const double MinutesBetweenMessages = 0.15;

    static readonly TimeSpan moveCooldown = TimeSpan.FromDays(1);

    /// <summary>Without the last entry, which stands for all other countries.</summary>
    static readonly Lazy<HashSet<string>> countries = new(() => [.. TextResources.Read("countries").SkipLast(1).Select(country => country[0])]);

    /// <summary>Returns the document that records what neighbours have said in a team.</summary>
    public static DocumentPath GetChatStatePath(string guildId) => new(Collections.TeamChatState, guildId);

    /// <summary>Schedules an action. ScheduledAction lists the handlers by kind.</summary>
    public static void Add(Store store, string kind, string guildId, double minutes, Fields? details = null) =>
        Write(store, kind, guildId, new Fields { ["at"] = GetTime(store, minutes) }.Merge(details ?? []));

    public static List<Document> FindDue(Store store) => store.Find(
        new Query(Collections.ScheduledAction).Where("at", Comparison.LessOrEqual, Timestamp.From(store.UtcNow)) with { Limit = BatchSize });

    /// <summary>Call this when a team is deleted.</summary>
    public static void DeleteAll(Store store, string guildId)
    {
        store.Delete(GetChatStatePath(guildId));
        foreach (var action in store.Find(QueryTeam(guildId))) store.Delete(action.Path);
    }

    /// <summary>Schedules a message of a neighbour, after all others that are pending.</summary>
    public static void AddMessage(Store store, string guildId, string situation, string to, double minutes, string speaker = "")
    {
        var pending = store.Count(QueryTeam(guildId, "say"));
        if (pending >= MaxPendingPerKind) return;
        Add(store, "say", guildId, minutes + pending * MinutesBetweenMessages,
            new() { ["situation"] = situation, ["to"] = to, ["speaker"] = speaker });
    }

    /// <summary>Starts the daily messages of neighbours in a team, if they are not running. They end when no player is left.</summary>
    public static void StartRoutine(Store store, string guildId)
    {
        if (store.Count(QueryTeam(guildId, "day")) == 0) Add(store, "day", guildId, 30 + store.NewRandom().NextDouble() * 60);
    }

    /// <summary>Call this when a player has joined or founded a team.</summary>
    public static void AddWelcome(Store store, string guildId, string id, bool isFounder)
    {
        if (Ids.IsNeighbour(id)) return;
        var random = store.NewRandom();
        if (!isFounder) AddMessage(store, guildId, "welcome", id, 0.2 + random.NextDouble() * 0.6);
        else
            for (var i = 0; i < MinTeamSize - 1; i++) Add(store, "join", guildId, GetJoinDelay(random, i));
        StartRoutine(store, guildId);
    }

    /// <summary>Call this when a team lacks a neighbour: one joins when a player of the team is here again.</summary>
    public static void AddVacancy(Store store, string guildId)
    {
        if (store.Read(new(Collections.Guild, guildId)).Exists && store.Count(QueryTeam(guildId, "join")) < MinTeamSize - 1)
            Write(store, "join", guildId, []);
    }

    /// <summary>Call this when a player is here again. Schedules neighbours for vacancies in a small team, and for the leaderboard of the player's
    /// country if it has too few entries.</summary>
    /// <param name="isFirst">Whether this is the first time since an earlier version, which did not record vacancies.</param>
    public static void AddReturn(Caller player, bool isFirst)
    {
        var (store, guildId) = (player.Store, player.GuildId);
        AddMove(player, player.User.GetString("country"));
        if (guildId.Length == 0 || player.Settings.Neighbours == 0) return;
        var guild = store.Read(new(Collections.Guild, guildId)).Fields;
        if (isFirst && !Members.GetAll(guild).Any(member => Ids.IsNeighbour(member.GetString("uid"))))
            for (var i = 1; i < MinTeamSize; i++) AddVacancy(store, guildId);
        var joins = store.Find(QueryTeam(guildId, "join")).ToLookup(action => action.Fields.ContainsKey("at"));
        if (!joins.Contains(false)) return;
        var random = store.NewRandom();
        foreach (var (i, vacancy) in joins[false].Take(MinTeamSize - new TeamActivity(store, guild).Size - joins[true].Count()).Index())
            store.Merge(vacancy.Path, new() { ["at"] = GetTime(store, GetJoinDelay(random, i)) });
        StartRoutine(store, guildId);
    }

    /// <summary>Schedules a reply to a player's message.</summary>
    public static void AddReply(Caller caller, string message)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0) return;
        var (store, guildId) = (caller.Store, caller.GuildId);
        // Cancel conversations between neighbours: the player comes first.
        foreach (var action in store.Find(QueryTeam(guildId, "say")))
            if (action.Fields.GetBool("isTalk")) store.Delete(action.Path);
        var situation = TextClassifier.GetSituation(message);
        var players = Members.GetAll(store.Read(new(Collections.Guild, guildId)).Fields).Count(member => !Ids.IsNeighbour(member.GetString("uid")));
        var random = store.NewRandom();
        // The more players there are, the less often neighbours reply. Some messages always get a reply: questions whether neighbours are real, and
        // signs of distress.
        if (situation is "answer-real" or "answer-who" or "answer-danger" or "answer-sad" || random.Next(Math.Max(1, players)) == 0)
            AddMessage(store, guildId, situation, caller.Id, 0.05 + random.NextDouble() * 0.1);
    }

    /// <summary>Schedules gifts for a player's request.</summary>
    /// <param name="requestId">The id of the message.</param>
    public static void AddGifts(Caller caller, string requestId)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0) return;
        var random = caller.Store.NewRandom();
        // The first gift comes soon, and five are rare.
        var minutes = 0.0;
        for (var gifts = 1 + random.Next(caller.Settings.MaxGifts); gifts > 0; gifts--)
            Add(caller.Store, "give", caller.GuildId, minutes += 1 + random.NextDouble() * (minutes < 1 ? 2 : 90),
                new() { ["ask"] = requestId, ["to"] = caller.Id });
    }

    /// <summary>Schedules thanks if the gift was for a neighbour.</summary>
    public static void AddThanks(Caller giver, string id)
    {
        if (Ids.IsNeighbour(id) && !Ids.IsNeighbour(giver.Id))
            AddMessage(giver.Store, giver.GuildId, "thanks", giver.Id, 0.1 + giver.Store.NewRandom().NextDouble(), id);
    }

    /// <summary>Schedules a neighbour's consent: to an invitation, or to an application if the neighbour is the team's admin.</summary>
    public static void AddAcceptance(Store store, Document guild, string id, bool isInvited)
    {
        var kind = isInvited ? "accept" : "admit";
        if (Ids.IsNeighbour(isInvited ? id : Members.GetAdminId(guild.Fields)) && store.Count(QueryTeam(guild.Id, kind)) < MaxPendingPerKind)
            Add(store, kind, guild.Id, 0.2 + store.NewRandom().NextDouble(), new() { ["to"] = id });
    }

    /// <summary>Schedules neighbours to move to a player's country if its leaderboard has too few entries.</summary>
    public static void AddMove(Caller caller, string country)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0 || !countries.Value.Contains(country)) return;
        if (FindPlayers(caller.Store, country).Count == MinPlayersPerCountry) return;
        // Once a day is enough for a real move. More would let one player move all neighbours around.
        if (caller.Store.Read(caller.RecentActionsPath).Fields.GetTimestamp("visited") is { } lastMove
            && lastMove.Time + moveCooldown > caller.Store.UtcNow)
            return;
        caller.Store.Merge(caller.RecentActionsPath, new() { ["visited"] = Marker.Now });
        // Earlier versions expect a team here.
        Add(caller.Store, "visit", guildId: caller.Id, minutes: 0, new() { ["country"] = country });
    }

    /// <summary>Returns as many entries from the leaderboard of a country as it needs, and some more.</summary>
    public static List<Document> FindPlayers(Store store, string country, int more = 0) => store.FindAny(
        new Query(Collections.Rank).Where("leaderboardId", Leaderboards.Players).Where("filterValue", country), MinPlayersPerCountry + more);

    static void Write(Store store, string kind, string guildId, Fields details) => store.Write(
        new(Collections.ScheduledAction, Ids.Create(store.NextTimestamp)), new Fields { ["what"] = kind, ["guild"] = guildId }.Merge(details));

    static Timestamp GetTime(Store store, double minutes) => Timestamp.From(store.UtcNow + TimeSpan.FromMinutes(minutes));

    /// <summary>Returns the minutes until a neighbour joins. The first one comes within two minutes.</summary>
    static double GetJoinDelay(Random random, int index) => 1 + random.NextDouble() + index * (5 + random.NextDouble() * 20);

    static Query QueryTeam(string guildId) => new Query(Collections.ScheduledAction).Where("guild", guildId);

    static Query QueryTeam(string guildId, string kind) => QueryTeam(guildId).Where("what", kind);
}
