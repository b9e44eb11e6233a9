namespace Trillium.Cloud;

/// <summary>From anybody to the one who may read it and throw it away.</summary>
sealed class MailRule : Rule
{
    /// <summary>So that nobody fills a box in which gifts are waiting.</summary>
    const int MostWaiting = 3;

    static readonly TimeSpan longestLife = TimeSpan.FromDays(30);

    public override Query? Narrow(Caller caller, Query query) => query.Where("uid", caller.Id);

    /// <summary>Devices show the first ten mails of a box: gifts lie before whatever strangers write.</summary>
    public override string NextId(Stamp stamp, Fields fields) => IsGift(fields) ? Ids.NextOfFirst(stamp) : Ids.Next(stamp);

    public override int Longest(CloudSettings settings) => settings.LongestLetter;

    public override Fields Write(Caller caller, Document before, Fields after)
    {
        if (before.Exists) throw new Refusal("What was sent stays as it is");
        var recipient = after.Text("uid");
        if (!caller.Store.Read(new(Collections.User, recipient)).Exists) throw new Refusal("Nobody has this address");
        if (after.Text("message").Length > caller.Settings.LongestMessage) throw new Refusal("This message is too long");
        var latest = Stamp.Of(caller.Store.Date + longestLife);
        var mail = after.Merge(new()
        {
            ["sender"] = caller.Id,
            ["createdAt"] = Marker.Now,
            ["ttl"] = after.Stamp("ttl") is { } end && end < latest && end.Date > caller.Store.Date ? end : latest,
            ["name"] = caller.User.Text("displayName"),
        });
        if (IsGift(after))
        {
            mail["GiftMails"] = Asks.Book(caller, after);
            Plans.Thank(caller, recipient);
            return mail;
        }
        if (Ids.IsFirst(before.Id)) throw new Refusal("Only gifts lie here");
        mail.Remove("GiftMails");
        var waiting = new Query(Collections.Mail).Where("uid", recipient).Where("sender", caller.Id);
        if (caller.Store.Find(waiting).Count(sent => !IsGift(sent.Fields)) >= MostWaiting)
            throw new Refusal("Other mails are still waiting there");
        return mail;
    }

    public override void Delete(Caller caller, Document document) { }

    static bool IsGift(Fields mail) => mail.List("GiftMails").Count > 0;
}
