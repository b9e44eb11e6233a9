namespace Trillium.Cloud;

/// <summary>Messages of a team, for its members.</summary>
sealed class ChatRule : Rule
{
    static readonly TimeSpan longestLife = TimeSpan.FromDays(7), lifeOfAsks = TimeSpan.FromDays(1);
    /// <summary>Who has left may still say so, once.</summary>
    static readonly TimeSpan farewell = TimeSpan.FromMinutes(1);

    public override Query? Narrow(Caller caller, Query query) => caller.Guild is { Length: > 0 } guild ? query.Where("channel", guild) : null;

    public override int Longest(CloudSettings settings) => settings.LongestLetter;

    public override Fields Write(Caller caller, Document before, Fields after) =>
        before.Exists ? Change(caller, before.Fields, after) : Create(caller, before.Id, after);

    static Fields Create(Caller caller, string id, Fields message)
    {
        var channel = message.Text("channel");
        var isFarewell = channel != caller.Guild;
        if (channel.Length == 0 || (isFarewell && !HasJustLeft(caller, channel))) throw new Refusal("Only members write to a team");
        Check(caller, message);
        if (isFarewell) caller.Store.Merge(caller.Memory, new() { ["left"] = Marker.Delete });
        if (caller.Store.Count(new Query(Collections.Chat).Where("sender", caller.Id)) >= caller.Settings.MostMessages)
            throw new Refusal("This was enough for a week");
        if (Asks.KindOf(message) is { } kind) Asks.Begin(caller, kind);
        TeamLife.Hear(caller, id, message);
        var latest = Stamp.Of(caller.Store.Date + (Asks.KindOf(message) is null ? longestLife : lifeOfAsks));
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
        if (before.Text("sender") == caller.Id)
        {
            Check(caller, after);
            before = before.Merge(new() { ["message"] = after.Text("message") });
        }
        // Gifts by mail have been counted already; other asks are answered by this alone.
        var isAnswer = after.Whole("donated") > before.Whole("donated") && Asks.KindOf(before) is null && Asks.IsOpenFor(caller, before);
        return isAnswer ? Asks.Counted(caller, before) : before.Merge(new() { ["updatedAt"] = Marker.Now });
    }

    static void Check(Caller caller, Fields message)
    {
        if (message.Text("message").Length > caller.Settings.LongestMessage) throw new Refusal("This message is too long");
    }

    static bool HasJustLeft(Caller caller, string guild) =>
        caller.Store.Read(caller.Memory).Fields.Map("left") is { } left && left.Text("guild") == guild
        && left.Stamp("at") is { } at && at.Date + farewell > caller.Store.Date && caller.Store.Read(new(Collections.Guild, guild)).Exists;
}
