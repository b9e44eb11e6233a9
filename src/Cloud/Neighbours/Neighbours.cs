namespace Trillium.Cloud;

/// <summary>Simulated players, called neighbours, who fill leaderboards and teams while there are few real players.</summary>
static class Neighbours
{
    /// <summary>Maximum number of neighbours created or updated in one transaction, so that no player waits long.</summary>
    const int BatchSize = 15;
    /// <summary>Maximum number of teams that the neighbours create, and of neighbours in the first team.</summary>
    const int MaxTeams = 25, FirstTeamSize = 50;
    /// <summary>Highest level of a new neighbour, and lowest level of a neighbour in a team: the game lets nobody join a team earlier.</summary>
    const int MaxInitialLevel = 400, MinMemberLevel = 21;

    /// <summary>Above this level, a neighbour needs more and more wins for the next one, so that players can overtake it. There is no highest level:
    /// sooner or later all neighbours would have it.</summary>
    const int MaxFullPaceLevel = 100;

    /// <summary>Number of regular players in a team, and in the whole cloud, at which neighbours begin to leave.</summary>
    const int EnoughPlayersInTeam = 10, EnoughPlayers = 200;

    /// <summary>With fewer regular players than this, neighbours return. Lower than <see cref="EnoughPlayers"/>, so that they do not come and
    /// go.</summary>
    const int MinPlayers = 100;

    static readonly DocumentPath statePath = new(Collections.HostState, "town");

    const int StarsPerLevel = 20;

    /// <summary>Minimum time between two updates of a neighbour, and maximum time for which one update adds levels.</summary>
    static readonly TimeSpan updateInterval = TimeSpan.FromHours(8), maxElapsed = TimeSpan.FromDays(60);
    /// <summary>Styles of speaking in the chat. Each neighbour has one.</summary>
    static readonly string[] voices = ["brief", "chatty", "shy", "funny", "old"];
    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX", "TR", "ID", "PH", "VN", "IT", "ES", "PL", "SE", "NL", "CA",
        "AU", "KR"];

    public static DocumentPath GetPath(string id) => new(Collections.Neighbour, id);

    /// <summary>Whether <see cref="Update"/> has something to do.</summary>
    public static bool IsUpdateDue(Store store, CloudSettings settings)
    {
        var state = store.Read(statePath).Fields;
        return CountMissing(state, settings) > 0 || IsReviewDue(store, state) || FindDue(store, 1).Count > 0;
    }

    /// <summary>Creates, updates or removes some neighbours.</summary>
    public static void Update(Store store, CloudSettings settings)
    {
        var state = store.Read(statePath).Fields;
        if (IsReviewDue(store, state)) state = Review(store, state);
        if (Math.Min(CountMissing(state, settings), BatchSize) is > 0 and var count)
        {
            var (createdCount, names) = ((int)state.GetLong("people"), TextResources.Read("given-names"));
            for (var i = createdCount; i < createdCount + count; i++) Create(store, settings, i, names);
            store.Merge(statePath, new() { ["people"] = (long)createdCount + count });
            return;
        }
        foreach (var neighbour in FindDue(store, BatchSize))
            UpdateOne(new(store, settings, neighbour.Id), neighbour.Fields, state.GetBool("isCrowded"));
    }

    /// <summary>Returns how many neighbours still have to be created.</summary>
    /// <param name="state">Contains how many neighbours were left when the cloud last began to replace deleted ones ("stayed"), and how many it has
    /// created since ("people").</param>
    static int CountMissing(Fields state, CloudSettings settings) =>
        settings.MaxNeighbours - (int)(state.GetLong("people") + state.GetLong("stayed"));

    static bool IsReviewDue(Store store, Fields state) => !store.IsRecent(state.GetTimestamp("reviewedAt"), updateInterval);

    /// <summary>Decides whether neighbours leave, because there are enough real players, or return. Returns the new state.</summary>
    static Fields Review(Store store, Fields state)
    {
        var change = new Fields { ["reviewedAt"] = store.Now };
        // The first review decides nothing, because an earlier version may not have recorded which players are active.
        if (state.ContainsKey("reviewedAt"))
        {
            var neighbourCount = store.Count(new(Collections.Neighbour));
            var wereNeighboursDeleted = neighbourCount < state.GetLong("people") + state.GetLong("stayed");
            var hasEnoughPlayers = PlayerActivity.HasActiveRegulars(store, wereNeighboursDeleted ? MinPlayers : EnoughPlayers);
            change["isCrowded"] = hasEnoughPlayers;
            if (wereNeighboursDeleted && !hasEnoughPlayers) (change["people"], change["stayed"]) = (0, neighbourCount);
        }
        return store.Merge(statePath, change).Fields;
    }

    static List<Document> FindDue(Store store, int limit) => store.Find(
        new Query(Collections.Neighbour).Where("livedAt", Comparison.Less, Timestamp.From(store.UtcNow - updateInterval)) with { Limit = limit });

    /// <summary>Moves neighbours to a country with few players, first those who are not needed elsewhere.</summary>
    public static void MoveToCountry(ScheduledAction action)
    {
        var (store, country) = (action.Store, action.Details.GetString("country"));
        var entryCount = NeighbourSchedule.FindSomeCountryEntries(store, country).Count;
        var movers = store.Find(new(Collections.Neighbour)).GroupBy(neighbour => neighbour.Fields.GetString("country"))
            .Where(group => group.Key != country).SelectMany(GetMovers).OrderByDescending(mover => mover.Remaining)
            .TakeWhile((mover, index) => mover.Remaining > entryCount + index).Take(NeighbourSchedule.MinEntriesPerCountry - entryCount).ToList();
        foreach (var (mover, _) in movers)
        {
            store.Merge(mover.Path, new() { ["country"] = country });
            UpdateProfile(action.CreateCaller(mover.Id), new() { ["country"] = country });
        }

        // Returns the neighbours in a country, each with the number of players and neighbours who would remain there.
        IEnumerable<(Document Neighbour, int Remaining)> GetMovers(IGrouping<string, Document> neighbours)
        {
            var countryEntryCount = neighbours.Key.Length == 0 ? int.MaxValue : CountEntries(neighbours.Key, neighbours.Count());
            return neighbours.Select((neighbour, index) => (neighbour, countryEntryCount - 1 - index));
        }

        // Returns the number of players and neighbours in a country; a very large number if the country does not need its neighbours, so that they
        // move early.
        int CountEntries(string otherCountry, int neighbourCount)
        {
            var entries = NeighbourSchedule.FindSomeCountryEntries(store, otherCountry, neighbourCount);
            var players = entries.Select(entry => entry.Fields.GetString("uid")).Where(id => !Ids.IsNeighbour(id)).ToList();
            return players.Count < NeighbourSchedule.MinEntriesPerCountry && players.Exists(id => PlayerActivity.WasRecentlyActive(store, id))
                ? entries.Count : int.MaxValue / 2;
        }
    }

    /// <summary>Returns a neighbour to add to the team, if necessary one taken out of another team. Null if there is none.</summary>
    public static Caller? RecruitForTeam(ScheduledAction action)
    {
        var minLevel = Math.Max(MinMemberLevel, Guilds.GetRequiredLevel(action.Guild.Fields));
        var candidates = action.Store.Find(new Query(Collections.Neighbour).Where("level", Comparison.GreaterOrEqual, minLevel) with { Limit = 1000 })
            .OrderBy(_ => action.Random.Next()).Select(neighbour => action.CreateCaller(neighbour.Id)).ToList();
        if (candidates.Find(neighbour => Guilds.GetJoinError(neighbour, action.Guild, neighbour.Id) is null) is { } candidate) return candidate;
        var team = new TeamActivity(action.Store, action.Guild.Fields);
        var member = candidates.DistinctBy(neighbour => neighbour.GuildId)
            .Where(neighbour => neighbour.GuildId.Length > 0 && neighbour.GuildId != action.Guild.Id)
            .Select(neighbour => (Neighbour: neighbour, Team: new TeamActivity(action.Store, Guilds.GetOwn(neighbour).Fields)))
            .Where(other => other.Team.CanSpareNeighbour(team)).OrderBy(other => other.Team.NeedsNeighbours).ThenBy(other => other.Team.LastSeen)
            .Select(other => other.Neighbour).FirstOrDefault();
        if (member is not null) LeaveTeam(member);
        return member;
    }

    /// <summary>Takes a neighbour out of its team. Another one may join when a player of the team returns.</summary>
    static void LeaveTeam(Caller neighbour)
    {
        var guildId = neighbour.GuildId;
        Call(neighbour, "leaveGuild", []);
        NeighbourSchedule.AddVacancy(neighbour.Store, guildId);
    }

    /// <summary>Creates a neighbour. The index determines for which team, if any.</summary>
    static void Create(Store store, CloudSettings settings, int index, List<string[]> names)
    {
        // The seed is the same for all neighbours, so that each call calculates the same team sizes.
        var teamSizeRandom = new Random(settings.MaxNeighbours);
        var teamIndex = 0;
        var firstIndexInTeam = 0;
        for (var size = FirstTeamSize; teamIndex < MaxTeams && index >= firstIndexInTeam + size; size = teamSizeRandom.Next(4, 21))
        {
            firstIndexInTeam += size;
            teamIndex++;
        }
        var random = new Random(index);
        var id = "n" + DeviceKey.Hash($"{index} {store.NextTimestamp}");
        var neighbour = new Caller(store, settings, id);
        var hasNoTeam = teamIndex == MaxTeams;
        var country = hasNoTeam ? "" : index % 12 == 0 && settings.Region.Length > 0 ? settings.Region : countries[random.Next(countries.Length)];
        string name;
        do name = names[random.Next(names.Count)][0];
        while (!TextClassifier.IsAllowedName(name));
        UpdateProfile(neighbour, new() { ["displayName"] = name, ["firebaseUserId"] = id, ["country"] = country });

        var teamData = hasNoTeam ? null : TextResources.Read("teams")[teamIndex];
        var minLevel = teamData is null ? 1 : Math.Max(MinMemberLevel, int.Parse(teamData[3]));
        var level = Math.Min(minLevel + (int)(-Math.Log(1 - random.NextDouble()) * 40), MaxInitialLevel);
        var levelsPerDay = random.NextDouble() * 3;
        store.Write(GetPath(id), new()
        {
            ["voice"] = voices[random.Next(voices.Length)],
            ["pace"] = levelsPerDay,
            ["country"] = country,
            ["level"] = (long)level,
            ["livedAt"] = store.Now,
        });
        Push(neighbour, level);
        PushStars(neighbour, GetWinCountThisMonth(neighbour, levelsPerDay, random), random);
        if (teamData is null) return;
        if (index == firstIndexInTeam)
        {
            // When neighbours return, the team may still exist, because players have stayed in it.
            var existing = store.Find(new Query(Collections.Guild).Where("searchName", TextNormalizer.Normalize(teamData[0])) with { Limit = 100 })
                .Find(guild => Ids.IsNeighbour(guild.Fields.GetString("founder")));
            store.Merge(statePath, new()
            {
                ["team"] = existing?.Id ?? Call(neighbour, "createGuild", new()
                {
                    ["name"] = teamData[0], ["description"] = teamData[1], ["badgeId"] = teamData[2], ["levelRequire"] = teamData[3],
                    ["isPublic"] = true, ["country"] = country,
                }).GetString("id"),
            });
        }
        if (neighbour.GuildId.Length == 0)
        {
            var guild = store.Read(new(Collections.Guild, store.Read(statePath).Fields.GetString("team")));
            // Players may have taken the last places or raised the required level.
            if (Guilds.GetJoinError(neighbour, guild, id) is not null || !guild.Fields.GetBool("isPublic")) return;
            Call(neighbour, "sendGuildApplication", new() { ["guildId"] = guild.Id });
        }
        PushTeam(neighbour);
    }

    /// <summary>Updates the neighbour's level and leaderboard entries. A neighbour that its team does not need may leave the team or be
    /// deleted.</summary>
    static void UpdateOne(Caller neighbour, Fields fields, bool hasEnoughPlayers)
    {
        var store = neighbour.Store;
        var elapsed = store.UtcNow - fields.GetTimestamp("livedAt")!.Value.Time;
        if (neighbour.GuildId.Length > 0)
        {
            var team = new TeamActivity(store, Guilds.GetOwn(neighbour).Fields);
            if (hasEnoughPlayers && !team.NeedsNeighbours)
            {
                LeaveTeam(neighbour);
                Accounts.Delete(neighbour, []);
                store.Delete(GetPath(neighbour.Id));
                return;
            }
            // Stay in a team whose players are away: they may return. Other teams can take its neighbours if they need them.
            if (team.RegularPlayerCount >= EnoughPlayersInTeam || team.IsAbandoned) LeaveTeam(neighbour);
            else if (team.ActivePlayerCount > 0) NeighbourSchedule.StartRoutine(store, neighbour.GuildId);
        }
        var random = store.NewRandom();
        var winCount = GetWinCount(fields.GetDouble("pace"), elapsed < maxElapsed ? elapsed : maxElapsed, random);
        var level = fields.GetLong("level");
        level += (int)(winCount * (double)MaxFullPaceLevel / Math.Max(level, MaxFullPaceLevel) + random.NextDouble());
        store.Merge(GetPath(neighbour.Id), new() { ["level"] = level, ["livedAt"] = store.Now });
        Push(neighbour, level);
        PushStars(neighbour, Math.Min(winCount, GetWinCountThisMonth(neighbour, fields.GetDouble("pace"), random)), random);
        if (neighbour.GuildId.Length > 0) PushTeam(neighbour);
    }

    public static Fields Call(Caller neighbour, string function, Fields arguments) => (Fields)Functions.All[function].Execute(neighbour, arguments)!;

    static void UpdateProfile(Caller neighbour, Fields fields) =>
        DocumentOperations.Merge(neighbour, new() { ["path"] = $"{Collections.User}/{neighbour.Id}", ["fields"] = fields });

    /// <summary>Sends a value of a neighbour or its team to a leaderboard: the total, but only the new ones of stars. Does nothing if the neighbour
    /// or team is banned.</summary>
    static void Push(Caller neighbour, long value, string board = Leaderboards.Players)
    {
        if (BanList.Leaderboards.Contains(neighbour.Store, board == Leaderboards.Teams ? neighbour.GuildId : neighbour.Id)) return;
        Call(neighbour, "pushLeaderboardData", new() { ["leaderboardId"] = board, ["value"] = value, ["expireTime"] = maxElapsed.TotalSeconds * 3 });
    }

    /// <summary>Returns the number of levels won in this time, rounded up or down at random.</summary>
    static int GetWinCount(double levelsPerDay, TimeSpan time, Random random) => (int)(levelsPerDay * time.TotalDays + random.NextDouble());

    /// <summary>Estimates the number of levels won since the month began, for the monthly leaderboard of stars.</summary>
    static int GetWinCountThisMonth(Caller neighbour, double levelsPerDay, Random random) =>
        GetWinCount(levelsPerDay, neighbour.Store.UtcNow - neighbour.Settings.GetSeasonStart(neighbour.Store.UtcNow), random);

    static void PushStars(Caller neighbour, int winCount, Random random)
    {
        if (winCount > 0) Push(neighbour, winCount * StarsPerLevel - random.Next(StarsPerLevel / 2), Leaderboards.Stars);
    }

    static void PushTeam(Caller neighbour) => Push(neighbour, Guilds.GetTotalLevel(Guilds.GetOwn(neighbour).Fields), Leaderboards.Teams);
}
