namespace Trillium.Cloud;

/// <summary>Chat messages that request a gift from the team. A gift and its count in the message are always written together.</summary>
static class GiftRequests
{
    const string TypePrefix = "donate_";

    /// <summary>Returns the kind of gift; null if the message does not request any.</summary>
    public static string? GetKind(Fields message) =>
        message.GetString("typeChat") is var type && type.StartsWith(TypePrefix, StringComparison.Ordinal) ? type[TypePrefix.Length..] : null;

    /// <summary>Whether the caller can still give.</summary>
    public static bool CanGive(Caller caller, Fields message) =>
        message.GetBool("isPublic") && message.GetString("sender") != caller.Id && message.GetLong("donated") < caller.Settings.MaxGifts
        && !message.GetList("idMemberDonate").Contains(caller.Id) && message.GetTimestamp("ttl") is { } expiry && expiry.Time > caller.Store.UtcNow;

    /// <summary>Returns the message with one more gift.</summary>
    public static Fields AddGift(Caller caller, Fields message) => message.Merge(new()
    {
        ["donated"] = message.GetLong("donated") + 1,
        ["idMemberDonate"] = new List<object?>([.. message.GetList("idMemberDonate"), caller.Id]),
        ["updatedAt"] = Marker.Now,
    });

    /// <summary>Counts a gift in the request that the mail names. Returns the gift with the amount from the settings, whatever the client
    /// sent.</summary>
    public static List<object?> RecordGift(Caller caller, Fields mail)
    {
        var path = new DocumentPath(Collections.Chat, mail.GetString("ask"));
        var request = caller.Store.Read(path).Fields;
        if (GetKind(request) is not { } kind || !caller.Settings.Gifts.TryGetValue(kind, out var rule))
            throw new RequestRejectedException("Nobody has asked for this");
        if (request.GetString("sender") != mail.GetString("uid") || request.GetString("channel") != caller.GuildId)
            throw new RequestRejectedException("Gifts go to those who ask in the own team");
        if (!CanGive(caller, request)) throw new RequestRejectedException("This ask takes no further gift");
        if (mail.GetList("GiftMails") is not [Fields gift] || gift.GetString("nameGift") != kind)
            throw new RequestRejectedException("This is not what was asked for");
        caller.Store.Write(path, AddGift(caller, request));
        return [new Fields { ["nameGift"] = kind, ["countGift"] = rule.Amount }];
    }

    /// <summary>Starts the cooldown between two requests of a kind, or throws if it is still running. It applies to the user in all teams, and to the
    /// device with all accounts.</summary>
    public static void StartCooldown(Caller caller, string kind)
    {
        if (!caller.Settings.Gifts.TryGetValue(kind, out var rule)) throw new RequestRejectedException("Nobody can give this");
        // The client's clock may run a little faster.
        var tolerance = TimeSpan.FromMinutes(1);
        foreach (var path in new[] { caller.RecentActionsPath, caller.DeviceRecentActionsPath })
            if (caller.Store.Read(path).Fields.GetFields("asked")?.GetTimestamp(kind) is { } last
                && last.Time + rule.Cooldown - tolerance > caller.Store.UtcNow)
                throw new RequestRejectedException(CloudClient.TooEarly);
        var lastRequests = new Fields { ["asked"] = new Fields { [kind] = Marker.Now } };
        caller.Store.Merge(caller.RecentActionsPath, lastRequests);
        if (caller.DeviceRecentActionsPath == caller.RecentActionsPath) return;
        lastRequests["ttl"] = Timestamp.From(caller.Store.UtcNow + caller.Settings.Gifts.Values.Max(gift => gift.Cooldown));
        caller.Store.Merge(caller.DeviceRecentActionsPath, lastRequests);
    }
}
