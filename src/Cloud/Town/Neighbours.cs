namespace Trillium.Cloud;

/// <summary>The invented people of the town: who they are, where they belong, and how they get on. They live by the same functions as
/// players.</summary>
static class Neighbours
{
    /// <summary>So many in one commit, so that no player waits long.</summary>
    const int AtOnce = 15;
    const int Teams = 25, LargestTeam = 50;
    const int HighestLevel = 400, LowestMember = 21;

    /// <summary>Where so many real people are, no invented ones are needed.</summary>
    const int EnoughInTeam = 10, EnoughInTown = 200;

    static readonly DocumentPath statePath = new(Collections.State, "town");

    const int StarsInLevel = 20;

    /// <summary>Who is there for longer does not only pass through.</summary>
    static readonly TimeSpan visit = TimeSpan.FromDays(3);
    static readonly TimeSpan pause = TimeSpan.FromHours(8), longestAbsence = TimeSpan.FromDays(60);
    static readonly string[] voices = ["brief", "chatty", "shy", "funny", "old"];
    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX", "TR", "ID", "PH", "VN", "IT", "ES", "PL", "SE", "NL", "CA",
        "AU", "KR"];

    public static DocumentPath PathOf(string id) => new(Collections.Neighbour, id);

    /// <summary>Whether anybody has to move in or to live on.</summary>
    public static bool IsAnyDue(Store store, CloudSettings settings) =>
        store.Read(statePath).Fields.Whole("people") < settings.Neighbours || Due(store, 1).Count > 0;

    /// <summary>Goes one step on with that.</summary>
    public static void Step(Store store, CloudSettings settings)
    {
        var settled = (int)store.Read(statePath).Fields.Whole("people");
        if (settled < settings.Neighbours)
        {
            var end = Math.Min(settled + AtOnce, settings.Neighbours);
            var names = Texts.Read("given-names");
            for (var i = settled; i < end; i++) MoveIn(store, settings, i, names);
            store.Merge(statePath, new() { ["people"] = (long)end });
            return;
        }
        var due = Due(store, AtOnce);
        var isCrowded = due.Count > 0 && IsCrowded(store, settings);
        foreach (var neighbour in due) Live(new(store, settings, neighbour.Id), neighbour.Fields, isCrowded);
    }

    /// <summary>Whether enough players have won something lately who began some days before.</summary>
    static bool IsCrowded(Store store, CloudSettings settings)
    {
        var lately = new Query(Collections.Rank).Where("leaderboardId", Boards.Players)
            .Where("pushedAt", Comparison.Greater, Stamp.Of(store.Date - visit));
        var players = store.Find(lately with { Limit = EnoughInTown + settings.Neighbours }).Where(entry =>
            store.Read(Accounts.PathOf(entry.Fields.Text("uid"))).Fields.Stamp("createdAt")?.Date + visit < entry.Fields.Stamp("pushedAt")?.Date);
        return players.Count() >= EnoughInTown;
    }

    static List<Document> Due(Store store, int limit) =>
        store.Find(new Query(Collections.Neighbour).Where("livedAt", Comparison.Less, Stamp.Of(store.Date - pause)) with { Limit = limit });

    /// <summary>Those who are nowhere else yet move to a country. When there are too few, those who have been called longest ago move on, but from
    /// nowhere where a player has come to live.</summary>
    public static void Visit(DuePlan plan)
    {
        var (store, country, neighbours) = (plan.Store, plan.About.Text("country"), new Query(Collections.Neighbour));
        var travellers = store.Find(neighbours.Where("country", ""))
            .Concat(store.Find(neighbours.OrderBy("calledAt")).GroupBy(one => one.Fields.Text("country")).Where(IsFree).SelectMany(one => one))
            .Take(Plans.CountMissing(store, country)).ToList();
        foreach (var traveller in travellers)
        {
            store.Merge(traveller.Path, new() { ["country"] = country, ["calledAt"] = Marker.Now });
            var neighbour = plan.As(traveller.Id);
            Write(neighbour, new() { ["country"] = country });
            Push(neighbour, traveller.Fields.Whole("level"));
        }

        bool IsFree(IGrouping<string, Document> there) => there.Key != country
            && store.Count(new Query(Collections.Rank).Where("leaderboardId", Boards.Players).Where("filterValue", there.Key)) <= there.Count();
    }

    /// <summary>Somebody who may join this team: who is in none, or else leaves one where no player would miss them. Of the town's own teams a few
    /// stay together; one that a player has founded and left does not.</summary>
    public static Caller? FindFree(DuePlan plan)
    {
        var all = plan.Store.Find(new Query(Collections.Neighbour).Where("level", Comparison.GreaterOrEqual, LowestMember) with { Limit = 1000 })
            .OrderBy(_ => plan.Random.Next()).Select(neighbour => plan.As(neighbour.Id)).ToList();
        if (all.Find(neighbour => Guilds.Obstacle(neighbour, plan.Guild, neighbour.Id) is null) is { } free) return free;
        var other = all.Find(neighbour => neighbour.Guild.Length > 0 && Guilds.Own(neighbour).Fields is var team
            && Members.Of(team).ToList() is var members && members.TrueForAll(member => Ids.IsNeighbour(member.Text("uid")))
            && (members.Count > Plans.FewestMembers || !Ids.IsNeighbour(team.Text("founder", neighbour.Id))));
        if (other is not null) Do(other, "leaveGuild", []);
        return other;
    }

    static void MoveIn(Store store, CloudSettings settings, int number, List<string[]> names)
    {
        // The plan of the town is the same at every step.
        var plan = new Random(settings.Neighbours);
        var team = 0;
        var first = 0;
        for (var size = LargestTeam; team < Teams && number >= first + size; size = plan.Next(4, 21))
        {
            first += size;
            team++;
        }
        var random = new Random(number);
        var id = "n" + DeviceKey.NameOf($"{number} {store.NextStamp}");
        var neighbour = new Caller(store, settings, id);
        var isTraveller = team == Teams;
        var country = isTraveller ? "" : number % 12 == 0 && settings.Region.Length > 0 ? settings.Region : countries[random.Next(countries.Length)];
        string name;
        do name = names[random.Next(names.Count)][0];
        while (!Words.FitsName(name));
        Write(neighbour, new() { ["displayName"] = name, ["firebaseUserId"] = id, ["country"] = country });

        var about = isTraveller ? null : Texts.Read("teams")[team];
        var lowest = about is null ? 1 : Math.Max(LowestMember, int.Parse(about[3]));
        var level = Math.Min(lowest + (int)(-Math.Log(1 - random.NextDouble()) * 40), HighestLevel);
        var pace = random.NextDouble() * 3;
        store.Write(PathOf(id), new()
        {
            ["voice"] = voices[random.Next(voices.Length)],
            ["pace"] = pace,
            ["country"] = country,
            ["level"] = (long)level,
            ["livedAt"] = Marker.Now,
        });
        Push(neighbour, level);
        PushStars(neighbour, WonThisMonth(neighbour, pace, random), random);
        if (about is null) return;
        if (number == first)
        {
            var guild = Do(neighbour, "createGuild", new()
            {
                ["name"] = about[0], ["description"] = about[1], ["badgeId"] = about[2], ["levelRequire"] = about[3], ["isPublic"] = true,
                ["country"] = country,
            });
            store.Merge(statePath, new() { ["team"] = guild.Text("id") });
        }
        else
        {
            var guild = store.Read(new(Collections.Guild, store.Read(statePath).Fields.Text("team")));
            // Players may have taken the last places meanwhile.
            if (Guilds.Obstacle(neighbour, guild, id) is not null) return;
            Do(neighbour, "sendGuildApplication", new() { ["guildId"] = guild.Id });
        }
        PushTeam(neighbour);
    }

    /// <summary>Some levels more, or a step back where enough real people have come.</summary>
    static void Live(Caller neighbour, Fields about, bool isCrowded)
    {
        var store = neighbour.Store;
        if (isCrowded)
        {
            Accounts.Delete(neighbour, []);
            store.Delete(PathOf(neighbour.Id));
            return;
        }
        if (neighbour.Guild.Length > 0)
        {
            var players = Members.Of(Guilds.Own(neighbour).Fields).Where(member => !Ids.IsNeighbour(member.Text("uid"))).ToList();
            if (players.Count(member => member.Stamp("joinedAt")?.Date + visit < store.Date) >= EnoughInTeam) Do(neighbour, "leaveGuild", []);
            else if (players.Count > 0) Plans.Begin(store, neighbour.Guild);
        }
        var absence = store.Date - about.Stamp("livedAt")!.Value.Date;
        var random = store.NewRandom();
        var gain = Won(about.Number("pace"), absence < longestAbsence ? absence : longestAbsence, random);
        var level = Math.Min(about.Whole("level") + gain, HighestLevel);
        store.Merge(PathOf(neighbour.Id), new() { ["level"] = level, ["livedAt"] = Marker.Now });
        Push(neighbour, level);
        PushStars(neighbour, Math.Min(gain, WonThisMonth(neighbour, about.Number("pace"), random)), random);
        if (neighbour.Guild.Length == 0) return;
        Do(neighbour, "updateGuildMemberInfo", new() { ["level"] = level });
        PushTeam(neighbour);
    }

    public static Fields Do(Caller neighbour, string function, Fields arguments) => (Fields)Functions.All[function].Answer(neighbour, arguments)!;

    static void Write(Caller neighbour, Fields fields) =>
        DocumentOperations.Merge(neighbour, new() { ["path"] = $"{Collections.User}/{neighbour.Id}", ["fields"] = fields });

    static void Push(Caller neighbour, long value, string board = Boards.Players)
    {
        if (Unranked.Holds(neighbour.Store, board == Boards.Teams ? neighbour.Guild : neighbour.Id)) return;
        Do(neighbour, "pushLeaderboardData",
            new() { ["leaderboardId"] = board, ["value"] = value, ["expireTime"] = longestAbsence.TotalSeconds * 3 });
    }

    /// <summary>How many levels somebody of this pace wins in that time.</summary>
    static int Won(double pace, TimeSpan time, Random random) => (int)(pace * time.TotalDays + random.NextDouble());

    /// <summary>What was won before the month began counts for no ranking any more.</summary>
    static int WonThisMonth(Caller neighbour, double pace, Random random) =>
        Won(pace, neighbour.Store.Date - Seasons.FirstDay(neighbour.Store.Date, neighbour.Settings.Zone), random);

    static void PushStars(Caller neighbour, int levels, Random random)
    {
        if (levels > 0) Push(neighbour, levels * StarsInLevel - random.Next(StarsInLevel / 2), Boards.Stars);
    }

    static void PushTeam(Caller neighbour) =>
        Push(neighbour, Guilds.LevelsOf(Guilds.Own(neighbour).Fields), Boards.Teams);
}
