namespace Trillium.Cloud;

/// <summary>Mails. Everybody can send them; only the recipient can read and delete them.</summary>
sealed class MailRule : AccessRule
{
    /// <summary>Maximum number of mails from one sender in a mailbox. Mails with gifts do not count.</summary>
    const int MaxMailsPerSenderAndRecipient = 3;

    /// <summary>As many gifts as clients load at once.</summary>
    const int MaxMovedGifts = 100;

    static readonly TimeSpan minLifetime = TimeSpan.FromDays(1), maxLifetime = TimeSpan.FromDays(30);

    public override Query? Restrict(Caller caller, Query query) => query.Where("uid", caller.Id);

    /// <summary>Mails with gifts get ids that sort first, because clients load only the first mails.</summary>
    public override string CreateId(Timestamp time, Fields fields) => IsGift(fields) ? Ids.CreateWithPriority(time) : Ids.Create(time);

    public override int GetMaxLength(CloudSettings settings) => settings.MaxMessageDocumentLength;

    public override Fields AcceptWrite(Caller caller, Document current, Fields requested)
    {
        if (current.Exists) throw new RequestRejectedException("What was sent stays as it is");
        var recipient = requested.GetString("uid");
        if (!caller.Store.Read(new(Collections.User, recipient)).Exists) throw new RequestRejectedException("Nobody has this address");
        if (requested.GetString("message").Length > caller.Settings.MaxMessageLength) throw new RequestRejectedException("This message is too long");
        // Short-lived mails would make room for further ones.
        var (minExpiry, maxExpiry) = (caller.Store.GetExpiry(minLifetime), caller.Store.GetExpiry(maxLifetime));
        // Leave out other fields that the client has sent: they would only fill the database.
        var mail = new Fields
        {
            ["uid"] = recipient,
            ["message"] = requested.GetString("message"),
            ["sender"] = caller.Id,
            ["createdAt"] = Marker.Now,
            ["ttl"] = requested.GetTimestamp("ttl") is { } expiry && expiry > minExpiry && expiry < maxExpiry ? expiry : maxExpiry,
            ["name"] = caller.User.GetString("displayName"),
        };
        if (IsGift(requested))
        {
            mail["ask"] = requested.GetString("ask");
            mail["GiftMails"] = GiftRequests.RecordGift(caller, requested);
            NeighbourSchedule.AddThanks(caller, recipient);
            return mail;
        }
        BanList.RejectMuted(caller);
        if (Ids.HasPriority(current.Id)) throw new RequestRejectedException("Only gifts lie here");
        var sentMailQuery = new Query(Collections.Mail).Where("sender", caller.Id);
        if (caller.Store.Count(sentMailQuery) >= caller.Settings.MaxMessagesPerPlayer
            || caller.Store.Find(sentMailQuery.Where("uid", recipient)).Count(sentMail => !IsGift(sentMail.Fields)) >= MaxMailsPerSenderAndRecipient)
            throw new RequestRejectedException("Other mails are still waiting there");
        return mail;
    }

    public override void CheckDelete(Caller caller, Document document) { }

    public static bool IsGift(Fields mail) => mail.GetList("GiftMails").Count > 0;

    /// <summary>Moves the gifts that a player has not claimed yet to another account. Their ids sort first.</summary>
    public static void MoveGifts(Store store, string fromId, string toId)
    {
        foreach (var mail in store.Find(new Query(Collections.Mail).Where("uid", fromId) with { Limit = MaxMovedGifts }))
            if (IsGift(mail.Fields)) store.Merge(mail.Path, new() { ["uid"] = toId });
    }
}
