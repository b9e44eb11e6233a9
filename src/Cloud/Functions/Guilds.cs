using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Teams, which the protocol calls guilds. Each member's profile contains the team's id, too.</summary>
static class Guilds
{
    const string OrdinaryMember = "member";
    const int MaxSharedDataLength = 4000;

    public static Fields Create(Caller caller, Fields arguments)
    {
        if (caller.GuildId.Length > 0) throw new RequestRejectedException("Leave your team first");
        var id = Ids.Create(caller.Store.NextTimestamp);
        var guild = new Fields
        {
            ["id"] = id,
            ["isPublic"] = !arguments.ContainsKey("isPublic") || arguments.GetBool("isPublic"),
            ["country"] = TextSanitizer.CleanCountry(arguments.GetString("country")),
            ["founder"] = caller.Id,
            ["members"] = new List<object?>(),
        }.Merge(ReadInfo(caller, arguments, current: []));
        AddMember(caller, id, MergeSharedData(guild, arguments.GetFields("sharedData") ?? []), caller.Id);
        return new() { ["id"] = id };
    }

    public static Fields UpdateInfo(Caller caller, Fields arguments)
    {
        var guild = GetOwnAsAdmin(caller);
        // The player may have got another team on another device. Earlier versions of the game send no id.
        if (arguments.GetString("id", guild.Id) != guild.Id) throw new RequestRejectedException("This is another team");
        Save(caller.Store, guild.Id, guild.Fields.Merge(ReadInfo(caller, arguments, guild.Fields)));
        return [];
    }

    public static Fields UpdateSharedData(Caller caller, Fields arguments)
    {
        var guild = GetOwn(caller);
        Save(caller.Store, guild.Id, MergeSharedData(guild.Fields, arguments));
        return [];
    }

    /// <summary>Updates the caller's own entry in the team. Only earlier versions of the game need this. They may not have sent their level to the
    /// leaderboard yet.</summary>
    public static Fields UpdateMemberInfo(Caller caller, Fields arguments)
    {
        var rankedLevel = caller.Store.Read(Leaderboards.GetPath(Leaderboards.Players, caller.Id)).Fields.GetLong("value");
        var level = arguments.GetLong("level", Members.Find(GetOwn(caller).Fields, caller.Id)?.GetLong("level") ?? 0);
        UpdateMember(caller, Math.Clamp(level, rankedLevel, Math.Max(rankedLevel, ProgressLimit.GetMaxLevel(caller))));
        return [];
    }

    /// <summary>Updates the caller's level in the team, if there is one. Call this when the level in the leaderboard has changed. Also updates the
    /// name, because earlier versions did not do so when the profile changed.</summary>
    public static void UpdateMember(Caller caller, long level)
    {
        if (caller.GuildId.Length == 0) return;
        var (guild, name) = (GetOwn(caller), caller.User.GetString("displayName"));
        // Write nothing if both are unchanged, so that the members do not receive the team again.
        if (Members.Find(guild.Fields, caller.Id) is { } member && (member.GetString("name"), member.GetLong("level")) != (name, level))
            Save(caller.Store, guild.Id, Members.Update(guild.Fields, caller.Id, new() { ["name"] = name, ["level"] = level }));
    }

    /// <summary>The team's value in the leaderboard.</summary>
    public static long GetTotalLevel(Fields guild) => Members.GetAll(guild).Sum(member => member.GetLong("level"));

    /// <summary>Can make another member the admin. The caller then becomes an ordinary member.</summary>
    public static Fields UpdateMemberRole(Caller caller, Fields arguments)
    {
        var guild = GetOwnAsAdmin(caller);
        var (memberId, role) = (arguments.GetString("memberId"), arguments.GetString("role"));
        if (Members.Find(guild.Fields, memberId) is null) throw new RequestRejectedException("This is no member");
        if (role is not (Members.AdminRole or OrdinaryMember)) throw new RequestRejectedException("There is no such role");
        if (memberId == caller.Id) return role == Members.AdminRole ? [] : throw new RequestRejectedException("Name another head first");
        if (role != Members.AdminRole) return [];
        Save(caller.Store, guild.Id,
            Members.Update(Members.Update(guild.Fields, caller.Id, new() { ["role"] = OrdinaryMember }), memberId,
                new() { ["role"] = Members.AdminRole }));
        foreach (var changedMemberId in new[] { caller.Id, memberId }) RefreshSubscriptions(caller.Store, changedMemberId);
        return [];
    }

    public static Fields Kick(Caller caller, Fields arguments)
    {
        var guild = GetOwnAsAdmin(caller);
        var playerId = arguments.GetString("memberId");
        var (isMember, shouldBan) = (Members.Find(guild.Fields, playerId) is not null, arguments.GetBool("addToBlackList"));
        // Players who have left can be banned, until they leave another team.
        if (playerId == caller.Id || !(isMember || (shouldBan && MembershipNotices.HasLeft(caller.Store, playerId, guild.Id))))
            throw new RequestRejectedException("This member cannot be sent away");
        if (isMember) RemoveMember(caller.Store, guild, playerId);
        if (shouldBan) caller.Store.Write(GetBanPath(guild.Id, playerId), new() { ["guildId"] = guild.Id });
        return [];
    }

    public static Fields Leave(Caller caller, Fields arguments)
    {
        if (caller.GuildId is not { Length: > 0 } guildId) return [];
        RemoveMember(caller.Store, caller.Store.Read(GetPath(guildId)), caller.Id);
        MembershipNotices.RecordLeave(caller.Store, caller.Id, guildId);
        return [];
    }

    /// <summary>Returns why the team cannot accept the player; null if it can.</summary>
    public static string? GetJoinError(Caller caller, Document guild, string playerId)
    {
        var store = caller.Store;
        var user = store.Read(new(Collections.User, playerId)).Fields;
        return !guild.Exists ? CloudClient.TeamGone
            : user.GetString("guild").Length > 0 ? "This player is in a team"
            : guild.Fields.GetList("members").Count >= caller.Settings.MaxGuildMembers ? CloudClient.TeamFull
            : store.Read(GetBanPath(guild.Id, playerId)).Exists ? "This team does not want this player"
            // A player without an entry in the leaderboard has no known level, and can join.
            : store.Read(Leaderboards.GetPath(Leaderboards.Players, playerId)) is { Exists: true } entry
                && entry.Fields.GetLong("value") < GetRequiredLevel(guild.Fields)
                ? "This team wants players of a higher level"
            : null;
    }

    /// <summary>Adds a member. The first one becomes the admin, and so does a player who comes to a player's team in which only neighbours are
    /// left.</summary>
    public static void AddMember(Caller caller, string guildId, Fields guild, string playerId)
    {
        var store = caller.Store;
        var user = store.Read(new(Collections.User, playerId));
        var isFounder = guild.GetList("members").Count == 0;
        var isAdmin = isFounder || (!Ids.IsNeighbour(playerId) && !Ids.IsNeighbour(guild.GetString("founder", "n"))
            && Members.GetAll(guild).All(other => Ids.IsNeighbour(other.GetString("uid"))));
        if (isAdmin) guild = Members.Update(guild, Members.GetAdminId(guild), new() { ["role"] = OrdinaryMember });
        var member = new Fields
        {
            ["uid"] = playerId,
            ["role"] = isAdmin ? Members.AdminRole : OrdinaryMember,
            ["joinedAt"] = Marker.Now,
            ["name"] = user.Fields.GetString("displayName"),
            ["level"] = store.Read(Leaderboards.GetPath(Leaderboards.Players, playerId)).Fields.GetLong("value"),
            ["help"] = 0,
        };
        Save(store, guildId, guild.Merge(new() { ["members"] = new List<object?>([.. guild.GetList("members"), member]) }));
        store.Merge(user.Path, new() { ["guild"] = guildId });
        MembershipNotices.RecordJoin(store, playerId, guildId);
        JoinRequests.DeleteAll(store, "uid", playerId);
        NeighbourSchedule.AddWelcome(store, guildId, playerId, isFounder);
    }

    static DocumentPath GetPath(string id) => new(Collections.Guild, id);

    static DocumentPath GetBanPath(string guildId, string playerId) => new(Collections.GuildBan, $"{guildId}_{playerId}");

    public static Document GetOwn(Caller caller) =>
        caller.GuildId is { Length: > 0 } id ? caller.Store.Read(GetPath(id)) : throw new RequestRejectedException("You are in no team");

    public static Document GetOwnAsAdmin(Caller caller) =>
        GetOwn(caller) is var guild && Members.GetAdminId(guild.Fields) == caller.Id ? guild
            : throw new RequestRejectedException("Only the head of the team may do this");

    public static long GetRequiredLevel(Fields guild) =>
        long.TryParse(guild.GetString("levelRequire"), NumberStyles.None, CultureInfo.InvariantCulture, out var level) ? level : 0;

    /// <summary>Cleans and checks texts that a client has sent about a team.</summary>
    /// <param name="current">The fields of the team; empty if it is new.</param>
    static Fields ReadInfo(Caller caller, Fields arguments, Fields current)
    {
        var (settings, fields, isNew) = (caller.Settings, new Fields(), current.Count == 0);
        if (isNew || arguments.ContainsKey("name"))
        {
            var name = TextSanitizer.CleanLine(arguments.GetString("name"), settings.MaxGuildNameLength + 1);
            if (name.Length < settings.MinGuildNameLength || name.Length > settings.MaxGuildNameLength)
                throw new RequestRejectedException("This name is too short or too long");
            if (!TextClassifier.IsAllowedName(name)) throw new RequestRejectedException("No team may be called this");
            fields["name"] = name;
        }
        if (isNew || arguments.ContainsKey("description"))
            fields["description"] = TextSanitizer.CleanLine(arguments.GetString("description"), settings.MaxDescriptionLength);
        if (fields.Any(text => !Equals(text.Value, current.GetValueOrDefault(text.Key)))) BanList.RejectMuted(caller);
        if (isNew || arguments.ContainsKey("badgeId")) fields["badgeId"] = TextSanitizer.CleanLine(arguments.GetString("badgeId", "0"), 40);
        if (isNew || arguments.ContainsKey("levelRequire"))
            fields["levelRequire"] = GetRequiredLevel(arguments).ToString(CultureInfo.InvariantCulture);
        return fields;
    }

    static Fields MergeSharedData(Fields guild, Fields data)
    {
        var merged = guild.Merge(new() { ["sharedData"] = data });
        return FieldsJson.GetEffectiveLength(FieldsJson.Serialize(merged.GetFields("sharedData")!)) <= MaxSharedDataLength ? merged
            : throw new RequestRejectedException("This is more than a team can share");
    }

    /// <summary>Saves a team and updates its leaderboard entry. Counts the members itself, because clients may have sent another number.</summary>
    static void Save(Store store, string guildId, Fields guild)
    {
        guild = guild.Merge(new()
        {
            ["searchName"] = TextNormalizer.Normalize(guild.GetString("name")),
            ["sharedData"] = new Fields { ["memberCount"] = (long)guild.GetList("members").Count },
        });
        store.Write(GetPath(guildId), guild);
        Ranks.UpdateTeamEntry(store, guildId, guild);
    }

    /// <summary>Removes a member. Deletes the team if nobody is left, and names a new admin if the admin has left.</summary>
    static void RemoveMember(Store store, Document guild, string memberId)
    {
        store.Merge(new(Collections.User, memberId), new() { ["guild"] = Marker.Delete });
        var remaining = Members.GetAll(guild.Fields).Where(member => member.GetString("uid") != memberId).ToList();
        if (remaining.Count == 0)
        {
            store.Delete(guild.Path);
            JoinRequests.DeleteAll(store, "guildId", guild.Id);
            MessageCleanup.Start(store, Collections.Chat, "channel", guild.Id);
            store.DeleteAll(new Query(Collections.GuildBan).Where("guildId", guild.Id));
            Ranks.UpdateTeamEntry(store, guild.Id, null);
            NeighbourSchedule.DeleteAll(store, guild.Id);
            return;
        }
        var fields = guild.Fields.Merge(new() { ["members"] = remaining.ToList<object?>() });
        if (!remaining.Exists(member => member.GetString("role") == Members.AdminRole))
        {
            var newAdminId = remaining.OrderBy(member => Ids.IsNeighbour(member.GetString("uid"))).ThenBy(member => member.GetTimestamp("joinedAt"))
                .First().GetString("uid");
            fields = Members.Update(fields, newAdminId, new() { ["role"] = Members.AdminRole });
            RefreshSubscriptions(store, newAdminId);
            // If only simulated players are left, there is nobody to tell.
            if (!Ids.IsNeighbour(newAdminId)) MembershipNotices.WriteAdminNotice(store, guild.Id, newAdminId);
        }
        Save(store, guild.Id, fields);
    }

    /// <summary>Writes the user's document unchanged, so that the user's live queries are evaluated again with the new rights.</summary>
    static void RefreshSubscriptions(Store store, string userId) => store.Merge(new(Collections.User, userId), []);
}
