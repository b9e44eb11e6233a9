namespace Trillium.Cloud;

/// <summary>Simulated players, called neighbours, who fill leaderboards and teams until there are enough real players. They use the same functions as
/// clients.</summary>
static class Neighbours
{
    /// <summary>Limits a transaction, so that no player waits long.</summary>
    const int BatchSize = 15;
    const int TeamCount = 25, MaxTeamSize = 50;
    const int MaxLevel = 400, MinMemberLevel = 21;

    /// <summary>With this many real players, neighbours are no longer needed.</summary>
    const int EnoughPlayersInTeam = 10, EnoughPlayersInTown = 200;

    static readonly DocumentPath statePath = new(Collections.State, "town");

    const int StarsPerLevel = 20;

    /// <summary>Players who stay for less time may only be passing through, and do not replace neighbours.</summary>
    static readonly TimeSpan minStay = TimeSpan.FromDays(3);
    static readonly TimeSpan updateInterval = TimeSpan.FromHours(8), maxAbsence = TimeSpan.FromDays(60);
    static readonly string[] voices = ["brief", "chatty", "shy", "funny", "old"];
    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX", "TR", "ID", "PH", "VN", "IT", "ES", "PL", "SE", "NL", "CA",
        "AU", "KR"];

    public static DocumentPath GetPath(string id) => new(Collections.Neighbour, id);

    /// <summary>Whether neighbours have to be created or updated.</summary>
    public static bool IsUpdateDue(Store store, CloudSettings settings) =>
        store.Read(statePath).Fields.GetLong("people") < settings.Neighbours || FindDue(store, 1).Count > 0;

    /// <summary>Creates or updates a batch of neighbours.</summary>
    public static void Update(Store store, CloudSettings settings)
    {
        var created = (int)store.Read(statePath).Fields.GetLong("people");
        if (created < settings.Neighbours)
        {
            var end = Math.Min(created + BatchSize, settings.Neighbours);
            var names = TextResources.Read("given-names");
            for (var i = created; i < end; i++) Create(store, settings, i, names);
            store.Merge(statePath, new() { ["people"] = (long)end });
            return;
        }
        var due = FindDue(store, BatchSize);
        var hasEnoughPlayers = due.Count > 0 && HasEnoughPlayers(store, settings);
        foreach (var neighbour in due) UpdateOne(new(store, settings, neighbour.Id), neighbour.Fields, hasEnoughPlayers);
    }

    /// <summary>Whether there are enough active players: those who won something recently, some days after they had created their account.</summary>
    static bool HasEnoughPlayers(Store store, CloudSettings settings)
    {
        var recentEntries = new Query(Collections.Rank).Where("leaderboardId", Leaderboards.Players)
            .Where("pushedAt", Comparison.Greater, Timestamp.From(store.UtcNow - minStay));
        var players = store.Find(recentEntries with { Limit = EnoughPlayersInTown + settings.Neighbours }).Where(entry =>
            store.Read(Accounts.GetPath(entry.Fields.GetString("uid"))).Fields.GetTimestamp("createdAt")?.Time + minStay
                < entry.Fields.GetTimestamp("pushedAt")?.Time);
        return players.Count() >= EnoughPlayersInTown;
    }

    static List<Document> FindDue(Store store, int limit) => store.Find(
        new Query(Collections.Neighbour).Where("livedAt", Comparison.Less, Timestamp.From(store.UtcNow - updateInterval)) with { Limit = limit });

    /// <summary>Moves neighbours to a country: first those without any, then those who moved longest ago. Countries where a player lives keep
    /// theirs.</summary>
    public static void MoveToCountry(ScheduledAction action)
    {
        var (store, country, neighbours) = (action.Store, action.Details.GetString("country"), new Query(Collections.Neighbour));
        var movers = store.Find(neighbours.Where("country", ""))
            .Concat(store.Find(neighbours.OrderBy("calledAt")).GroupBy(document => document.Fields.GetString("country")).Where(HasNoPlayers)
                .SelectMany(group => group))
            .Take(NeighbourSchedule.CountMissingNeighbours(store, country)).ToList();
        foreach (var mover in movers)
        {
            store.Merge(mover.Path, new() { ["country"] = country, ["calledAt"] = Marker.Now });
            var neighbour = action.CreateCaller(mover.Id);
            UpdateProfile(neighbour, new() { ["country"] = country });
            Push(neighbour, mover.Fields.GetLong("level"));
        }

        bool HasNoPlayers(IGrouping<string, Document> neighboursThere) => neighboursThere.Key != country
            && store.Count(new Query(Collections.Rank).Where("leaderboardId", Leaderboards.Players)
                .Where("filterValue", neighboursThere.Key)) <= neighboursThere.Count();
    }

    /// <summary>Returns a neighbour who joins the team: one without a team, otherwise one from a team without players. The town's own teams keep a
    /// minimum size; a team that a player founded and left does not.</summary>
    public static Caller? FindForTeam(ScheduledAction action)
    {
        var all = action.Store.Find(new Query(Collections.Neighbour).Where("level", Comparison.GreaterOrEqual, MinMemberLevel) with { Limit = 1000 })
            .OrderBy(_ => action.Random.Next()).Select(neighbour => action.CreateCaller(neighbour.Id)).ToList();
        if (all.Find(neighbour => Guilds.GetJoinError(neighbour, action.Guild, neighbour.Id) is null) is { } candidate) return candidate;
        var other = all.Find(neighbour => neighbour.GuildId.Length > 0 && Guilds.GetOwn(neighbour).Fields is var team
            && Members.GetAll(team).ToList() is var members && members.TrueForAll(member => Ids.IsNeighbour(member.GetString("uid")))
            && (members.Count > NeighbourSchedule.MinTeamSize || !Ids.IsNeighbour(team.GetString("founder", neighbour.Id))));
        if (other is not null) Call(other, "leaveGuild", []);
        return other;
    }

    static void Create(Store store, CloudSettings settings, int index, List<string[]> names)
    {
        // The seed is the same for all neighbours, so that all calculate the same team sizes.
        var teamSizes = new Random(settings.Neighbours);
        var team = 0;
        var first = 0;
        for (var size = MaxTeamSize; team < TeamCount && index >= first + size; size = teamSizes.Next(4, 21))
        {
            first += size;
            team++;
        }
        var random = new Random(index);
        var id = "n" + DeviceKey.Hash($"{index} {store.NextTimestamp}");
        var neighbour = new Caller(store, settings, id);
        var hasNoTeam = team == TeamCount;
        var country = hasNoTeam ? "" : index % 12 == 0 && settings.Region.Length > 0 ? settings.Region : countries[random.Next(countries.Length)];
        string name;
        do name = names[random.Next(names.Count)][0];
        while (!TextClassifier.IsAllowedName(name));
        UpdateProfile(neighbour, new() { ["displayName"] = name, ["firebaseUserId"] = id, ["country"] = country });

        var teamData = hasNoTeam ? null : TextResources.Read("teams")[team];
        var minLevel = teamData is null ? 1 : Math.Max(MinMemberLevel, int.Parse(teamData[3]));
        var level = Math.Min(minLevel + (int)(-Math.Log(1 - random.NextDouble()) * 40), MaxLevel);
        var levelsPerDay = random.NextDouble() * 3;
        store.Write(GetPath(id), new()
        {
            ["voice"] = voices[random.Next(voices.Length)],
            ["pace"] = levelsPerDay,
            ["country"] = country,
            ["level"] = (long)level,
            ["livedAt"] = Marker.Now,
        });
        Push(neighbour, level);
        PushStars(neighbour, GetLevelGainThisMonth(neighbour, levelsPerDay, random), random);
        if (teamData is null) return;
        if (index == first)
        {
            var guild = Call(neighbour, "createGuild", new()
            {
                ["name"] = teamData[0], ["description"] = teamData[1], ["badgeId"] = teamData[2], ["levelRequire"] = teamData[3], ["isPublic"] = true,
                ["country"] = country,
            });
            store.Merge(statePath, new() { ["team"] = guild.GetString("id") });
        }
        else
        {
            var guild = store.Read(new(Collections.Guild, store.Read(statePath).Fields.GetString("team")));
            // Players may have taken the last places.
            if (Guilds.GetJoinError(neighbour, guild, id) is not null) return;
            Call(neighbour, "sendGuildApplication", new() { ["guildId"] = guild.Id });
        }
        PushTeam(neighbour);
    }

    /// <summary>Adds levels. Removes the neighbour from the team or the cloud if there are enough players.</summary>
    static void UpdateOne(Caller neighbour, Fields fields, bool hasEnoughPlayers)
    {
        var store = neighbour.Store;
        if (hasEnoughPlayers)
        {
            Accounts.Delete(neighbour, []);
            store.Delete(GetPath(neighbour.Id));
            return;
        }
        if (neighbour.GuildId.Length > 0)
        {
            var players = Members.GetAll(Guilds.GetOwn(neighbour).Fields).Where(member => !Ids.IsNeighbour(member.GetString("uid"))).ToList();
            if (players.Count(member => member.GetTimestamp("joinedAt")?.Time + minStay < store.UtcNow) >= EnoughPlayersInTeam)
                Call(neighbour, "leaveGuild", []);
            else if (players.Count > 0) NeighbourSchedule.StartRoutine(store, neighbour.GuildId);
        }
        var absence = store.UtcNow - fields.GetTimestamp("livedAt")!.Value.Time;
        var random = store.NewRandom();
        var gain = GetLevelGain(fields.GetDouble("pace"), absence < maxAbsence ? absence : maxAbsence, random);
        var level = Math.Min(fields.GetLong("level") + gain, MaxLevel);
        store.Merge(GetPath(neighbour.Id), new() { ["level"] = level, ["livedAt"] = Marker.Now });
        Push(neighbour, level);
        PushStars(neighbour, Math.Min(gain, GetLevelGainThisMonth(neighbour, fields.GetDouble("pace"), random)), random);
        if (neighbour.GuildId.Length == 0) return;
        Call(neighbour, "updateGuildMemberInfo", new() { ["level"] = level });
        PushTeam(neighbour);
    }

    public static Fields Call(Caller neighbour, string function, Fields arguments) => (Fields)Functions.All[function].Execute(neighbour, arguments)!;

    static void UpdateProfile(Caller neighbour, Fields fields) =>
        DocumentOperations.Merge(neighbour, new() { ["path"] = $"{Collections.User}/{neighbour.Id}", ["fields"] = fields });

    static void Push(Caller neighbour, long value, string board = Leaderboards.Players)
    {
        if (LeaderboardBans.Contains(neighbour.Store, board == Leaderboards.Teams ? neighbour.GuildId : neighbour.Id)) return;
        Call(neighbour, "pushLeaderboardData",
            new() { ["leaderboardId"] = board, ["value"] = value, ["expireTime"] = maxAbsence.TotalSeconds * 3 });
    }

    /// <summary>Returns the number of levels won in this time, rounded at random.</summary>
    static int GetLevelGain(double levelsPerDay, TimeSpan time, Random random) => (int)(levelsPerDay * time.TotalDays + random.NextDouble());

    /// <summary>Limits the gain to the current month, because earlier stars do not count.</summary>
    static int GetLevelGainThisMonth(Caller neighbour, double levelsPerDay, Random random) =>
        GetLevelGain(levelsPerDay,
            neighbour.Store.UtcNow - Seasons.GetPeriodStart(neighbour.Store.UtcNow, neighbour.Settings.SeasonUtcOffset), random);

    static void PushStars(Caller neighbour, int levels, Random random)
    {
        if (levels > 0) Push(neighbour, levels * StarsPerLevel - random.Next(StarsPerLevel / 2), Leaderboards.Stars);
    }

    static void PushTeam(Caller neighbour) =>
        Push(neighbour, Guilds.GetTotalLevel(Guilds.GetOwn(neighbour).Fields), Leaderboards.Teams);
}
