namespace Trillium.Cloud;

/// <summary>Schedules actions of neighbours, the simulated players, such as replies to a player.</summary>
static class NeighbourSchedule
{
    /// <summary>Number of members up to which neighbours fill small teams. Inactive players do not count.</summary>
    public const int MinTeamSize = 6;

    const int MaxDueActions = 10;

    /// <summary>With fewer entries the leaderboard of a country would look empty.</summary>
    public const int MinEntriesPerCountry = 15;

    /// <summary>Limits the scheduled messages and acceptances in a team, because too many could delay actions in other teams.</summary>
    const int MaxPendingPerKind = 20;

    /// <summary>Additional delay for each message that is already scheduled, so that neighbours do not all write at once.</summary>
    const double MinutesPerPendingMessage = 0.15;

    static readonly TimeSpan moveCooldown = TimeSpan.FromDays(1);

    /// <summary>Country codes, without the last entry of the list, which stands for all other countries.</summary>
    static readonly Lazy<HashSet<string>> countries = new(() => [.. TextResources.Read("countries").SkipLast(1).Select(country => country[0])]);

    /// <summary>Returns the path of the document that records what neighbours have said in a team.</summary>
    public static DocumentPath GetChatStatePath(string guildId) => new(Collections.TeamChatState, guildId);

    /// <summary>Schedules an action. ScheduledAction lists the handlers by kind.</summary>
    public static void Add(Store store, string kind, string guildId, double delayMinutes, Fields? details = null) =>
        Write(store, kind, guildId, new Fields { ["at"] = GetDueTime(store, delayMinutes) }.Merge(details ?? []));

    public static List<Document> FindDue(Store store) => store.Find(
        new Query(Collections.ScheduledAction).Where("at", Comparison.LessOrEqual, Timestamp.From(store.UtcNow)) with { Limit = MaxDueActions });

    /// <summary>Call this when a team is deleted.</summary>
    public static void DeleteAll(Store store, string guildId)
    {
        store.Delete(GetChatStatePath(guildId));
        store.DeleteAll(QueryActions(guildId));
    }

    /// <summary>Schedules a chat message of a neighbour, unless too many are waiting.</summary>
    public static void AddMessage(Store store, string guildId, string situation, string addresseeId, double delayMinutes, string speakerId = "")
    {
        var pendingCount = store.Count(QueryActions(guildId, "say"));
        if (pendingCount >= MaxPendingPerKind) return;
        Add(store, "say", guildId, delayMinutes + pendingCount * MinutesPerPendingMessage,
            new() { ["situation"] = situation, ["to"] = addresseeId, ["speaker"] = speakerId });
    }

    /// <summary>Starts the regular messages of neighbours in a team.</summary>
    public static void StartRoutine(Store store, string guildId)
    {
        if (store.Count(QueryActions(guildId, "day")) == 0) Add(store, "day", guildId, 30 + store.NewRandom().NextDouble() * 60);
    }

    /// <summary>Schedules a greeting for a player who has joined a team, and neighbours who join it if the player has founded it or all others are
    /// gone.</summary>
    public static void AddWelcome(Store store, string guildId, string playerId, bool isFounder)
    {
        if (Ids.IsNeighbour(playerId)) return;
        var random = store.NewRandom();
        if (isFounder)
            for (var i = 0; i < MinTeamSize - 1; i++) Add(store, "join", guildId, GetJoinDelay(random, i));
        else
        {
            AddMessage(store, guildId, "welcome", playerId, 0.2 + random.NextDouble() * 0.6);
            FillVacancies(store, guildId);
        }
        StartRoutine(store, guildId);
    }

    /// <summary>Records that a team lacks a neighbour, as a scheduled action without a time. <see cref="FillVacancies(Store, string)"/> sets the
    /// time.</summary>
    public static void AddVacancy(Store store, string guildId)
    {
        if (store.Read(new(Collections.Guild, guildId)).Exists && store.Count(QueryActions(guildId, "join")) < MinTeamSize - 1)
            Write(store, "join", guildId, []);
    }

    /// <summary>Schedules neighbours to join an active player's team or move to the player's country, if needed.</summary>
    /// <param name="isFirstAfterUpgrade">Whether this is the player's first return since an upgrade from a version that did not record
    /// vacancies.</param>
    public static void FillVacancies(Caller player, bool isFirstAfterUpgrade)
    {
        var (store, guildId) = (player.Store, player.GuildId);
        FillCountry(player, player.User.GetString("country"));
        if (guildId.Length == 0 || player.Settings.MaxNeighbours == 0) return;
        if (isFirstAfterUpgrade && !Members.GetAll(store.Read(new(Collections.Guild, guildId)).Fields)
            .Any(member => Ids.IsNeighbour(member.GetString("uid"))))
            for (var i = 1; i < MinTeamSize; i++) AddVacancy(store, guildId);
        FillVacancies(store, guildId);
    }

    /// <summary>Schedules neighbours to take vacant places in a team, if it has too few active members.</summary>
    static void FillVacancies(Store store, string guildId)
    {
        var joinActions = store.Find(QueryActions(guildId, "join")).ToLookup(action => action.Fields.ContainsKey("at"));
        if (!joinActions.Contains(false)) return;
        var random = store.NewRandom();
        var team = new TeamActivity(store, store.Read(new(Collections.Guild, guildId)).Fields);
        var missingCount = MinTeamSize - team.ActiveMemberCount - joinActions[true].Count();
        foreach (var (i, vacancy) in joinActions[false].Take(missingCount).Index())
            store.Merge(vacancy.Path, new() { ["at"] = GetDueTime(store, GetJoinDelay(random, i)) });
        StartRoutine(store, guildId);
    }

    /// <summary>May schedule a neighbour's reply to a player's message.</summary>
    public static void AddReply(Caller caller, string message)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.MaxNeighbours == 0) return;
        var (store, guildId) = (caller.Store, caller.GuildId);
        // Cancel conversations between neighbours: the player comes first.
        foreach (var action in store.Find(QueryActions(guildId, "say")))
            if (action.Fields.GetBool("isTalk")) store.Delete(action.Path);
        var situation = TextClassifier.GetSituation(message);
        var playerCount = Members.GetAll(store.Read(new(Collections.Guild, guildId)).Fields)
            .Count(member => !Ids.IsNeighbour(member.GetString("uid")));
        var random = store.NewRandom();
        // The more players a team has, the less often neighbours reply, except to questions about themselves and to signs of distress.
        if (situation is "answer-real" or "answer-who" or "answer-danger" or "answer-sad" || random.Next(Math.Max(1, playerCount)) == 0)
            AddMessage(store, guildId, situation, caller.Id, 0.05 + random.NextDouble() * 0.1);
    }

    /// <summary>Schedules gifts for a player's request.</summary>
    /// <param name="requestId">The id of the chat message with the request.</param>
    public static void AddGifts(Caller caller, string requestId)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.MaxNeighbours == 0) return;
        var random = caller.Store.NewRandom();
        // The first gift is due within three minutes, each further one within about 90 minutes of the previous one.
        var delayMinutes = 0.0;
        for (var remainingGifts = 1 + random.Next(caller.Settings.MaxGiftsPerRequest); remainingGifts > 0; remainingGifts--)
            Add(caller.Store, "give", caller.GuildId, delayMinutes += 1 + random.NextDouble() * (delayMinutes < 1 ? 2 : 90),
                new() { ["ask"] = requestId, ["to"] = caller.Id });
    }

    /// <summary>Schedules a message of thanks if the recipient of the gift is a neighbour.</summary>
    public static void AddThanks(Caller giver, string recipientId)
    {
        if (Ids.IsNeighbour(recipientId) && !Ids.IsNeighbour(giver.Id))
            AddMessage(giver.Store, giver.GuildId, "thanks", giver.Id, 0.1 + giver.Store.NewRandom().NextDouble(), recipientId);
    }

    /// <summary>Schedules a neighbour's acceptance: of an invitation, or of an application if the neighbour is the team's admin.</summary>
    public static void AddAcceptance(Store store, Document guild, string playerId, bool isInvited)
    {
        var kind = isInvited ? "accept" : "admit";
        if (Ids.IsNeighbour(isInvited ? playerId : Members.GetAdminId(guild.Fields)) && store.Count(QueryActions(guild.Id, kind)) < MaxPendingPerKind)
            Add(store, kind, guild.Id, 0.2 + store.NewRandom().NextDouble(), new() { ["to"] = playerId });
    }

    /// <summary>Schedules neighbours to move to a player's country if its leaderboard has too few entries.</summary>
    public static void FillCountry(Caller caller, string country)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.MaxNeighbours == 0 || !countries.Value.Contains(country)) return;
        if (FindSomeCountryEntries(caller.Store, country).Count == MinEntriesPerCountry) return;
        // Allow this once a day: otherwise players could move all neighbours around by changing their country again and again.
        if (caller.Store.IsRecent(caller.Store.Read(caller.RecentActionsPath).Fields.GetTimestamp("visited"), moveCooldown)) return;
        caller.Store.Merge(caller.RecentActionsPath, new() { ["visited"] = caller.Store.Now });
        // This action concerns no team, but the field for the team has to contain a valid id.
        Add(caller.Store, "visit", guildId: caller.Id, delayMinutes: 0, new() { ["country"] = country });
    }

    /// <summary>Returns some entries from the leaderboard of a country, in no particular order.</summary>
    public static List<Document> FindSomeCountryEntries(Store store, string country, int extraCount = 0) => store.FindAny(
        new Query(Collections.Rank).Where("leaderboardId", Leaderboards.Players).Where("filterValue", country), MinEntriesPerCountry + extraCount);

    static void Write(Store store, string kind, string guildId, Fields details) => store.Write(
        new(Collections.ScheduledAction, Ids.Create(store.NextTimestamp)), new Fields { ["what"] = kind, ["guild"] = guildId }.Merge(details));

    static Timestamp GetDueTime(Store store, double delayMinutes) => Timestamp.From(store.UtcNow + TimeSpan.FromMinutes(delayMinutes));

    /// <summary>In minutes.</summary>
    static double GetJoinDelay(Random random, int index) => 1 + random.NextDouble() + index * (5 + random.NextDouble() * 20);

    static Query QueryActions(string guildId) => new Query(Collections.ScheduledAction).Where("guild", guildId);

    static Query QueryActions(string guildId, string kind) => QueryActions(guildId).Where("what", kind);
}
