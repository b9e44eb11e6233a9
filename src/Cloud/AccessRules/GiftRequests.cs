namespace Trillium.Cloud;

/// <summary>Chat messages that request gifts from the team. Each message counts the gifts given for it.</summary>
static class GiftRequests
{
    const string TypePrefix = "donate_";

    /// <summary>Returns the kind of gift, such as "coin"; null if the message does not request any.</summary>
    public static string? GetKind(Fields message) =>
        message.GetString("typeChat") is var type && type.StartsWith(TypePrefix, StringComparison.Ordinal) ? type[TypePrefix.Length..] : null;

    /// <summary>Whether the caller can still give something for this request. Each player can do so once. Gifts of neighbours, the simulated players,
    /// were due before the request expired, but the cloud may have been off then.</summary>
    public static bool CanGive(Caller caller, Fields message) =>
        message.GetBool("isPublic") && message.GetString("sender") != caller.Id && message.GetLong("donated") < caller.Settings.MaxGiftsPerRequest
        && !message.GetList("idMemberDonate").Contains(caller.Id)
        && (Ids.IsNeighbour(caller.Id) || (message.GetTimestamp("ttl") is { } expiry && expiry.Time > caller.Store.UtcNow));

    /// <summary>Returns the fields of the message with one more gift counted, from the caller.</summary>
    public static Fields AddGift(Caller caller, Fields message) => message.Merge(new()
    {
        ["donated"] = message.GetLong("donated") + 1,
        ["idMemberDonate"] = new List<object?>([.. message.GetList("idMemberDonate"), caller.Id]),
        ["updatedAt"] = Marker.Now,
    });

    /// <summary>Counts a gift in the chat message that requested it, and in the giver's team. Returns the gift with the amount from the settings.</summary>
    public static List<object?> RecordGift(Caller caller, Fields mail)
    {
        var path = new DocumentPath(Collections.Chat, mail.GetString("ask"));
        var request = caller.Store.Read(path).Fields;
        if (GetKind(request) is not { } kind || !caller.Settings.GiftRules.TryGetValue(kind, out var rule))
            throw new RequestRejectedException("Nobody has asked for this");
        if (request.GetString("sender") != mail.GetString("uid") || request.GetString("channel") != caller.GuildId)
            throw new RequestRejectedException("Gifts go to those who ask in the own team");
        if (!CanGive(caller, request)) throw new RequestRejectedException("This ask takes no further gift");
        if (mail.GetList("GiftMails") is not [Fields gift] || gift.GetString("nameGift") != kind)
            throw new RequestRejectedException("This is not what was asked for");
        caller.Store.Write(path, AddGift(caller, request));
        var team = caller.Store.Read(new(Collections.Guild, caller.GuildId));
        var giftCount = Members.Find(team.Fields, caller.Id)?.GetLong("help") + 1;
        caller.Store.Write(team.Path, Members.Update(team.Fields, caller.Id, new() { ["help"] = giftCount }));
        return [new Fields { ["nameGift"] = kind, ["countGift"] = rule.Amount }];
    }

    /// <summary>Records a request for this kind of gift. Throws if the account or the device has made one too recently.</summary>
    public static void EnforceCooldown(Caller caller, string kind)
    {
        if (!caller.Settings.GiftRules.ContainsKey(kind)) throw new RequestRejectedException("Nobody can give this");
        if (GetRecent(caller).ContainsKey(kind)) throw new RequestRejectedException(CloudClient.GiftRequestTooEarly);
        var change = new Fields { ["asked"] = new Fields { [kind] = caller.Store.Now } };
        caller.Store.Merge(caller.RecentActionsPath, change);
        if (caller.DeviceRecentActionsPath == caller.RecentActionsPath) return;
        change["ttl"] = Timestamp.From(caller.Store.UtcNow + caller.Settings.GiftRules.Values.Max(giftRule => giftRule.Cooldown));
        caller.Store.Merge(caller.DeviceRecentActionsPath, change);
    }

    /// <summary>Returns when each kind of gift was last requested with this account or from this device. Omits kinds that can be requested
    /// again.</summary>
    public static Fields GetRecent(Caller caller)
    {
        // The client measures the cooldown with its own clock, which may run a little faster.
        var tolerance = TimeSpan.FromMinutes(1);
        Fields[] lastRequests = [.. new[] { caller.RecentActionsPath, caller.DeviceRecentActionsPath }
            .Select(path => caller.Store.Read(path).Fields.GetFields("asked") ?? [])];
        var recent = new Fields();
        foreach (var (kind, rule) in caller.Settings.GiftRules)
        {
            var times = lastRequests.Select(request => request.GetTimestamp(kind));
            if (times.Where(time => caller.Store.IsRecent(time, rule.Cooldown - tolerance)).Max() is { } last) recent[kind] = last;
        }
        return recent;
    }
}
