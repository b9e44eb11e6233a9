using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Teams and who belongs to them. A team's list of members and each member's "guild" change in one commit, so they always agree.</summary>
static class Guilds
{
    const string Member = "member";
    const int LongestSharedData = 4000;

    public static Fields Create(Caller caller, Fields arguments)
    {
        if (caller.Guild.Length > 0) throw new Refusal("Leave your team first");
        var id = Ids.Next(caller.Store.NextStamp);
        var guild = new Fields
        {
            ["id"] = id,
            ["isPublic"] = !arguments.ContainsKey("isPublic") || arguments.Flag("isPublic"),
            ["country"] = Plain.Line(arguments.Text("country"), 20),
            ["founder"] = caller.Id,
            ["members"] = new List<object?>(),
        }.Merge(Described(caller, arguments, isNew: true));
        Join(caller, id, Share(guild, arguments.Map("sharedData") ?? []), caller.Id, Members.Admin);
        return new() { ["id"] = id };
    }

    public static Fields UpdateInfo(Caller caller, Fields arguments)
    {
        var guild = Led(caller);
        Save(caller.Store, guild.Id, guild.Fields.Merge(Described(caller, arguments, isNew: false)));
        return [];
    }

    public static Fields UpdateSharedData(Caller caller, Fields arguments)
    {
        var guild = Own(caller);
        Save(caller.Store, guild.Id, Share(guild.Fields, arguments));
        return [];
    }

    public static Fields UpdateMemberInfo(Caller caller, Fields arguments)
    {
        var guild = Own(caller);
        var change = new Fields();
        if (arguments.ContainsKey("name")) change["name"] = Plain.Name(arguments.Text("name"), caller.Settings.LongestName);
        if (arguments.ContainsKey("level")) change["level"] = Math.Clamp(arguments.Whole("level"), 0, Reach.LevelOf(caller));
        if (arguments.ContainsKey("help")) change["help"] = Math.Clamp(arguments.Whole("help"), 0, int.MaxValue);
        Save(caller.Store, guild.Id, Change(guild.Fields, caller.Id, change));
        return [];
    }

    /// <summary>What a team is ranked by.</summary>
    public static long LevelsOf(Fields guild) => Members.Of(guild).Sum(member => member.Whole("level"));

    /// <summary>There is always exactly one head: who names another steps back.</summary>
    public static Fields UpdateMemberRole(Caller caller, Fields arguments)
    {
        var guild = Led(caller);
        var (id, role) = (arguments.Text("memberId"), arguments.Text("role"));
        if (Members.Find(guild.Fields, id) is null) throw new Refusal("This is no member");
        if (role is not (Members.Admin or Member)) throw new Refusal("There is no such role");
        if (id == caller.Id) return role == Members.Admin ? [] : throw new Refusal("Name another head first");
        if (role != Members.Admin) return [];
        Save(caller.Store, guild.Id, Change(Change(guild.Fields, caller.Id, new() { ["role"] = Member }), id, new() { ["role"] = Members.Admin }));
        foreach (var other in new[] { caller.Id, id }) Renew(caller.Store, other);
        return [];
    }

    public static Fields Kick(Caller caller, Fields arguments)
    {
        var guild = Led(caller);
        var id = arguments.Text("memberId");
        var (isMember, isBarred) = (Members.Find(guild.Fields, id) is not null, arguments.Flag("addToBlackList"));
        // Who has left by themselves can still be kept from coming back.
        if (id == caller.Id || !(isMember || (isBarred && Notices.HasLeft(caller.Store, id, guild.Id))))
            throw new Refusal("This member cannot be sent away");
        if (isMember) Remove(caller.Store, guild, id);
        if (isBarred) caller.Store.Write(BarPath(guild.Id, id), new() { ["guildId"] = guild.Id });
        return [];
    }

    /// <summary>Who is in no team has left already.</summary>
    public static Fields Leave(Caller caller, Fields arguments)
    {
        if (caller.Guild is not { Length: > 0 } id) return [];
        Remove(caller.Store, caller.Store.Read(PathOf(id)), caller.Id);
        Notices.Leave(caller.Store, caller.Id, id);
        return [];
    }

    /// <summary>Why this player may not become a member; null when nothing is in the way.</summary>
    public static string? Obstacle(Caller caller, Document guild, string id)
    {
        var store = caller.Store;
        var user = store.Read(new(Collections.User, id)).Fields;
        return !guild.Exists ? "There is no such team"
            : user.Text("guild").Length > 0 ? "This player is in a team"
            : guild.Fields.List("members").Count >= caller.Settings.MostMembers ? "This team is full"
            : store.Read(BarPath(guild.Id, id)).Exists ? "This team does not want this player"
            // Levels are known only of those who stand in the ranking.
            : store.Read(Ranks.PathOf(Boards.Players, id)) is { Exists: true } rank && rank.Fields.Whole("value") < LevelOf(guild.Fields)
                ? "This team wants players of a higher level"
            : null;
    }

    public static void Join(Caller caller, string guild, Fields fields, string id, string role = Member)
    {
        var store = caller.Store;
        var user = store.Read(new(Collections.User, id));
        var member = new Fields
        {
            ["uid"] = id,
            ["role"] = role,
            ["joinedAt"] = Marker.Now,
            ["name"] = user.Fields.Text("displayName"),
            ["level"] = store.Read(Ranks.PathOf(Boards.Players, id)).Fields.Whole("value"),
            ["help"] = 0,
        };
        Save(store, guild, fields.Merge(new() { ["members"] = new List<object?>([.. fields.List("members"), member]) }));
        store.Merge(user.Path, new() { ["guild"] = guild });
        Notices.Join(store, id, guild);
        Requests.Forget(store, "uid", id);
        Plans.Welcome(store, guild, id, isFounder: role == Members.Admin);
    }

    static DocumentPath PathOf(string id) => new(Collections.Guild, id);

    static DocumentPath BarPath(string guild, string id) => new(Collections.Barred, $"{guild}_{id}");

    public static Document Own(Caller caller) =>
        caller.Guild is { Length: > 0 } id ? caller.Store.Read(PathOf(id)) : throw new Refusal("You are in no team");

    public static Document Led(Caller caller) =>
        Own(caller) is var guild && Members.HeadOf(guild.Fields) == caller.Id ? guild : throw new Refusal("Only the head of the team may do this");

    static long LevelOf(Fields guild) =>
        long.TryParse(guild.Text("levelRequire"), NumberStyles.None, CultureInfo.InvariantCulture, out var level) ? level : 0;

    static Fields Described(Caller caller, Fields arguments, bool isNew)
    {
        var (settings, fields) = (caller.Settings, new Fields());
        if (isNew || arguments.ContainsKey("name"))
        {
            var name = Plain.Line(arguments.Text("name"), settings.LongestGuildName + 1);
            if (name.Length < settings.ShortestGuildName || name.Length > settings.LongestGuildName)
                throw new Refusal("This name is too short or too long");
            if (!Words.FitsName(name)) throw new Refusal("No team may be called this");
            fields["name"] = name;
        }
        if (isNew || arguments.ContainsKey("description"))
            fields["description"] = Plain.Line(arguments.Text("description"), settings.LongestDescription);
        if (isNew || arguments.ContainsKey("badgeId")) fields["badgeId"] = Plain.Line(arguments.Text("badgeId", "0"), 40);
        if (isNew || arguments.ContainsKey("levelRequire"))
            fields["levelRequire"] = LevelOf(arguments).ToString(CultureInfo.InvariantCulture);
        return fields;
    }

    static Fields Share(Fields guild, Fields data)
    {
        var shared = guild.Merge(new() { ["sharedData"] = data });
        return FieldsJson.Write(shared.Map("sharedData")!).Length <= LongestSharedData ? shared
            : throw new Refusal("This is more than a team can share");
    }

    static Fields Change(Fields guild, string id, Fields change) => guild.Merge(new()
    {
        ["members"] = Members.Of(guild).Select(member => (object?)(member.Text("uid") == id ? member.Merge(change) : member)).ToList(),
    });

    /// <summary>Counts the members, whatever anybody has said about their number. Nobody who searches minds capitals or
    /// accents.</summary>
    static void Save(Store store, string id, Fields guild)
    {
        guild = guild.Merge(new()
        {
            ["searchName"] = Spelling.Simple(guild.Text("name")),
            ["sharedData"] = new Fields { ["memberCount"] = (long)guild.List("members").Count },
        });
        store.Write(PathOf(id), guild);
        Ranks.Follow(store, id, guild);
    }

    /// <summary>A head who goes is followed by the player who was there longest, else by a neighbour. The last one turns off the light.</summary>
    static void Remove(Store store, Document guild, string id)
    {
        store.Merge(new(Collections.User, id), new() { ["guild"] = Marker.Delete });
        var rest = Members.Of(guild.Fields).Where(member => member.Text("uid") != id).ToList();
        if (rest.Count == 0)
        {
            store.Delete(guild.Path);
            Requests.Forget(store, "guildId", guild.Id);
            Farewells.Begin(store, "channel", guild.Id);
            foreach (var bar in store.Find(new Query(Collections.Barred).Where("guildId", guild.Id))) store.Delete(bar.Path);
            Ranks.Follow(store, guild.Id, null);
            Plans.Forget(store, guild.Id);
            return;
        }
        var fields = guild.Fields.Merge(new() { ["members"] = rest.ToList<object?>() });
        if (!rest.Exists(member => member.Text("role") == Members.Admin))
        {
            var next = rest.OrderBy(member => Ids.IsNeighbour(member.Text("uid"))).ThenBy(member => member.Stamp("joinedAt")).First().Text("uid");
            fields = Change(fields, next, new() { ["role"] = Members.Admin });
            Renew(store, next);
        }
        Save(store, guild.Id, fields);
    }

    /// <summary>Whose document is written anew is told anew what they may hear.</summary>
    static void Renew(Store store, string id) => store.Merge(new(Collections.User, id), []);
}
