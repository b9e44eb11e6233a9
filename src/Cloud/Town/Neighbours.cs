namespace Trillium.Cloud;

/// <summary>The invented people of the town: who they are, where they belong, and how they get on. They live by the same functions as
/// players.</summary>
public static class Neighbours
{
    /// <summary>So many in one commit, so that no player waits long.</summary>
    const int AtOnce = 15;
    const int Teams = 25, LargestTeam = 50;
    const int HighestLevel = 400, LowestMember = 21;

    /// <summary>Where so many real people are, no invented ones are needed.</summary>
    const int EnoughInTeam = 10, EnoughInTown = 200;

    /// <summary>A country with fewer would be a dull ranking.</summary>
    const int FewestInCountry = 15;

    static readonly DocumentPath statePath = new(Collections.State, "town");

    const int StarsInLevel = 20;

    static readonly TimeSpan pause = TimeSpan.FromHours(8), longestAbsence = TimeSpan.FromDays(60), visitPause = TimeSpan.FromDays(1);
    static readonly string[] voices = ["brief", "chatty", "shy", "funny", "old"];
    static readonly string[] countries = ["US", "BR", "IN", "DE", "FR", "GB", "JP", "MX", "TR", "ID", "PH", "VN", "IT", "ES", "PL", "SE", "NL", "CA",
        "AU", "KR"];

    /// <summary>Without the one that stands for all others.</summary>
    static readonly Lazy<HashSet<string>> trueCountries = new(() => [.. Texts.Read("countries").SkipLast(1).Select(country => country[0])]);

    /// <summary>No account of a player begins so.</summary>
    public static bool IsOne(string id) => id.StartsWith('n');

    internal static DocumentPath PathOf(string id) => new(Collections.Neighbour, id);

    /// <summary>Whether anybody has to move in or to live on.</summary>
    internal static bool IsAnyDue(Store store, CloudSettings settings) =>
        store.Read(statePath).Fields.Whole("people") < settings.Neighbours || Due(store, 1).Count > 0;

    /// <summary>Goes one step on with that.</summary>
    internal static void Step(Store store, CloudSettings settings)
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
        var isCrowded = due.Count > 0 && CountPlayers(store) >= EnoughInTown;
        foreach (var neighbour in due) Live(new(store, settings, neighbour.Id), neighbour.Fields, isCrowded);
    }

    static long CountPlayers(Store store) =>
        store.Count(new Query(Collections.Rank).Where("leaderboardId", Boards.Players)) - store.Count(new(Collections.Neighbour));

    static List<Document> Due(Store store, int limit) =>
        store.Find(new Query(Collections.Neighbour).Where("livedAt", Comparison.Less, Stamp.Of(store.Date - pause)) with { Limit = limit });

    /// <summary>Neighbours who are nowhere else yet make a player's country worth a ranking. When there are too few, those who have been called
    /// longest ago move on.</summary>
    internal static void Visit(Caller caller, string country)
    {
        if (!trueCountries.Value.Contains(country)) return;
        var here = caller.Store.Count(new Query(Collections.Rank).Where("leaderboardId", Boards.Players).Where("filterValue", country));
        if (here >= FewestInCountry) return;
        // Nobody moves from country to country so fast that they would need company in each.
        if (caller.Store.Read(caller.Memory).Fields.Stamp("visited") is { } last && last.Date + visitPause > caller.Store.Date) return;
        var neighbours = new Query(Collections.Neighbour);
        var travellers = caller.Store.Find(neighbours.Where("country", "")).Concat(caller.Store.Find(neighbours.OrderBy("calledAt")))
            .Where(traveller => traveller.Fields.Text("country") != country).Take(FewestInCountry - (int)here).ToList();
        if (travellers.Count > 0) caller.Store.Merge(caller.Memory, new() { ["visited"] = Marker.Now });
        foreach (var traveller in travellers)
        {
            caller.Store.Merge(traveller.Path, new() { ["country"] = country, ["calledAt"] = Marker.Now });
            var neighbour = new Caller(caller.Store, caller.Settings, traveller.Id);
            Write(neighbour, new() { ["country"] = country });
            Push(neighbour, traveller.Fields.Whole("level"));
        }
    }

    /// <summary>Somebody who may join this team: who is in none, or else leaves one where no player would miss them.</summary>
    internal static Caller? FindFree(Store store, CloudSettings settings, Document guild, Random random)
    {
        var all = store.Find(new Query(Collections.Neighbour).Where("level", Comparison.GreaterOrEqual, LowestMember) with { Limit = 1000 })
            .OrderBy(_ => random.Next()).Select(neighbour => new Caller(store, settings, neighbour.Id)).ToList();
        if (all.Find(neighbour => Guilds.Obstacle(neighbour, guild, neighbour.Id) is null) is { } free) return free;
        var other = all.Find(neighbour => neighbour.Guild.Length > 0
            && Guilds.Members(Guilds.Own(neighbour).Fields).ToList() is { Count: > TeamLife.FewestMembers } members
            && members.TrueForAll(member => IsOne(member.Text("uid"))));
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
        else Do(neighbour, "sendGuildApplication", new() { ["guildId"] = store.Read(statePath).Fields.Text("team") });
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
            var players = Guilds.Members(Guilds.Own(neighbour).Fields).Count(member => !IsOne(member.Text("uid")));
            if (players >= EnoughInTeam) Do(neighbour, "leaveGuild", []);
            else if (players > 0) TeamLife.Begin(store, neighbour.Guild);
        }
        var absence = store.Date - about.Stamp("livedAt")!.Value.Date;
        var random = Dice.Of(store);
        var gain = Won(about.Number("pace"), absence < longestAbsence ? absence : longestAbsence, random);
        var level = Math.Min(about.Whole("level") + gain, HighestLevel);
        store.Merge(PathOf(neighbour.Id), new() { ["level"] = level, ["livedAt"] = Marker.Now });
        Push(neighbour, level);
        PushStars(neighbour, Math.Min(gain, WonThisMonth(neighbour, about.Number("pace"), random)), random);
        if (neighbour.Guild.Length == 0) return;
        Do(neighbour, "updateGuildMemberInfo", new() { ["level"] = level });
        PushTeam(neighbour);
    }

    internal static Fields Do(Caller neighbour, string function, Fields arguments) => (Fields)Functions.All[function].Answer(neighbour, arguments)!;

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
        Push(neighbour, Guilds.Members(Guilds.Own(neighbour).Fields).Sum(member => member.Whole("level")), Boards.Teams);
}
