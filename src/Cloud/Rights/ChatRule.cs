namespace Trillium.Cloud;

/// <summary>Messages of a team, for its members.</summary>
sealed class ChatRule : Rule
{
    static readonly TimeSpan longestLife = TimeSpan.FromDays(7), lifeOfAsks = TimeSpan.FromDays(1);

    public override Query? Narrow(Caller caller, Query query) => caller.Guild is { Length: > 0 } guild ? query.Where("channel", guild) : null;

    public override int Longest(CloudSettings settings) => settings.LongestLetter;

    public override Fields Write(Caller caller, Document before, Fields after) =>
        before.Exists ? Change(caller, before.Fields, after) : Create(caller, before.Id, after);

    static Fields Create(Caller caller, string id, Fields message)
    {
        var channel = message.Text("channel");
        // Who has left may still say so.
        if (channel.Length == 0 || (channel != caller.Guild && !Notices.IsOne(message))) throw new Refusal("Only members write to a team");
        message = message.Merge(new() { ["message"] = Notices.IsOne(message) ? Notices.Take(caller, channel) : WordsOf(caller, message) });
        if (caller.Store.Count(new Query(Collections.Chat).Where("sender", caller.Id)) >= caller.Settings.MostMessages)
            throw new Refusal("This was enough for a week");
        var life = longestLife;
        if (Asks.KindOf(message) is { } kind)
        {
            life = lifeOfAsks;
            Asks.Begin(caller, kind);
            Plans.Help(caller, id);
        }
        else if (message.Text("typeChat", "normal") == "normal") Plans.Hear(caller, message.Text("message"));
        var latest = Stamp.Of(caller.Store.Date + life);
        return message.Merge(new()
        {
            ["sender"] = caller.Id,
            ["createdAt"] = Marker.Now,
            ["updatedAt"] = Marker.Now,
            ["ttl"] = message.Stamp("ttl") is { } end && end < latest && end.Date > caller.Store.Date ? end : latest,
            ["donated"] = 0,
            ["idMemberDonate"] = null,
        });
    }

    static Fields Change(Caller caller, Fields before, Fields after)
    {
        if (before.Text("channel") != caller.Guild) throw new Refusal("Only members write to a team");
        // Gifts by mail have been counted already; other asks are answered by this alone.
        if (after.Whole("donated") > before.Whole("donated") && Asks.KindOf(before) is null && Asks.IsOpenFor(caller, before))
            return Asks.Counted(caller, before);
        var words = before.Text("sender") == caller.Id && !Notices.IsOne(before) ? WordsOf(caller, after) : before.Text("message");
        // Who only touches a message moves it nowhere.
        return words == before.Text("message") ? before : before.Merge(new() { ["message"] = words, ["updatedAt"] = Marker.Now });
    }

    /// <summary>In one line: a hundred empty ones would push away what others say.</summary>
    static string WordsOf(Caller caller, Fields message) =>
        message.Text("message") is var words && words.Length <= caller.Settings.LongestMessage ? Plain.Line(words, words.Length)
            : throw new Refusal("This message is too long");
}
