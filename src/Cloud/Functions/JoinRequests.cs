namespace Trillium.Cloud;

/// <summary>Applications of players to teams, and invitations by members.</summary>
static class JoinRequests
{
    /// <summary>In the answer, "success" is true only if the player is in the team now.</summary>
    public static Fields Apply(Caller caller, Fields arguments)
    {
        var guild = ReadGuild(caller, arguments.GetString("guildId"));
        // Succeed if the player is a member already: they may try again after the answer to the first attempt was lost.
        if (guild.Exists && caller.GuildId == guild.Id) return CreateAnswer(true);
        if (Guilds.GetJoinError(caller, guild, caller.Id) is { } error) throw new RequestRejectedException(error);
        if (guild.Fields.GetBool("isPublic")) Guilds.AddMember(caller, guild.Id, guild.Fields, caller.Id);
        else
        {
            Save(caller, Collections.Application, guild.Id, caller.Id, []);
            NeighbourSchedule.AddAcceptance(caller.Store, guild, caller.Id, isInvited: false);
        }
        return CreateAnswer(guild.Fields.GetBool("isPublic"));
    }

    public static Fields ReplyToApplication(Caller caller, Fields arguments)
    {
        var guild = Guilds.GetOwnAsAdmin(caller);
        return Reply(caller, guild, arguments.GetString("memberId"), Collections.Application, arguments.GetBool("isAccept"));
    }

    public static Fields Invite(Caller caller, Fields arguments)
    {
        var guild = Guilds.GetOwn(caller);
        var playerId = arguments.GetString("uid");
        if (!caller.Store.Read(new(Collections.User, playerId)).Exists) throw new RequestRejectedException("There is no such player");
        if (Guilds.GetJoinError(caller, guild, playerId) is { } error) throw new RequestRejectedException(error);
        Save(caller, Collections.Invitation, guild.Id, playerId, new() { ["inviteBy"] = caller.Id });
        NeighbourSchedule.AddAcceptance(caller.Store, guild, playerId, isInvited: true);
        return CreateAnswer(true);
    }

    public static Fields ReplyToInvitation(Caller caller, Fields arguments) =>
        Reply(caller, ReadGuild(caller, arguments.GetString("guildId")), caller.Id, Collections.Invitation, arguments.GetBool("isAccept"));

    /// <summary>Deletes the open applications and invitations of a player ("uid") or a team ("guildId").</summary>
    public static void DeleteAll(Store store, string field, string id)
    {
        foreach (var collection in new[] { Collections.Application, Collections.Invitation }) store.DeleteAll(new Query(collection).Where(field, id));
    }

    static Fields Reply(Caller caller, Document guild, string playerId, string collection, bool isAccepted)
    {
        var request = caller.Store.Read(GetPath(collection, guild.Id, playerId));
        if (!request.Exists) throw new RequestRejectedException("Nobody has asked for this");
        if (isAccepted)
        {
            if (collection == Collections.Invitation && Members.Find(guild.Fields, request.Fields.GetString("inviteBy")) is null)
                throw new RequestRejectedException("This invitation is no longer valid");
            if (Guilds.GetJoinError(caller, guild, playerId) is { } error) throw new RequestRejectedException(error);
            // AddMember deletes the request, too.
            Guilds.AddMember(caller, guild.Id, guild.Fields, playerId);
        }
        else caller.Store.Delete(request.Path);
        return CreateAnswer(true);
    }

    static Document ReadGuild(Caller caller, string guildId) => caller.Store.Read(new(Collections.Guild, guildId));

    static void Save(Caller caller, string collection, string guildId, string playerId, Fields fields) =>
        caller.Store.Write(GetPath(collection, guildId, playerId), fields.Merge(new()
        {
            ["guildId"] = guildId, ["uid"] = playerId, ["createdAt"] = Marker.Now,
        }));

    static DocumentPath GetPath(string collection, string guildId, string playerId) => new(collection, $"{guildId}_{playerId}");

    static Fields CreateAnswer(bool isSuccess) => new() { ["success"] = isSuccess };
}
