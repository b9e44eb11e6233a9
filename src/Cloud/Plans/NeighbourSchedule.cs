namespace Trillium.Cloud;

/// <summary>What neighbours are going to do, and when: for much of it a player gives the reason. It stands in the store, so it happens once,
/// whoever is there to see to it.</summary>
static class Plans
{
    public const int FewestMembers = 6;

    const int AtOnce = 10;

    /// <summary>A country with fewer would be a dull ranking.</summary>
    const int FewestInCountry = 15;

    /// <summary>So much of a kind is planned for a team at once: who floods it keeps no neighbour from others.</summary>
    const int MostWaiting = 20;

    /// <summary>So many minutes lie between two lines at least: people write one after the other.</summary>
    const double Breath = 0.15;

    static readonly TimeSpan visitPause = TimeSpan.FromDays(1);

    /// <summary>Without the one that stands for all others.</summary>
    static readonly Lazy<HashSet<string>> trueCountries = new(() => [.. Texts.Read("countries").SkipLast(1).Select(country => country[0])]);

    /// <summary>What a team has heard from its neighbours.</summary>
    public static DocumentPath MemoryOf(string guild) => new(Collections.TeamLife, guild);

    public static void Add(Store store, string what, string guild, double minutes, Fields? about = null) =>
        store.Write(new(Collections.Plan, Ids.Next(store.NextStamp)), new Fields
        {
            ["what"] = what,
            ["guild"] = guild,
            ["at"] = Stamp.Of(store.Date + TimeSpan.FromMinutes(minutes)),
        }.Merge(about ?? []));

    public static List<Document> FindDue(Store store) =>
        store.Find(new Query(Collections.Plan).Where("at", Comparison.LessOrEqual, Stamp.Of(store.Date)) with { Limit = AtOnce });

    /// <summary>The team is gone.</summary>
    public static void Forget(Store store, string guild)
    {
        store.Delete(MemoryOf(guild));
        foreach (var plan in store.Find(Of(guild))) store.Delete(plan.Path);
    }

    /// <summary>A neighbour will say something, after all that others are about to say.</summary>
    public static void Speak(Store store, string guild, string situation, string to, double minutes, string speaker = "")
    {
        var waiting = store.Count(Of(guild, "say"));
        if (waiting >= MostWaiting) return;
        Add(store, "say", guild, minutes + waiting * Breath, new() { ["situation"] = situation, ["to"] = to, ["speaker"] = speaker });
    }

    /// <summary>From now on neighbours live in this team, as long as they have a player for company.</summary>
    public static void Begin(Store store, string guild)
    {
        if (store.Count(Of(guild, "day")) == 0) Add(store, "day", guild, 30 + store.NewRandom().NextDouble() * 60);
    }

    /// <summary>A player has become a member, or founded the team.</summary>
    public static void Welcome(Store store, string guild, string id, bool isFounder)
    {
        if (Ids.IsNeighbour(id)) return;
        var random = store.NewRandom();
        if (!isFounder) Speak(store, guild, "welcome", id, 0.2 + random.NextDouble() * 0.6);
        else
            // The first does not let a founder wait.
            for (var i = 0; i < FewestMembers - 1; i++) Add(store, "join", guild, 1 + random.NextDouble() + i * (5 + random.NextDouble() * 20));
        Begin(store, guild);
    }

    /// <summary>Somebody has written to their team.</summary>
    public static void Hear(Caller caller, string message)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0) return;
        var (store, guild) = (caller.Store, caller.Guild);
        // What neighbours were about to say to each other can wait.
        foreach (var plan in store.Find(Of(guild, "say")))
            if (plan.Fields.Flag("isTalk")) store.Delete(plan.Path);
        var situation = Words.SituationOf(message);
        var players = Members.Of(store.Read(new(Collections.Guild, guild)).Fields).Count(member => !Ids.IsNeighbour(member.Text("uid")));
        var random = store.NewRandom();
        // Among themselves players need nobody to answer, but honesty and comfort never wait.
        if (situation is "answer-real" or "answer-who" or "answer-danger" or "answer-sad" || random.Next(Math.Max(1, players)) == 0)
            Speak(store, guild, situation, caller.Id, 0.05 + random.NextDouble() * 0.1);
    }

    /// <summary>Somebody has asked their team for something.</summary>
    /// <param name="ask">The message's id.</param>
    public static void Help(Caller caller, string ask)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0) return;
        var random = caller.Store.NewRandom();
        // The first comes soon, and all five are rare.
        var minutes = 0.0;
        for (var gifts = 1 + random.Next(caller.Settings.MostGifts); gifts > 0; gifts--)
            Add(caller.Store, "give", caller.Guild, minutes += 1 + random.NextDouble() * (minutes < 1 ? 2 : 90),
                new() { ["ask"] = ask, ["to"] = caller.Id });
    }

    /// <summary>A player has given something to a neighbour.</summary>
    public static void Thank(Caller giver, string id)
    {
        if (Ids.IsNeighbour(id) && !Ids.IsNeighbour(giver.Id))
            Speak(giver.Store, giver.Guild, "thanks", giver.Id, 0.1 + giver.Store.NewRandom().NextDouble(), id);
    }

    /// <summary>Somebody has asked to come into a private team, or was invited: where a neighbour has to decide, the answer is yes.</summary>
    public static void Answer(Store store, Document guild, string id, bool isInvited)
    {
        var what = isInvited ? "accept" : "admit";
        if (Ids.IsNeighbour(isInvited ? id : Members.HeadOf(guild.Fields)) && store.Count(Of(guild.Id, what)) < MostWaiting)
            Add(store, what, guild.Id, 0.2 + store.NewRandom().NextDouble(), new() { ["to"] = id });
    }

    /// <summary>A player lives in this country now: neighbours who are nowhere else yet make it worth a ranking.</summary>
    public static void Visit(Caller caller, string country)
    {
        if (Ids.IsNeighbour(caller.Id) || caller.Settings.Neighbours == 0 || !trueCountries.Value.Contains(country)) return;
        if (CountMissing(caller.Store, country) == 0) return;
        // Nobody moves from country to country so fast that they would need company in each.
        if (caller.Store.Read(caller.Memory).Fields.Stamp("visited") is { } last && last.Date + visitPause > caller.Store.Date) return;
        caller.Store.Merge(caller.Memory, new() { ["visited"] = Marker.Now });
        // It concerns no team, but earlier versions look for one.
        Add(caller.Store, "visit", guild: caller.Id, minutes: 0, new() { ["country"] = country });
    }

    /// <summary>How many people a country lacks.</summary>
    public static int CountMissing(Store store, string country) => Math.Max(0, FewestInCountry
        - (int)store.Count(new Query(Collections.Rank).Where("leaderboardId", Boards.Players).Where("filterValue", country)));

    static Query Of(string guild) => new Query(Collections.Plan).Where("guild", guild);

    static Query Of(string guild, string what) => Of(guild).Where("what", what);
}
