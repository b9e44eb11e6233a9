namespace Trillium.Cloud;

/// <summary>How players and teams find each other: players apply, members invite.</summary>
static class Requests
{
    public static Fields Apply(Caller caller, Fields arguments)
    {
        var guild = Find(caller, arguments.Text("guildId"));
        // The answer to the first time may have been lost.
        if (guild.Exists && caller.Guild == guild.Id) return Success(true);
        if (Guilds.Obstacle(caller, guild, caller.Id) is { } obstacle) throw new Refusal(obstacle);
        if (guild.Fields.Flag("isPublic")) Guilds.Join(caller, guild.Id, guild.Fields, caller.Id);
        else
        {
            Write(caller, Collections.Application, guild.Id, caller.Id, []);
            Plans.Answer(caller.Store, guild, caller.Id, isInvited: false);
        }
        return Success(guild.Fields.Flag("isPublic"));
    }

    public static Fields ReplyToApplication(Caller caller, Fields arguments)
    {
        var guild = Guilds.Led(caller);
        return Reply(caller, guild, arguments.Text("memberId"), Collections.Application, arguments.Flag("isAccept"));
    }

    public static Fields Invite(Caller caller, Fields arguments)
    {
        var guild = Guilds.Own(caller);
        var id = arguments.Text("uid");
        if (!caller.Store.Read(new(Collections.User, id)).Exists) throw new Refusal("There is no such player");
        if (Guilds.Obstacle(caller, guild, id) is { } obstacle) throw new Refusal(obstacle);
        Write(caller, Collections.Invitation, guild.Id, id, new() { ["inviteBy"] = caller.Id });
        Plans.Answer(caller.Store, guild, id, isInvited: true);
        return Success(true);
    }

    public static Fields ReplyToInvitation(Caller caller, Fields arguments) =>
        Reply(caller, Find(caller, arguments.Text("guildId")), caller.Id, Collections.Invitation, arguments.Flag("isAccept"));

    /// <summary>Takes back all that is open for a player ("uid") or a team ("guildId").</summary>
    public static void Forget(Store store, string field, string id)
    {
        foreach (var collection in new[] { Collections.Application, Collections.Invitation })
            foreach (var request in store.Find(new Query(collection).Where(field, id))) store.Delete(request.Path);
    }

    static Fields Reply(Caller caller, Document guild, string id, string collection, bool isAccepted)
    {
        var request = caller.Store.Read(PathOf(collection, guild.Id, id));
        if (!request.Exists) throw new Refusal("Nobody has asked for this");
        if (isAccepted)
        {
            if (Guilds.Obstacle(caller, guild, id) is { } obstacle) throw new Refusal(obstacle);
            // Takes the request away, too.
            Guilds.Join(caller, guild.Id, guild.Fields, id);
        }
        else caller.Store.Delete(request.Path);
        return Success(true);
    }

    static Document Find(Caller caller, string id) => caller.Store.Read(new(Collections.Guild, id));

    static void Write(Caller caller, string collection, string guild, string id, Fields fields) =>
        caller.Store.Write(PathOf(collection, guild, id), fields.Merge(new() { ["guildId"] = guild, ["uid"] = id, ["createdAt"] = Marker.Now }));

    static DocumentPath PathOf(string collection, string guild, string id) => new(collection, $"{guild}_{id}");

    static Fields Success(bool isSuccess) => new() { ["success"] = isSuccess };
}
