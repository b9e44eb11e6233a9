namespace Trillium.Cloud;

/// <summary>Chat messages of a team, which its members can read and write.</summary>
sealed class ChatRule : AccessRule
{
    /// <summary>Field with the id of the player whom a neighbour, a simulated player, addresses by name.</summary>
    public const string AddresseeField = "to";

    const int MaxMessageTypeLength = 20;

    static readonly TimeSpan maxLifetime = TimeSpan.FromDays(7), maxGiftRequestLifetime = TimeSpan.FromDays(1);

    public override Query? Restrict(Caller caller, Query query) => caller.GuildId is { Length: > 0 } guildId ? query.Where("channel", guildId) : null;

    public override int GetMaxLength(CloudSettings settings) => settings.MaxMessageDocumentLength;

    public override Fields AcceptWrite(Caller caller, Document current, Fields requested) =>
        current.Exists ? Change(caller, current.Fields, requested) : Create(caller, current.Id, requested);

    static Fields Create(Caller caller, string id, Fields message)
    {
        var channel = message.GetString("channel");
        // A player who has just left the team may still send the notice about it.
        if (channel.Length == 0 || (channel != caller.GuildId && !MembershipNotices.IsNotice(message)))
            throw new RequestRejectedException("Only members write to a team");
        message = message.Merge(new()
        {
            ["message"] = MembershipNotices.IsNotice(message) ? MembershipNotices.ConsumeNotice(caller, channel) : AcceptText(caller, message),
        });
        if (caller.Store.Count(new Query(Collections.Chat).Where("sender", caller.Id)) >= caller.Settings.MaxMessagesPerPlayer)
            throw new RequestRejectedException(CloudClient.TooManyMessages);
        var lifetime = maxLifetime;
        if (GiftRequests.GetKind(message) is { } kind)
        {
            lifetime = maxGiftRequestLifetime;
            GiftRequests.EnforceCooldown(caller, kind);
            NeighbourSchedule.AddGifts(caller, id);
        }
        else if (message.GetString("typeChat", "normal") == "normal") NeighbourSchedule.AddReply(caller, message.GetString("message"));
        var maxExpiry = caller.Store.GetExpiry(lifetime);
        // Leave out other fields that the client has sent: they would only fill the database.
        var accepted = new Fields
        {
            ["channel"] = channel,
            ["message"] = message.GetString("message"),
            ["typeChat"] = message.GetString("typeChat") is { Length: <= MaxMessageTypeLength } type ? type : "",
            ["isPublic"] = message.GetBool("isPublic"),
            ["sender"] = caller.Id,
            ["createdAt"] = Marker.Now,
            ["updatedAt"] = Marker.Now,
            // Only requests for gifts can expire earlier: other short-lived messages would make room for further ones.
            ["ttl"] = lifetime < maxLifetime && message.GetTimestamp("ttl") is { } expiry && expiry < maxExpiry
                && expiry > caller.Store.GetExpiry(TimeSpan.Zero) ? expiry : maxExpiry,
            ["donated"] = 0,
            ["idMemberDonate"] = null,
        };
        if (Ids.IsNeighbour(caller.Id)) accepted[AddresseeField] = message.GetString(AddresseeField);
        return accepted;
    }

    static Fields Change(Caller caller, Fields current, Fields requested)
    {
        if (current.GetString("channel") != caller.GuildId) throw new RequestRejectedException("Only members write to a team");
        // Accept a higher count only for messages that request no gift: gifts are counted when they are mailed.
        if (requested.GetLong("donated") > current.GetLong("donated") && GiftRequests.GetKind(current) is null
            && GiftRequests.CanGive(caller, current))
            return GiftRequests.AddGift(caller, current);
        var text = current.GetString("sender") == caller.Id && !MembershipNotices.IsNotice(current) ? AcceptText(caller, requested)
            : current.GetString("message");
        // Write nothing if the text is unchanged, so that the members do not receive the message again.
        return text == current.GetString("message") ? current : current.Merge(new() { ["message"] = text, ["updatedAt"] = Marker.Now });
    }

    /// <summary>Checks whether the caller may write this text. Returns it on one line, because many line breaks would push other messages off the
    /// screen.</summary>
    static string AcceptText(Caller caller, Fields message)
    {
        BanList.RejectMuted(caller);
        return message.GetString("message") is var text && text.Length <= caller.Settings.MaxMessageLength ? TextSanitizer.CleanLine(text, text.Length)
            : throw new RequestRejectedException("This message is too long");
    }
}
