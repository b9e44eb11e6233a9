namespace Trillium.Cloud;

/// <summary>Messages in which a player asks the team for something, and the gifts that answer them: each gift is counted, and each count is a
/// gift.</summary>
static class Asks
{
    const string Prefix = "donate_";

    /// <summary>The kind of gift that a message asks for; null when it asks for none.</summary>
    public static string? KindOf(Fields message) =>
        message.Text("typeChat") is var type && type.StartsWith(Prefix, StringComparison.Ordinal) ? type[Prefix.Length..] : null;

    /// <summary>Whether this player may still give.</summary>
    public static bool IsOpenFor(Caller caller, Fields message) =>
        message.Flag("isPublic") && message.Text("sender") != caller.Id && message.Whole("donated") < caller.Settings.MostGifts
        && !message.List("idMemberDonate").Contains(caller.Id) && message.Stamp("ttl") is { } end && end.Date > caller.Store.Date;

    /// <summary>The message with one gift more.</summary>
    public static Fields Counted(Caller caller, Fields message) => message.Merge(new()
    {
        ["donated"] = message.Whole("donated") + 1,
        ["idMemberDonate"] = new List<object?>([.. message.List("idMemberDonate"), caller.Id]),
        ["updatedAt"] = Marker.Now,
    });

    /// <summary>The gifts as they will be paid. Counts them in the ask that the mail names.</summary>
    public static List<object?> Book(Caller caller, Fields mail)
    {
        var path = new DocumentPath(Collections.Chat, mail.Text("ask"));
        var ask = caller.Store.Read(path).Fields;
        if (KindOf(ask) is not { } kind || !caller.Settings.Gifts.TryGetValue(kind, out var rule)) throw new Refusal("Nobody has asked for this");
        if (ask.Text("sender") != mail.Text("uid") || ask.Text("channel") != caller.Guild)
            throw new Refusal("Gifts go to those who ask in the own team");
        if (!IsOpenFor(caller, ask)) throw new Refusal("This ask takes no further gift");
        if (mail.List("GiftMails") is not [Fields gift] || gift.Text("nameGift") != kind) throw new Refusal("This is not what was asked for");
        caller.Store.Write(path, Counted(caller, ask));
        return [new Fields { ["nameGift"] = kind, ["countGift"] = rule.Amount }];
    }

    /// <summary>Keeps the pause between two asks of a kind. It goes along from team to team, and with the device from account to account.</summary>
    public static void Begin(Caller caller, string kind)
    {
        if (!caller.Settings.Gifts.TryGetValue(kind, out var rule)) throw new Refusal("Nobody can give this");
        // Clocks that count the pause elsewhere may run a little faster.
        var slack = TimeSpan.FromMinutes(1);
        foreach (var memory in new[] { caller.Memory, caller.DeviceMemory })
            if (caller.Store.Read(memory).Fields.Map("asked")?.Stamp(kind) is { } last && last.Date + rule.Pause - slack > caller.Store.Date)
                throw new Refusal(CloudClient.TooEarly);
        var asked = new Fields { ["asked"] = new Fields { [kind] = Marker.Now } };
        caller.Store.Merge(caller.Memory, asked);
        if (caller.DeviceMemory == caller.Memory) return;
        asked["ttl"] = Stamp.Of(caller.Store.Date + caller.Settings.Gifts.Values.Max(gift => gift.Pause));
        caller.Store.Merge(caller.DeviceMemory, asked);
    }
}
